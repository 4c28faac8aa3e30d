/*
 * Stores the player's titles, finds the one being worn, and adds up the stats that a list of
 * titles gives. Loading stores each title and announces those still to be received, then moves the
 * receiving port on and refreshes the worn title. The stat methods work on any list passed in, so
 * they also serve titles read from JSON that never enter the store. Titles form chains by genre
 * and type, ordered by sort, and status 1 is what makes a title count.
 */
#include "data/player/Port_Title.h"

#include <algorithm>

#include "data/player/UserPort.h"
#include "engine/core/sorting.h"
#include "engine/io/prefs.h"
#include "framework/PortLine.h"
#include "net/ports.h"

Question<bool()> guideSpeaks;

DESCRIBE("Port_Title", Port_Title, void, Load);
PORT(Port_Title, {26, "user_title", "Load", "title"});

static Ref<User_title> titleFrom(const Json& json) {
  const Ref<User_title> title = make<User_title>();
  fill(*title, json);
  return title;
}
// The list comes by value, so the caller's stays whole. Titles without a table row are dropped
// before the rule runs, which lets the rule and later steps read the row unchecked.
template <class Rule> static Titles titlesWhere(Titles all, Rule rule) {
  std::erase_if(all, [&](const Ref<User_title>& title) { return !title->baseTitle() || !rule(*title, *title->baseTitle()); });
  return all;
}
// Needs a row for each title, so filter with titlesWhere first.
static void highestFirst(Titles& all) {
  sortBy(all, [](const Ref<User_title>& a, const Ref<User_title>& b) { return a->baseTitle()->sort > b->baseTitle()->sort; });
}

void User_title_Manager::setData(const Json& json) {
  if (!json.isArray()) return setOneData(json);
  for (const Json& each : json.items()) setOneData(each);
}
void User_title_Manager::setOneData(const Json& json) {
  const Ref<User_title> title = titleFrom(json);
  if (!title->baseTitle()) return;
  // There is one entry per tid: a newer record replaces the old one in its place.
  const auto before = std::ranges::find_if(ListUserTitleData, [&](const Ref<User_title>& each) { return each->tid == title->tid; });
  if (before == ListUserTitleData.end()) ListUserTitleData.push_back(title);
  else *before = title;
  // Only a title with status 1 that isn't marked as received is announced, and it is already
  // stored by then.
  if (title->status == 1 && !title->isGet) tellPort("Port_TitleRecevie.Add", {Any(title)});
}
Ref<User_title> User_title_Manager::find(int tid) const {
  for (const Ref<User_title>& title : ListUserTitleData)
    if (title->tid == tid) return title;
  return nullptr;
}
Ref<User_title> User_title_Manager::UserSpecialTitle() const { return loadedPlayer() ? find(loadedPlayer()->tid) : nullptr; }

void Port_Title::Load(const Json& jd) {
  user_title_manager.setData(jd);
  // This has to follow setData, which hands over the new titles through Port_TitleRecevie.Add.
  tellPort("Port_TitleRecevie.NextStep");
  UpdateEquipTitle();
}
void Port_Title::Destroy() {
  user_title_manager.ListUserTitleData.clear();
  onEquipChange.clear();
}
Ref<Base_title> Port_Title::GetUserSpecialEquipTitle() const {
  const Ref<User_title> worn = user_title_manager.UserSpecialTitle();
  return worn ? worn->baseTitle() : nullptr;
}
// The key starts with the uid, so players on one device have separate marks: uid 7 and title 12
// give "7:role/property/title:12". The result is -1 without a player or a stored mark.
int Port_Title::seenMark(int id) {
  return loadedPlayer() ? prefs().get(text(loadedPlayer()->uid) + ":role/property/title:" + text(id), -1) : -1;
}

