/*
 * Maps the icon names that come with a device to Tabler icon components, and hands out the
 * component for one name. The table is fixed when the module loads, so a new device icon needs
 * both an import and an entry here.
 */
import BooksIcon from '~icons/tabler/books'
import BottleIcon from '~icons/tabler/baby-bottle'
import SofaIcon from '~icons/tabler/sofa'
import ChargingIcon from '~icons/tabler/device-mobile-charging'
import CotIcon from '~icons/tabler/bed'
import DiaperIcon from '~icons/tabler/diaper'
import DryerIcon from '~icons/tabler/wash-tumble-dry'
import ArmchairIcon from '~icons/tabler/armchair'
import MicrowaveIcon from '~icons/tabler/microwave'
import OtherIcon from '~icons/tabler/circle-check'
import TvIcon from '~icons/tabler/device-tv'
import WasherIcon from '~icons/tabler/wash-machine'
import WaterIcon from '~icons/tabler/droplet'

/** The icons of the devices, by the names that the back end gives them. */
const icons: Record<string, typeof OtherIcon> = {
  'icon-massage': ArmchairIcon,
  'icon-tv': TvIcon,
  'icon-books': BooksIcon,
  'icon-charging': ChargingIcon,
  'icon-washer': WasherIcon,
  'icon-dryer': DryerIcon,
  'icon-microwave': MicrowaveIcon,
  'icon-water': WaterIcon,
  'icon-chair': SofaIcon,
  'icon-diaper': DiaperIcon,
  'icon-bottle': BottleIcon,
  'icon-cot': CotIcon,
}

/**
 * `icon-tv` gives the television. A name without an entry, such as `icon-sauna`, looks up
 * undefined, which `??` replaces.
 */
export const deviceIcon = (ident: string) => icons[ident] ?? OtherIcon
