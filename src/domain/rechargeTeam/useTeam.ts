import { computed, reactive } from 'vue'
import { getGroupRule, getshareLink, getTeamUser } from '@/api/appApi'
import { useRecord } from '@/components/pagedList'
import { type SharedLink, shareLink } from '@/platform/share'
import { onReturn, useQuery } from '@/runtime'
import type { TeamMember } from '@/types'
import { listOf, num } from '@/utils/values'
import { sharedLink } from './team'

/** The team that the page's address names, with its members and the way to share it. */
export function useTeam() {
  const { teamid, groupid, ruleid = '' } = useQuery<'pagesActivities/groupBooking/invite'>()

  const { record, frame, refresh } = useRecord(async () => {
    const [people, { data: rule, alreadynum }] = await Promise.all([
      getTeamUser({ teamid }),
      getGroupRule({ ruleid: '', teamid, groupid }),
    ])
    return rule && { rule, formed: num(alreadynum), members: listOf(people.data), userstatus: num(people.userstatus) }
  })
  onReturn(() => refresh())

  /** The members, and after them the places that are free. */
  const places = computed<(TeamMember | undefined)[]>(() => {
    const { members = [], rule } = record.value ?? {}
    const taken = members.filter(({ userid, headimage }) => userid || headimage)
    return [...taken, ...Array.from({ length: Math.max(0, num(rule?.needuser)) }, () => undefined)]
  })

  /** Phones share a link only shortly after a tap. One that loads too slowly for the first tap is kept for the next. */
  let link: SharedLink | undefined
  async function share() {
    if (!link?.url) link = sharedLink((await getshareLink({ teamid, groupid, ruleid })).data)
    return shareLink(link)
  }

  return reactive({ teamid, groupid, ruleid, team: record, frame, refresh, places, share })
}
