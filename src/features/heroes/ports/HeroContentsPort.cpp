/*
 * Stores the schedule of days and the player's records, and finds today's among them. The schedule
 * gives today's cid, which is then the key to both the record and the base row.
 */
#include "features/heroes/ports/HeroContentsPort.h"

#include "framework/PortLine.h"

DESCRIBE("HeroContentsPort", HeroContentsPort, void, Load, LoadShow);
PORT(HeroContentsPort, {185, "user_copyactivity_famous", "Load"}, {186, "user_copyactivity_famous_show", "LoadShow"});

void HeroContentsPort::Load(const Json& json) {
  records.merge(json);
  // Listeners get today's record, whichever one the reply changed, or null if there is none.
  onValueChanged(GetNowUserCopyActivityFamous());
}

void HeroContentsPort::LoadShow(const Json& json) {
  UserCopyActivityFamousShow.clear();
  for (const Json& day : json.items()) UserCopyActivityFamousShow.push_back(makeFrom<User_copyactivity_famous_show>(day));
}

Ref<Base_copyactivity_famous> HeroContentsPort::GetBaseCopyCctivityFamous(int id) {
  const Ref<Base_copyactivity_famous> row = Base_copyactivity_famous::table.find(id);
  return row && row->isshow ? row : nullptr;
}

Ref<User_copyactivity_famous_show> HeroContentsPort::GetUserCopyActivityFamousShow(int cid) const {
  for (const auto& day : UserCopyActivityFamousShow)
    if (day->cid == cid) return day;
  return nullptr;
}

Ref<User_copyactivity_famous_show> HeroContentsPort::GetNowUserCopyActivityFamousShow() const {
  // Each entry carries its own day and the current one; where they agree, it is today's.
  for (const auto& day : UserCopyActivityFamousShow)
    if (day->days == day->nowday) return day;
  return nullptr;
}

int HeroContentsPort::todays() const { return GetNowUserCopyActivityFamousShow() ? GetNowUserCopyActivityFamousShow()->cid : -1; }
