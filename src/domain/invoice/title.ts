/** What is wrong with the name that an invoice is made out to, if anything. */
export function titleFault(title = ''): string | undefined {
  if (!title.trim()) return '请输入发票抬头'
  if (!/^[\da-z\u4e00-\u9fa5\s（）《》〇.\\()<>-]+$/i.test(title)) return '不能输入特殊字符、且最多50个字符'
}

export function taxNumberFault(number: string): string | undefined {
  if (number.length < 15 || number.length > 20) return '发票税号只支持15-20位'
  if (!/^[\da-z]+$/i.test(number)) return '发票税号不能含有特殊字符，请检查'
}
