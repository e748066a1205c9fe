import type { RecognisedLicence } from '@/types'
import { textOf } from '@/utils/values'

/** The data of the lorry, in the fields that the back end expects. */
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

/** Until when the last inspection is valid. The record of inspections, if it can be read, names only the month. */
function checkedUntil({ inspection_record, steerCheckTime }: RecognisedLicence) {
  const [, year, month] = textOf(inspection_record).match(/(\d{4})年(\d{1,2})月/) ?? []
  return year ? `${year}-${month}-01` : textOf(steerCheckTime)
}

/** Adds what was read from a photo of the vehicle licence. Each side of the licence has only a part of the data. */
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
