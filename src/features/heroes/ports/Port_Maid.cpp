/*
 * Keeps the player's maids, travels, log and friends' maids as replies bring them, and answers
 * questions about them. Most single maids are found by firstMaid, which returns the first match in
 * the order of queue. The bonuses for the main role and for the others are remembered separately;
 * Load drops both after each merged row, and GetMaidProperty supplies them again on demand.
 */
#include "features/heroes/ports/Port_Maid.h"

#include <algorithm>

#include "data/columns.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/growth.h"
#include "engine/core/answer.h"
#include "framework/PortLine.h"
#include "services/Singleton.h"

DESCRIBE("Port_Maid", Port_Maid, void, Load, LoadLog, LoadTravel, deleteTravel, LoadFriend, AddUserDataFriend);
PORT(Port_Maid, {38, "user_maid_travelDel", "deleteTravel"}, {39, "omaid", "AddUserDataFriend"}, {40, "user_maid", "Load"},
     {44, "user_maid_travel", "LoadTravel"}, {45, "user_maid_snatch_log", "LoadLog"});

static const Answer maidsAnswer{
    maidsBonus, [](bool mainRole) { return port<Port_Maid>() ? port<Port_Maid>()->GetMaidProperty(mainRole) : Property(); }};

void Port_Maid::Load(const Json& json) {
  for (const Json& row : pieces(json)) {
    // The old level must be read before the merge overwrites it. A new maid starts from -1, so
    // even one that arrives at level 0 counts as changed.
    const int id = as<int>(row["id"]), before = queue.find(id) ? queue.find(id)->lv : -1;
    queue.merge(row);
    // The remembered bonuses go before the listeners are called, so that a listener that asks for
    // them doesn't get the old ones.
    selfPro[0].drop();
    selfPro[1].drop();
    if (queue.find(id) && queue.find(id)->lv != before) port<PetPort>()->AddKeyWord("maid", 1);
    onValueChanged();
  }
}

void Port_Maid::LoadLog(const Json& json) {
  constexpr size_t kept = 50;
  queueLog.merge(json);
  // The highest ids come first, so the trimming below removes the lowest ones and keeps 50.
  queueLog.sort([](const User_maidSnatchLog& a, const User_maidSnatchLog& b) { return a.id > b.id; });
  while (queueLog.size() > kept) queueLog.remove(queueLog[kept]->id);
}

void Port_Maid::LoadTravel(const Json& json) {
  queueTravel.replace(json);
  queueTravel.sort([](const User_maidTravel& a, const User_maidTravel& b) { return a.id > b.id; });
}

template <class Rule> static Ref<User_maid> firstMaid(const List<User_maid>& maids, Rule rule) {
  for (const Ref<User_maid> maid : maids)
    if (rule(*maid)) return maid;
  return nullptr;
}

List<User_maid> Port_Maid::GetDataAll() const {
  // Sorting works on a copy of the list, because GetBestNew and firstMaid depend on the order of
  // queue.
  List<User_maid> maids = queue;
  std::ranges::sort(maids.all, {}, [](const Ref<Object>& maid) { return cast<User_maid>(maid)->id; });
  return maids;
}
Ref<User_maid> Port_Maid::GetDataBuyBaseID(int id) const {
  return firstMaid(queue, [&](const User_maid& maid) { return maid.mid == id && maid.baseData(); });
}
Ref<User_maid> Port_Maid::GetCurrMaid() const {
  return firstMaid(queue, [](const User_maid& maid) { return maid.train; });
}
Ref<User_maid> Port_Maid::GetOutMaid() const {
  const Ref<User_maid> away = firstMaid(queue, [](const User_maid& maid) { return maid.ET > 0; });
  return away ? away : GetCurrMaid();
}

Ref<User_maid> Port_Maid::GetBestNew() const {
  Ref<User_maid> best = GetCurrMaid();
  // With no maid in training the first in queue is returned, or null if there is none.
  if (!best) return queue.empty() ? nullptr : queue[0];
  // A next of 0 means that no maid follows, and the one in training stays the best.
  const int next = best->baseData() ? best->baseData()->nextid : 0;
  for (const Ref<User_maid> maid : queue)
    if (next != 0 && maid->mid == next) best = maid;
  return best;
}

bool Port_Maid::IsHasLeastOneMaid() const {
  return bool(firstMaid(queue, [](const User_maid& maid) { return maid.lv > 0; }));
}
bool Port_Maid::IsHasLeasetOneCanLvUpMaid() const {
  return bool(firstMaid(queue, [](const User_maid& maid) { return maid.baseData() && maid.lv < maid.baseData()->max; }));
}

Ref<User_maidTravel> Port_Maid::getOneSmallTravel() const {
  Ref<User_maidTravel> least;
  for (const Ref<User_maidTravel> travel : queueTravel)
    if (!least || travel->num < least->num) least = travel;
  return least;
}

int Port_Maid::getNumTravelOver(int currNum) const {
  int over = 0;
  // The comparison adds 1 or 0: travels with num 3, 5 and 8 give 2 for a currNum of 5.
  for (const Ref<User_maidTravel> travel : queueTravel) over += travel->num <= currNum;
  return over;
}

int Port_Maid::getNumTravel(const User_maid& maid) const {
  constexpr int recovery = 7200;
  const int left = maid.ET - int(Singleton::curServerTime());
  // Each started stretch of 7200 until ET takes one journey away: 1 or 7200 left gives 5, 7201
  // gives 4. Once ET has passed, all 6 are free, but an empty list of travels gives 0.
  return left >= 1 ? (travelMaxNum * recovery - left) / recovery : queueTravel.empty() ? 0 : travelMaxNum;
}

std::array<std::string, 4> Port_Maid::getAward(std::string_view award) {
  const std::vector<std::string> entries = split(award);
  const std::string note = entries.size() == 3 ? entries[2] : "";
  // With exactly three entries the third is also the note, and counts as one thing if it has no
  // '|'. Otherwise the loop counts its parts: "gold:100,gift:2,a|b|c" gives 100, 2, 3 and the note
  // "a|b|c".
  int gold = 0, gift = 0, things = entries.size() == 3 && note.find('|') == std::string::npos;
  for (const std::string& entry : entries) {
    if (const int parts = int(split(entry, '|').size()); parts > 1) things += parts;
    else if (kindOfEntry(entry) == "gold") gold += countOfEntry(entry);
    else if (kindOfEntry(entry) == "gift") gift += countOfEntry(entry);
  }
  return {text(gold), text(gift), text(things), note};
}

const Property& Port_Maid::GetMaidProperty(bool mainRole) const {
  return selfPro[mainRole]([&] { return User_maid::bonusOf(queue, mainRole); });
}
