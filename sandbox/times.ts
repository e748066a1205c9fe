import dayjs from 'dayjs'

/** A moment as the back ends write it, now unless another one is told. */
export const timeText = (moment?: dayjs.ConfigType) => dayjs(moment).format('YYYY-MM-DD HH:mm:ss')
