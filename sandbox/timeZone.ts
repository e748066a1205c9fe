/** The back ends write their times by Beijing's clocks, wherever this machine stands. */
process.env.TZ = 'Asia/Shanghai'
