/*
 * Grows the tree of red dots from the branches that features register, and keeps it up to date.
 * Changes are queued by kind with AddCacheUpdate; UpdateDataByCache turns them into branch paths,
 * and UpdateAllNode works out each branch and then redraws its dots. Server data can arrive before
 * Init(): ids wait in _serverRed or _dicServerRed, and trees in tempJson. Destroy() drops the
 * tree, and isRed then answers false until the next Init().
 */
#include "ui/badges/Port_RedMessageV2.h"

#include <algorithm>

#include "data/OpenFunc.h"
#include "data/heroes/PetPort.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "framework/PortLine.h"
#include "services/newDay.h"
#include "ui/badges/RedNodeController.h"
#include "ui/badges/looks.h"

DESCRIBE("zelq.common.redmessage.Port_RedMessageV2", Port_RedMessageV2, void, AddCacheUpdate, UpdateDataByCache, UpdateAllNode, GetRed,
         SetServerIDStatus, RemoveServerData, SetServerRedStatus, SetPlanRedStatus, SetInitServerStatus, LoadShopRefresh);
// The number passed to LoadShopRefresh is a TypeShopRefresh, so its 5 means ShopHunt and is
// unrelated to the number at the head of a row. The calls are text: a method renamed in the class
// must be renamed here too.
PORT(Port_RedMessageV2, {1, "shop_SilverRefresh", "LoadShopRefresh(1,value)"}, {2, "shop_LadderRefresh", "LoadShopRefresh(2,value)"},
     {5, "shop_GuildRefresh", "LoadShopRefresh(3,value)"}, {6, "shop_HuntRefresh", "LoadShopRefresh(5,value)"},
     {131.05, "user_guild", "RemoveServerData(14) RemoveServerData(13)"}, {149.05, "guildbosslist", "RemoveServerData(17)"},
     {193, "redspot", "SetServerRedStatus"}, {194, "redspot2", "SetPlanRedStatus"}, {195, "redspot3", "SetInitServerStatus", "", "all"},
     {196, "PlanSevenAct", "SetServerIDStatus(9)", "", "plan"})
    .released();

Question<bool()> isLoadFight;

// Head of a linked list that RedBranch objects join as they are constructed. It starts as a
// constant, so it is ready before a static constructor in another source file runs. The order
// across files isn't fixed, so a grow function can't count on another branch being there already.
static const RedBranch* branches = nullptr;
RedBranch::RedBranch(Grow grow) : grow(grow), next(std::exchange(branches, this)) {}

bool isRed(const std::string& path) { return redV2() && redV2()->GetRed(path); }
void updateRed(const std::string& path) {
  if (redV2()) redV2()->UpdateAllNode(path);
}

// A kind of change, and a branch to update after it. isGrown false: no feature adds this branch, only the server can.
struct TouchedBranch {
  std::string_view kind, branch;
  bool isGrown = true;
};
// A kind can have several rows, and several kinds can share a branch. A kind without a row, such
// as "user_lv", updates no branch by itself, but BeforeUpdateNode still runs while it is queued,
// so a listener can find it with IsQueued.
static constexpr TouchedBranch touched[] = {{"MonthCard", "monthCard"},
                                            {"item", "bag"},
                                            {"mission", "mission"},
                                            {"ride", "ride", false},
                                            {"petStar", "petStar", false},
                                            {"book", "book", false},
                                            {"social", "social"},
                                            {"copy", "copy"},
                                            {"mail", "mail"},
                                            {"guild", "guild"},
                                            {"outcast", "strengthen"},
                                            {"ladderCompetition", "strengthen"},
                                            {"rankingCompetition", "strengthen"},
                                            {"newRank", "activity"},
                                            {"bank", "activity"},
                                            {"centre", "activity"},
                                            {"equip", "equip"},
                                            {"equip", "hero"},
                                            {"dress", "role"},
                                            {"hero", "hero"},
                                            {"hero", "training"},
                                            {"hero", "role"},
                                            {"plan", "plan"},
                                            {"actionGet", "actionGet"},
                                            {"seven", "seven", false},
                                            {"chargeCard", "monthCard"},
                                            {"sign", "sign", false},
                                            {"box", "box", false},
                                            {"teamboss", "teamboss", false},
                                            {"exercise", "exercise"},
                                            {"illustration", "illustration", false},
                                            {"formation", "formation"},
                                            {"homeland", "homeland"}};

// --- beginning and end