Titles Port_Title::headOfChain(Titles chain) {
  // A single title is returned whatever its status, so callers that want only held ones must still
  // check it.
  if (chain.size() < 2) return chain;
  highestFirst(chain);
  // If the highest title has status 1, it stands alone. If it has status 0, the one below stays
  // too: statuses 0, 1, 1 from the top keep the first two, the next title and the last one gained.
  // Any other status empties the list.
  chain.resize(chain[0]->status == 1 ? 1 : chain[0]->status == 0 ? 2 : 0);
  return chain;
}
Titles Port_Title::GetLastTitleAndNextTitle(int genre, int type, const Titles& list) {
  return headOfChain(titlesWhere(list, [&](const User_title&, const Base_title& row) { return row.genre == genre && row.type == type; }));
}
// The result follows the genres in the order table, and genres that aren't in it are left out.
Titles Port_Title::GetLastTitleAndNextTitleGroup(const Titles& list, int type) {
  Titles all;
  for (const Ref<Base_title_order> order : ListBaseTitleOrder())
    for (const Ref<User_title>& title : GetLastTitleAndNextTitle(order->genre, type, list)) all.push_back(title);
  return all;
}
// Neither stores nor announces the titles. Those without a row stay in the list until titlesWhere
// drops them.
Titles Port_Title::GetListUserTitleDataFromJson(const Json& data) {
  Titles all;
  for (const Json& each : data.items()) all.push_back(titleFrom(each));
  return all;
}
List<Base_title> Port_Title::GetListBaseTitleFromUserTitleData(const User_title& utd) {
  List<Base_title> rows;
  // An orderfunc of 1 or -1 qualifies; the list has one row at most.
  if (const Ref<Base_title> row = utd.baseTitle(); row && utd.status == 1 && std::abs(row->orderfunc) == 1) rows.add(row);
  return rows;
}

// headOfChain may keep a next title that isn't gained yet, so the status is checked again here.
Titles Port_Title::GetAddPropListUserTitle(const Titles& list, int type) {
  return titlesWhere(GetLastTitleAndNextTitleGroup(list, type),
                     [](const User_title& title, const Base_title&) { return title.status == 1; });
}
Ref<User_title> Port_Title::Find1002PropertyTitle(const Titles& list) {
  const Titles ends = titlesWhere(list, [](const User_title&, const Base_title& row) { return !row.nextId; });
  Titles kept = titlesWhere(list, [&](const User_title&, const Base_title& row) {
    return ends.empty() || (row.genre == TitleGenre::vip && (ends[0]->status == 1 || row.nextId));
  });
  highestFirst(kept);
  // Looks no further than the two highest: statuses 0, 1, 1 give the second title, but 0, 0, 1
  // give null.
  for (size_t at = 0; at < std::min<size_t>(kept.size(), 2); ++at)
    if (kept[at]->status == 1) return kept[at];
  return nullptr;
}
// Normal and flower titles count once per chain, by the highest gained, while all special titles
// with status 1 count. The vip genre is kept out of the special ones because Find1002PropertyTitle
// picks its title separately, and it would otherwise count twice.
Property Port_Title::GetPropertyFromListUserTitleData(const Titles& list) {
  const Titles special = titlesWhere(list, [](const User_title& title, const Base_title& row) {
    return title.status == 1 && row.type == TitleType::SPECIAL && row.genre != TitleGenre::vip;
  });
  const Titles normal = GetAddPropListUserTitle(list, TitleType::NORMAL), flower = GetAddPropListUserTitle(list, TitleType::FLOWER);
  Property sum;
  for (const Titles* group : {&normal, &flower, &special})
    for (const Ref<User_title>& title : *group) sum = sum + statsOf(*title->baseTitle());
  if (const Ref<User_title> vip = Find1002PropertyTitle(list)) sum = sum + statsOf(*vip->baseTitle());
  // Set last, on the finished sum, so it holds even when no title counted.
  sum._isUpRate = true;
  return sum;
}
Property Port_Title::GetPropertyTitleFromJsonData(const Json& data) {
  return GetPropertyFromListUserTitleData(GetListUserTitleDataFromJson(data));
}
