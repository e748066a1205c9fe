import type { RecognisedLicence } from '@/types'
import { textOf } from '@/utils/values'

/** What is known of the lorry, under the names by which the back end takes it. */
interface Vehicle {
  steerPlate: string
  steerVin: string
  steerModel: string
  steerCheckTime: string
  inspection_record: string
}

export const unknown: Vehicle = {
  steerPlate: '',
  steerVin: '',
  steerModel: '',
  steerCheckTime: '',
  inspection_record: '',
}

/** The record of inspections names the month up to which the last one holds. */
function checkedUntil({ inspection_record, steerCheckTime }: RecognisedLicence) {
  const [, year, month] = textOf(inspection_record).match(/(\d{4})年(\d{1,2})月/) ?? []
  return year ? `${year}-${month}-01` : textOf(steerCheckTime)
}

/** What is known once a photo of the vehicle licence has been read. Each side carries a part. */
export function complete(known: Vehicle, licence: RecognisedLicence): Vehicle {
  return {
    steerPlate: licence.plate_num || known.steerPlate,
    steerVin: licence.vin || known.steerVin,
    steerModel: licence.vehicle_type || known.steerModel,
    steerCheckTime: checkedUntil(licence) || known.steerCheckTime,
    inspection_record: licence.inspection_record || known.inspection_record,
  }
}

/** The date as the back end wants it: "20270630" gets its hyphens. */
export const readyToSend = (vehicle: Vehicle): Vehicle => ({
  ...vehicle,
  steerCheckTime: vehicle.steerCheckTime.replace(/(\d{4})(\d{2})(\d{2})/, '$1-$2-$3'),
})
