/*
 * Plays the certification of lorry drivers, from reading the licence photos to the approval. The
 * photos aren't looked at: reading one returns fixed data, or fails once after `blurLicence`. A
 * complete request stores a waiting licence in `licences`, shared with the member area, and
 * `approveDrivers` turns the waiting ones into certified ones.
 */
import { addBenefitsTruckRecordApi, getDriverLicenseInfoApi, getDrivingLicenseInfoApi } from '@/api/lzApi'
import { action, appPage, link } from '../control'
import { on, Refusal, state } from '../kit'
import { member } from '../members'
import { licences } from './member'

/**
 * `benefits.ts` compares with the 2 as a plain number, so it has to change along with this one.
 */
const [WAITING, CERTIFIED] = [1, 2]
const FRONT = 1

const recognition = state(() => ({ unreadable: false }))

function read(url: unknown) {
  if (!url) throw new Refusal('请上传证件照片')
  const { unreadable } = recognition
  // The failure counts for one photo only, so a second try succeeds. A request without a photo
  // throws earlier and doesn't use it up.
  recognition.unreadable = false
  return unreadable ? { success: false, msg: '照片不清晰，请重新拍摄' } : { success: true }
}

on(getDriverLicenseInfoApi, ({ data: { url } }) => read(url))

on(getDrivingLicenseInfoApi, ({ data: { url, type } }) => {
  const outcome = read(url)
  if (!outcome.success) return outcome
  // The front of the licence gives plate, VIN and type of vehicle, any other side the inspection
  // record.
  return Number(type) === FRONT
    ? { ...outcome, plate_num: '新A8K266', vin: 'LZGJL4X45KX012345', vehicle_type: '重型半挂牵引车' }
    : { ...outcome, inspection_record: '检验有效期至2027年06月新A(99)' }
})

on(addBenefitsTruckRecordApi, call => {
  const { driveFace, driveBack, steerFace, steerBack, steerPlate, steerVin, oils } = call.data
  // Plate, VIN and oils are required but not stored with the licence.
  if (![driveFace, driveBack, steerFace, steerBack, steerPlate, steerVin, oils].every(Boolean)) {
    throw new Refusal('请完善证件信息')
  }
  // Replaces an earlier licence, so a certified driver who sends a new request waits again.
  licences[member(call).id] = { driveFace, driveBack, steerFace, steerBack, isTruckRights: WAITING }
})

action('Lorry drivers', 'approveDrivers', 'Approve the certifications that wait', () => {
  const waiting = Object.values(licences).filter(({ isTruckRights }) => isTruckRights === WAITING)
  // Changes the stored objects themselves, which the filtered list still points to.
  for (const licence of waiting) licence.isTruckRights = CERTIFIED
  return `${waiting.length} approved`
})
action('Lorry drivers', 'blurLicence', "The next licence photo can't be read", () => {
  recognition.unreadable = true
})
link('Lorry drivers', 'A certification has been approved', appPage('pagesLz/drivercertification/approve'))
link('Lorry drivers', 'A certification has been refused', appPage('pagesLz/drivercertification/reject'))