void Port_RedMessageV2::Init() {
  if (IsInit()) return;
  redNodeInfo.Init();
  for (const int id : listOf<int>(_serverRed)) _dicServerRed.insert(id);
  restoreShopFlags();
  RoleSkillLook::begin();
  topRoot = make<Node_Red>("root");
  for (const RedBranch* branch = branches; branch; branch = branch->next) guarded("badges", [&] { branch->grow(*this, *topRoot); });
  for (const TouchedBranch& each : touched)
    if (each.isGrown && !topRoot->DicNodes.contains(each.branch)) logError(format("no feature grows the badges of root/{0}", each.branch));
  // Comes after the features' branches, so that a server entry finds their node by name and only
  // sets its flag. The other way round, a plain Node_Red would hold the name, and add() would
  // return it instead of the feature's node with its own rule.
  for (const Json& tree : std::exchange(tempJson, {})) SetInitServerStatus(tree);
  InitEvents();
  timerCheck->Start();
}

// Listens to changes that concern several branches.
void Port_RedMessageV2::InitEvents() {
  onNewDay.add(this, [this] { AddCacheUpdate("all"); });
  if (const Ref<User> user = loadedPlayer()) {
    user->OnDataChange.add(this, [this] { AddCacheUpdate("all"); });
    user->OnLvChange.add(this, [this] { AddCacheUpdate("user_lv"); });
  }
  if (const Ref<PetPort> heroes = port<PetPort>()) heroes->OnMainRoleValueChanged.add(this, [this] { AddCacheUpdate("role"); });
  if (const Ref<ItemPort> items = port<ItemPort>())
    items->OnItemValueChanged.add(this, [this](Ref<Base_item> row, Ref<User_item> held) { redNodeInfo.OnUserItemBack(row, held); });
}

void Port_RedMessageV2::Destroy() {
  timerCheck->Destroy();
  BeforeUpdateNode.clear();
  OnAfterUpdateNode.clear();
  dicShopTypeStatus.clear();
  _dicServerRed.clear();
  RedNodeEventManager::RemoveEventAll();
  if (topRoot) topRoot->Clear();
  topRoot = nullptr;
  logInfo("红点系统已经清除了");
}

// --- updates

bool Port_RedMessageV2::IsOpen(BtnFuncCellType function) {
  // Asks OpenFunc once and remembers the answer, also a false one, until UpdateAllNode clears the
  // table.
  const auto [known, isNew] = _dicTempOpenFunc.try_emplace(function);
  if (isNew) known->second = OpenFunc::IsOpen(function);
  return known->second;
}

void Port_RedMessageV2::UpdateAllNode(const std::string& path) {
  const Ref<Node_Red> node = isLoadFight() ? nullptr : GetNodeRedFromRoot(path);
  if (!node) return;
  // Without this, a function unlocked since the last update could still count as locked.
  _dicTempOpenFunc.clear();
  node->UpdateAllNode();
  OnAfterUpdateNode();
  node->UpdateAllRed();
}

bool Port_RedMessageV2::IsQueued(std::string_view name) const {
  return std::ranges::find(CacheUpdateValue, name) != CacheUpdateValue.end();
}

void Port_RedMessageV2::UpdateDataByCache() {
  // Runs while the changes are still queued, so that listeners can use IsQueued; what they add now
  // is handled in this same pass.
  if (IsInit() && !CacheUpdateValue.empty()) BeforeUpdateNode();
  // Takes the whole queue first: a change added during the updates below waits for the next call.
  // Before Init() the changes are dropped, as there is no tree to update.
  const std::vector<std::string> changes = std::exchange(CacheUpdateValue, {});
  if (std::ranges::find(changes, "all") != changes.end()) return UpdateAll();
  std::vector<std::string> paths;
  // Collects each path once. With "equip" and "hero" queued, the paths are root/equip, root/hero,
  // root/training and root/role, though both kinds name root/hero.
  for (const std::string& change : changes)
    for (const auto& [kind, branch, isGrown] : touched)
      if (const std::string path = "root/" + std::string(branch); kind == change && std::ranges::find(paths, path) == paths.end())
        paths.push_back(path);
  for (const std::string& path : paths) UpdateAllNode(path);
}

// --- queries

bool Port_RedMessageV2::GetRed(const std::string& path) const {
  const Ref<Node_Red> node = GetNodeRedFromRoot(path);
  return node && node->isRed;
}
bool Port_RedMessageV2::GetRedImmediately(std::string_view path) const {
  const Ref<Node_Red> node = GetNodeRedFromRoot(path);
  return node && node->GetSelfRed();
}
void Port_RedMessageV2::ClearRedNode(std::string_view path) {
  if (const Ref<Node_Red> node = GetNodeRedFromRoot(path)) node->Clear();
}

bool Port_RedMessageV2::IsActivityNewRed(int id) const {
  return GetRed(id == 3 ? "root/activity/bank" : id == 4 ? "root/activity/signOpen" : id == 19 ? "root/activity/newRank" : "");
}

