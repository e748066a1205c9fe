import { colleague, expect, test } from './app'

const ADDRESSES = '/pagesMall/view/address/list'

test('a first address is added and shows on the way back', async ({ app }) => {
  await app.openAs(colleague, `${ADDRESSES}?source=1`)
  await app.screen.getByRole('button', { name: '新建地址' }).click()
  await app.screen.getByPlaceholder('请输入收货人的姓名').fill('阿卜杜热西提·阿卜杜热合曼江')
  await app.screen.getByPlaceholder('请输入收货手机号码').fill('13800000002')
  await app.screen.getByText('请选择所在区域').click()
  await app.page.getByText('确认').click()
  await app.screen.getByPlaceholder('详细地址，精确到门牌号').fill('人民路 12 号')
  await app.screen.getByRole('button', { name: '保存并使用' }).click()
  await expect(app.screen.getByRole('button', { name: /阿卜杜热西提.*默认.*人民路 12 号/ })).toBeVisible()
})
