/*
 * Supplies the texts of a table that explains the app's permissions: the column titles, three
 * introductory sentences, and the rows for Android and for iOS. Each row is a plain array of three
 * cells in the order of `head`, so a cell that is added, dropped or moved would stand under the
 * wrong title.
 */
import { appName } from '@/settings'

export const head = ['权限名称', '权限功能说明', '使用场景或目的']

export const introduction = [
  `为了让产品或服务安全稳定地运行，${appName}APP可能会申请或使用操作系统的相关权限；`,
  '为了保障您的知情权，我们用下表列出产品或服务可能申请或使用的权限，您可以根据实际需要进行管理；',
  '随着产品的升级，申请、使用权限的类型与目的可能会有变动，我们会及时调整下表，让您了解最新的情况。',
]

/**
 * Joins three facts into one text, because they share the middle column. The network permission
 * has no such facts, so its row gives that cell as a plain sentence.
 */
const collected = (field: string, method: string, frequency: string) =>
  `收集字段:${field}；收集方式:${method}；收集频率:${frequency}；`

const recommendation = '为您推荐可交付的产品与/或服务'
const bySetting = '根据用户设置频率收集'

/**
 * A `\n` inside a cell keeps permissions with one shared explanation in a single row.
 */
export const android = [
  [
    'android.permission.ACCESS_FINE_LOCATION(精准位置)',
    collected('精准位置', '通过全球定位系统(GPS)或网络位置信息(例如基站或WLAN)获取精准地理位置', bySetting),
    recommendation,
  ],
  [
    'android.permission.ACCESS_COARSE_LOCATION(粗略位置)',
    collected('粗略位置', '通过网络位置信息(例如基站或WLAN)获取大致地理位置信息', bySetting),
    recommendation,
  ],
  ['android.permission.CAMERA(摄像头)', collected('拍摄内容', '拍摄照片、扫码', '使用拍照、扫码时'), '完成拍照、扫码'],
  [
    '【Android 13系统以下】\nandroid.permission.WRITE_EXTERNAL_STORAGE(写入存储)\nandroid.permission.READ_EXTERNAL_STORAGE(读取存储)',
    collected('照片', '上传照片', '使用上传照片时'),
    '货车司机身份认证',
  ],
  ['android.permission.INTERNET', '访问网络权限', '实现应用程序联网'],
]

export const ios = [
  [
    'NSLocationAlwaysAndWhenInUseUsageDescription(使用APP期间及始终允许获取位置)\nNSLocationAlwaysUsageDescription(始终允许获取位置)\nNSLocationWhenInUseUsageDescription(使用APP期间允许获取位置)',
    collected('位置信息', '通过卫星及网络信息(例如基站或WLAN)获取精准或粗略地理位置，可在设置中调整', bySetting),
    recommendation,
  ],
  [
    'NSCameraUsageDescription(摄像头)',
    collected('拍摄内容', '拍摄照片、扫码', '使用拍照、扫码时'),
    '完成视频拍摄、拍照、扫码',
  ],
  [
    'NSPhotoLibraryAddUsageDescription(相册)\nNSPhotoLibraryUsageDescription(相册使用)',
    collected('图片', '上传照片', '上传照片时'),
    '货车司机身份认证',
  ],
]