bool Port_RedMessageV2::GetRedStatus(int type) {
  const Ref<User> user = loadedPlayer();
  return user && type >= 0 && size_t(type) < user->ListReds().size() && user->ListReds()[size_t(type)] > 0;
}

bool Port_RedMessageV2::IsTipRed(std::string_view what, const Ref<Object>& data) const {
  // Tries positions 1 to 6 of one hero, with paths such as
  // root/hero/p_1001/normal/equip/pos_1/canDressUp. A null hero, or one without BasePet(), gives
  // false.
  const auto any = [](const Ref<User_pet>& hero, auto red) {
    for (int position = 1; position <= 6 && hero && hero->BasePet(); ++position)
      if (red("root/hero/p_" + text(hero->BasePet()->id) + "/normal/equip/pos_" + text(position) + "/")) return true;
    return false;
  };
  const Ref<User_pet> hero = cast<User_pet>(data);
  // Asks the rules now, while "equipCanUpgrade" and "equipDress" read the results of the last
  // update.
  if (what == "equipOneDress")
    return any(hero,
               [&](const std::string& at) { return GetRedImmediately(at + "canDressUp") || GetRedImmediately(at + "mostStrengthen"); });
  if (what == "equipCanUpgrade") return any(hero, [&](const std::string& at) { return GetRed(at + "equipTotal"); });
  if (what != "equipDress") return false;
  const auto dress = [&](const std::string& at) { return GetRed(at + "canDressUp"); };
  for (const List<User_pet>& heroes :
       {port<PetPort>()->GetUserPetsInPosition(FormationType::NORMAL), port<PetPort>()->GetUserPetsForAID(FormationType::NORMAL)})
    for (const Ref<User_pet> each : heroes)
      if (any(each, dress)) return true;
  return false;
}

// --- red dots from the server

void Port_RedMessageV2::SetPlanRedStatus(const Json& plans) {
  // The plans themselves aren't kept: a filled list sets the flag, and an empty one leaves it as
  // it was.
  if (!plans.items().empty()) SetServerIDStatus(RedNodeType::Plan);
}

// Returns a node's name: its key and, if there is one, its day, sid or id, such as "seven_day_3".
static std::string nodeName(const Json& from) {
  // Siblings with the same key need the suffix: for a taken name add() returns the first of them,
  // and their flags would overwrite each other.
  const std::string key = from["key"].text();
  const Json& property = from["property"];
  const char* by = key == "seven_day" || key == "seven2_day" ? "day" : key == "seven_day_tab" || key == "seven2_day_tab" ? "sid" : "id";
  return property.has(by) ? key + "_" + property[by].text() : key;
}
// An entry without a key is left out with everything under it. The flag is set on the entry's own
// node only; the nodes above can turn red at the next update, when they read their children.
static void addServerTree(Node_Red& below, const Json& tree) {
  for (const Json& from : tree.items()) {
    if (from["key"].str().empty()) continue;
    const Ref<Node_Red> node = below.add(nodeName(from));
    node->SetServerRed(from["red"] == 1);
    addServerTree(*node, from["childs"]);
  }
}
void Port_RedMessageV2::SetInitServerStatus(const Json& tree) {
  if (topRoot) addServerTree(*topRoot, tree);
  else if (tree.size()) tempJson.push_back(tree);
}

// --- shops

static std::string shopLook(TypeShopRefresh type) { return "shopRefresh_" + text(int(type)); }

void Port_RedMessageV2::LoadShopRefresh(int type, const Json& data) {
  // A new list replaces the old one, and an entry that isn't two numbers around a colon is
  // skipped. "21:30" becomes 21 * 3600 + 30 * 60 = 77400.
  std::vector<int>& moments = _dicRefreshTime[TypeShopRefresh(type)] = {};
  for (const Json& time : data.items()) {
    const std::vector<std::string> parts = split(time.text(), ':');
    int hour = 0, minute = 0;
    if (parts.size() == 2 && read(Json(parts[0]), hour) && read(Json(parts[1]), minute)) moments.push_back(hour * 3600 + minute * 60);
  }
}

void Port_RedMessageV2::SetShopRefreshData(TypeShopRefresh type, int value) {
  dicShopTypeStatus[type] = value;
  keepLook(shopLook(type), text(value));
}

// Anything stored but "1" counts as 0, also a missing value, and is kept as such. The name for
// ShopGuild is shopRefresh_3, to which GetFromLocal adds the player. Shops not listed here have no
// entry yet, which GetShopRefreshData reads as 0.
void Port_RedMessageV2::restoreShopFlags() {
  using enum TypeShopRefresh;
  for (const TypeShopRefresh type : {ShopCommon, ShopLadder, ShopGuild})
    SetShopRefreshData(type, RedMessageDataManager::GetFromLocal(shopLook(type)) == "1");
}
