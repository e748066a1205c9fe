/*
 * Answers the lost-and-found calls from one list in memory, `items`, which mixes losses registered
 * by members with finds made up at startup. Registering puts a loss at the front, while cancelling
 * and the sandbox action only change the status of a record in place, so the list call shows every
 * change at once. A loss belongs to the member in `who`, and both the listing of losses and the
 * cancelling go by that owner. Finds have no owner.
 */
import { addLostFoundApi, getLostFoundListApi, lostFoundCategoryListApi, updateLostFoundApi } from '@/api/lzApi'
import type { LostFoundRecord, Sent } from '@/types'
import { parseJson } from '@/utils/values'
import { action } from '../control'
import { on, page, Refusal, state } from '../kit'
import { member } from '../members'
import { dice } from '../network/dice'
import { areaOf, areas, type Area } from '../network/serviceAreas'
import { hoursAgo, timeText } from '../times'

const [LOST, FOUND] = [1, 2]
const [OPEN, CANCELLED, GIVEN_BACK] = [1, 2, 3]

const kinds: Record<string, string[]> = {
  证件卡类: ['身份证', '驾驶证', '行驶证', '银行卡', '其他证件'],
  电子产品: ['手机', '耳机', '平板电脑', '充电器', '相机'],
  箱包衣物: ['背包', '钱包', '行李箱', '外套', '帽子围巾'],
  贵重物品: ['首饰', '手表', '现金'],
  日用杂物: ['保温杯', '雨伞', '钥匙', '眼镜', '儿童玩具'],
}

/**
 * Ids are derived from positions: 日用杂物 is the fifth group, so its parent id is 5, and 眼镜, at index
 * 3 in it, gets 5 * 100 + 3 = 503. Reordering `kinds` changes the ids, and the sample loss below
 * names 503 literally.
 */
const categories = Object.entries(kinds).map(([parentCategoryName, names], parent) => ({
  parentCategoryId: parent + 1,
  parentCategoryName,
  list: names.map((categoryName, index) => ({ categoryId: (parent + 1) * 100 + index, categoryName })),
}))
const small = categories.flatMap(({ list }) => list)

const places = ['餐厅靠窗的桌旁', '卫生间洗手台旁', '加油站便利店门口', '一楼大厅的座椅旁', '母婴室']

interface Item {
  /** The id of the member who has lost the thing. */
  who?: number
  type: number
  lostType: number
  /** Where the thing was lost or found. The list of a service area has the things from both sides of the road. */
  site: Area['site']
  record: Sent<LostFoundRecord>
}

/** The names and phone numbers of the desks at a service area, as JSON. Every fourth area names none. */
const contactsOf = ({ record: { contacts, id } }: Area) =>
  id && Number(id) % 4
    ? JSON.stringify(
        parseJson<{ linkphone: string }[]>(contacts, []).map((contact, index) => ({
          linkname: ['服务台', '值班经理'][index],
          ...contact,
        })),
      )
    : undefined

/**
 * The ids count down from 3400 and the ages grow by nine hours per index, so later entries are
 * older: index 0 is 1 to 8 hours old, index 1 is 10 to 17. Indexes 0, 9, 18 and so on are already
 * given back, and every fifth one has a phone number of its own.
 */
function found(index: number): Item {
  const { pick, between } = dice(`found ${index}`)
  const area = pick(areas)
  const { categoryId, categoryName } = pick(small)
  return {
    type: FOUND,
    lostType: categoryId,
    site: area.site,
    record: {
      id: 3400 - index,
      status: index % 9 ? OPEN : GIVEN_BACK,
      serviceAreaName: `${area.site.name}服务区`,
      lostName: categoryName,
      lostDescribe: `在${pick(places)}捡到，请说明特征后认领`,
      createTime: hoursAgo(index * 9 + between(1, 8)),
      serviceAreaContacts: contactsOf(area),
      phone: index % 5 ? undefined : '0991-0005512',
    },
  }
}

const items = state<Item[]>(() => [
  {
    who: 2,
    type: LOST,
    lostType: 503,
    site: areas[0]!.site,
    record: {
      id: 3402,
      status: OPEN,
      serviceAreaName: `${areas[0]!.site.name}服务区`,
      lostName: '眼镜',
      lostDescribe: '近视眼镜，镜盒上刻着名字',
      phone: '13800000002',
      createTime: hoursAgo(2),
    },
  },
  ...Array.from({ length: 46 }, (_, index) => found(index)),
])

on(getLostFoundListApi, call => {
  const { type, status, serviceAreaCode, lostType, name = '' } = call.data
  // Losses are private, so asking for them needs a member, and `who` then narrows the list to that
  // member's own. Otherwise `who` stays undefined and no owner is compared.
  const who = Number(type) === LOST ? member(call).id : undefined
  // A filter that is missing or empty lets everything through. Sites are compared as objects, so
  // an area code matches things from both sides of the road, and an unknown code matches nothing.
  const listed = items.filter(
    item =>
      (!who || item.who === who) &&
      (!type || item.type === Number(type)) &&
      (!status || item.record.status === Number(status)) &&
      (!serviceAreaCode || item.site === areaOf(serviceAreaCode)?.site) &&
      (!lostType || item.lostType === Number(lostType)) &&
      `${item.record.lostName}${item.record.lostDescribe}`.includes(name),
  )
  return page(
    listed.map(({ record }) => record),
    call.data,
  )
})

on(lostFoundCategoryListApi, () => categories)

on(addLostFoundApi, call => {
  const { id: who } = member(call)
  const { serviceAreaCode, serviceAreaName, lostType, lostName, lostTime, lostDescribe, lostLocation, phone } =
    call.data
  const area = areaOf(serviceAreaCode)
  if (!area || !lostType || !phone) throw new Refusal('请完善登记信息')
  // The new id is worked out before the entry goes in: with 3402 as the highest, the first
  // registration gets 3403. Putting it at the front also makes it the one that `findLoss` meets
  // first.
  items.unshift({
    who,
    type: LOST,
    lostType: Number(lostType),
    site: area.site,
    record: {
      id: Math.max(...items.map(({ record }) => Number(record.id))) + 1,
      status: OPEN,
      serviceAreaName,
      lostName,
      lostDescribe,
      lostLocation,
      lostTime,
      phone,
      createTime: timeText(),
    },
  })
})

on(updateLostFoundApi, call => {
  const { id: who } = member(call)
  // The owner is part of the search, so another member's loss, a find and an unknown id all leave
  // `item` undefined and end in the same refusal as a loss that is no longer open.
  const item = items.find(({ who: owner, record }) => owner === who && record.id === Number(call.data.id))
  if (item?.record.status !== OPEN) throw new Refusal('该登记无法取消')
  item.record.status = CANCELLED
})

// Takes the first open loss of any member, and returns its description, or undefined if no loss is
// open.
action('Member services', 'findLoss', 'The newest registered loss is found', () => {
  const loss = items.find(({ type, record }) => type === LOST && record.status === OPEN)
  if (loss) loss.record.status = GIVEN_BACK
  return loss?.record.lostDescribe
})
