import type { Numeric } from './wire'

/** A car that a member has registered. */
export interface MemberCar {
  id?: Numeric
  carPlate?: string
  carType?: Numeric
  fuel?: string
  plateVin?: string
  oilname?: string
  type?: string
  tailName?: string
  /** 0 when the member can pay by the number plate of this car. */
  qydisable?: Numeric
}

/** A car of the member in the records of the charging network. */
export interface ChargeCar {
  id?: Numeric
  licensePlateNumber?: string
}

/** What text recognition finds on a photo of a vehicle licence. */
export interface RecognisedLicence {
  success?: boolean
  msg?: string
  plate_num?: string
  vin?: string
  vehicle_type?: string
  inspection_record?: string
  steerCheckTime?: string | number
}
