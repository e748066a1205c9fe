/** The back ends write their times by the clocks of the phones, wherever this machine stands. */
process.env.TZ = 'Asia/Shanghai'
