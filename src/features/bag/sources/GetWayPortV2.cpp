/*
 * Builds an index from the key of a thing to the ways of getting it, grouped by kind of source,
 * and answers questions from it. A reply from the server starts Load, which empties the index and
 * refills it from the reply's shops, the stages and the prize tables. The loaders make GetWayToVo
 * objects and hand them to LoadData, which files them under keyOf of each entry. GetData builds
 * its key in the same way, so both sides agree on currencies, counts and the leader's cards. The
 * offers of the point shop are a separate list with a reply of their own.
 */
#include "features/bag/sources/GetWayPortV2.h"

#include <algorithm>

#include "data/OpenFunc.h"
#include "data/heroes/PetPort.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "engine/core/answer.h"
#include "engine/core/enumName.h"
#include "framework/PortLine.h"
#include "net/ports.h"
#include "services/Language.h"
#include "ui/blocks/needs.h"
#include "ui/cells/CommonCellData.h"
#include "ui/popups/neighbours.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/shell.h"

namespace bag {

// GoToTypeToViewName returns some of these names as names of views, so renaming such an enumerator
// also changes which view opens.
DESCRIBE_ENUM("GoToType", GoToType, Shop, Vip, Copy, ActivityCopy, LadderShop, Sign7, Maid, LadderCompetition, TeamBoss, HeroContents,
              GuildEnemyList, Gulf, Monster, MonsterChange, CardPokedex, GuildShop, GuildFight, WorldBoss, Ladder, CopySword, CopyCampaign,
              Famous, RankingShop, RewardOrder, Mission, Tower, GoldDown, CampingDown, ProectedMag, TowerEquip, Hunt, DigGem, GoldSnatch,
              Manor, WuLing, Maze, Hook, Escort, EquipResolve, Place);
DESCRIBE("zelq.ui.port.getway.GetWayPortV2", GetWayPortV2, void, Load, LoadPointShop);
PORT(GetWayPortV2, {111, "getWays", "Load(reply)"}, {113, "way_point_shop", "LoadPointShop"});

// --- ways

GetWayToVo::GetWayToVo(GoToType gotoType, int copyID, Ref<Base_getway> baseData)
    : gotoType(gotoType), copyID(copyID), baseData(std::move(baseData)) {}

bool GetWayToVo::isClosedStage() const { return gotoType == GoToType::Copy && !port<Port_copy>()->GetSection(copyID); }

std::string GetWayToVo::caption() const {
  if (gotoType != GoToType::Copy) return name();
  const bool isStory = copyType == Base_copy::TYPE_MAIN, isElite = copyType == Base_copy::TYPE_ELITE;
  // A type that is neither story nor elite counts as hard. Stage "3-5" of the story reads "3-5 - "
  // and the word for the story, plus a note while it is closed.
  const char* kind = isStory ? "Ways/story" : isElite ? "Ways/eliteStage" : "Ways/hardStage";
  return name() + " - " + say(kind) + (isClosedStage() ? say("Ways/closedYet") : "");
}

// Returns the view to open. A row that names "Exchange", the mall, means it only with a page number. Otherwise it means the tabbed shop.
std::string GetWayToVo::viewName() const {
  const std::string named = baseData ? baseData->viewname : GoToTypeToViewName(gotoType);
  // Without a row this is false, so a Shop way made from its kind alone also leads to
  // "ExchangeTab".
  const bool isPageOfMall = baseData && as<int>(Json(baseData->GetData())) > 0;
  return named == "Exchange" && !isPageOfMall ? "ExchangeTab" : named;
}

bool GetWayToVo::isOpen(bool tell) const {
  const std::string tab = baseData ? baseData->GetData() : "";
  if (!OpenFunc::IsOpen(viewName(), tab.empty() ? Any() : Any(tab), tell)) return false;
  // The guild's enemies need a guild as well as an unlocked page. The unlocking is tested first,
  // so its message wins if both are missing.
  return viewName() != "GuildEnemyList" || loadedPlayer()->gid > 0 || unmet(tell, "Guild/inNone");
}

std::string GetWayToVo::kindName() const { return enumName(gotoType); }

std::string GetWayToVo::GoToTypeToViewName(GoToType kind) {
  using enum GoToType;
  // The kinds whose view bears the same name. Tower gives "Tower", while LadderShop gives
  // "Exchange", which viewName then turns into "ExchangeTab". A kind that fits neither rule, such
  // as Vip, gives an empty name.
  constexpr GoToType namesakes[] = {LadderCompetition, TeamBoss, HeroContents, GuildEnemyList, GuildFight, WorldBoss, Ladder,
                                    RewardOrder,       Mission,  Tower,        WuLing};
  if (std::ranges::count(namesakes, kind)) return enumName(kind);
  return kind == Shop || kind == LadderShop ? "Exchange" : kind == EquipResolve ? "EquipsSolveAll" : "";
}

// The reference points into this vector. Adding another kind can move the elements, so use it
// before the next call.
std::vector<Ref<GetWayToVo>>& Ways::of(GoToType kind) {
  const auto found = std::ranges::find(*this, kind, &WaysOfKind::kind);
  return (found == end() ? emplace_back(WaysOfKind{kind, {}}) : *found).ways;
}

// Unlike of(), this doesn't add a missing kind. The result is a copy of the list, but the ways in
// it are shared.
std::vector<Ref<GetWayToVo>> Ways::all(GoToType kind) const {
  const auto found = std::ranges::find(*this, kind, &WaysOfKind::kind);
  return found == end() ? std::vector<Ref<GetWayToVo>>() : found->ways;
}

// --- rows of base_getway

Ref<Base_getway> GetWayPortV2::GetBaseWay(std::string_view viewName, std::string_view data, int type) {
  // data need only occur somewhere in the row's data: "mission" would find "missionDaily". Empty
  // data fits any row, so the first row of that view and type wins.
  return baseGetWay.first(
      [&](const Base_getway& row) { return row.type == type && row.viewname == viewName && row.data.find(data) != std::string::npos; });
}

bool GetWayPortV2::GetWayIsOpen(int type, std::string_view viewName, std::string_view data) {
  const Ref<Base_getway> row = GetBaseWay(viewName, data, type);
  // Only the value 1 counts here, while shownSource accepts any isShow other than 0.
  return row && row->isShow == 1;
}

// Null means that the row is absent or hidden. Callers then leave out the source, so one row can
// switch off a whole shop or table.
static Ref<Base_getway> shownSource(std::string_view viewName, std::string_view data = {}) {
  const Ref<Base_getway> row = GetWayPortV2::GetBaseWay(viewName, data);
  return row && row->isShow ? row : nullptr;
}

// --- building the index

static std::string codeOf(std::string_view entry) { return std::string(entry.substr(0, entry.find(':'))); }

// Returns "i_25" both for "wood", a currency's name, and for "25", the id of its item.
static std::string keyOfMoney(const std::string& word) {
  const auto isNamed = [&](const Base_item& item) { return item.code == word || (item.isCurrency() && item.codeType == word); };
  // A word that starts with a digit is already an id and skips the search. The cast keeps isdigit
  // defined for bytes above 127. The word must not be empty, which keyOf sees to.
  const Ref<Base_item> item = isdigit(uint8_t(word[0])) ? nullptr : ItemPort::ListBaseItem.first(isNamed);
  // A word that names no item is kept as it is behind "i_".
  return "i_" + (item ? text(item->id) : word);
}

// Returns the key of an entry: "e_110101" for "e_110101_2:1". "pf_0" means the leader's own cards.
static std::string keyOf(std::string_view entry) {
  const std::vector<std::string> parts = splitAll(codeOf(entry), "_");
  const Ref<User_pet> leader = port<PetPort>()->GetRoleMain();
  // "pf" and "pf_0" become the leader's own id, for example "pf_12". Without a leader the key is
  // "pf_0".
  if (parts[0] == "pf" && (parts.size() == 1 || parts[1] == "0")) return "pf_" + text(leader ? leader->pid : 0);
  const std::string& word = parts.size() > 1 && parts[0] == "i" ? parts[1] : parts[0];
  // A prefix other than "i" keeps just its first two parts, which drops the "_2" of "e_110101_2".
  // "i_wood:5", "i_wood" and "wood" all reach keyOfMoney as "wood". An empty word stops here with
  // an empty key, before its first character is read.
  return parts.size() > 1 && parts[0] != "i" ? parts[0] + "_" + parts[1] : word.empty() ? "" : keyOfMoney(word);
}

// The property counts by its presence, whatever its value. Only entries of type "i" can have it,
// so equipment and heroes pass.
static bool hasNoWay(const std::string& entry) {
  const AwardEntry parts = Award2Dict(entry);
  const Ref<Base_item> item = parts.type == "i" ? ItemPort::Find(as<int>(Json(parts.id))) : nullptr;
  return item && item->propertyData().has("isNoWay");
}

void GetWayPortV2::LoadData(std::string_view awards, GoToType kind, const Ref<GetWayToVo>& way) {
  for (const std::string& entry : split(awards)) {
    if (hasNoWay(entry)) continue;
    // The key and the kind come into being even if way is null. GetData then returns an entry
    // whose list is empty, and IsHaveWay says yes.
    std::vector<Ref<GetWayToVo>>& ways = data[keyOf(entry)].of(kind);
    // A stage that names a thing twice is listed once. Other kinds can repeat, since each row
    // makes its own way. way may be null, so the test for that has to stay in front of none_of.
    const auto isSameStage = [&](const Ref<GetWayToVo>& known) { return kind == GoToType::Copy && known->copyID == way->copyID; };
    if (way && std::ranges::none_of(ways, isSameStage)) ways.push_back(way);
  }
}

struct Base_getway_goods : Object {
  int id = 0;  // the id of a row in base_getway
  std::string award;
};
DESCRIBE("base_getway_goods", Base_getway_goods, void, id, award);

// The columns that can hold prizes, in any of the tables read here.
struct PrizeColumns : Object {
  int lv = 0;
  std::string award, awards, awardShow, awards_show, WinReward, bloodaward, robbery_reward, prize;
};
DESCRIBE("PrizeColumns", PrizeColumns, void, lv, award, awards, awardShow, awards_show, WinReward, bloodaward, robbery_reward, prize);

// Whatever the table, its rows arrive as PrizeColumns. That lets a SourceTable pick its column
// with a pointer to member.
static List<PrizeColumns> prizesIn(const char* table, const char* condition) {
  return {selectRows(*Described<PrizeColumns>::type, table, condition, "").all};
}

// A table of prizes. It is read only if the row of its source in base_getway is shown.
struct SourceTable {
  GoToType kind;
  const char *view, *data, *table, *condition;
  std::string PrizeColumns::*prizes, PrizeColumns::*more = nullptr;
};
using P = PrizeColumns;
// Ways keeps the order of adding, so the order here is also the order of the kinds in a panel.
// base_experience serves three kinds, told apart by the condition on type.
static constexpr SourceTable earlySources[] = {
    {GoToType::LadderCompetition, "LadderCompetition", "", "base_ladder_high", "1", &P::WinReward},
    {GoToType::GuildEnemyList, "GuildEnemyList", "", "base_guild_boss", "1", &P::award, &P::bloodaward},
    {GoToType::Sign7, "SignDayPanel", "", "base_sign", "type=1", &P::prize},
    {GoToType::Mission, "Mission", "missionDaily", "base_mission_lively", "1", &P::award},
    {GoToType::GoldDown, "GoldDown", "", "base_experience", "type=1", &P::awardShow},
    {GoToType::CampingDown, "CampingDown", "", "base_experience", "type=2", &P::awardShow},
    {GoToType::ProectedMag, "HorseProtect", "", "base_experience", "type=3", &P::awardShow},
    {GoToType::TowerEquip, "TowerEquip", "", "base_equip_tower", "1", &P::awards_show},
    {GoToType::Hunt, "Hunting", "", "base_experience_hunt", "1", &P::awards}};
// Both tables of the world boss feed one kind. A thing that is in both gets two ways, of which
// GetWayPanelV2 shows the first.
static constexpr SourceTable lateSources[] = {{GoToType::WorldBoss, "WorldBoss", "", "base_worldboss_award", "1", &P::award},
                                              {GoToType::WorldBoss, "WorldBoss", "", "base_worldboss", "1", &P::awardShow},
                                              {GoToType::Escort, "Escort", "", "base_dart", "1", &P::award, &P::robbery_reward},
                                              {GoToType::Hook, "ManorHook", "", "base_homeland_onhook_award", "1", &P::award}};

void GetWayPortV2::loadTable(const SourceTable& source) {
  const Ref<Base_getway> gate = shownSource(source.view, source.data);
  if (!gate) return;
  for (const Ref<PrizeColumns> row : prizesIn(source.table, source.condition)) {
    // One way for the whole row: the things in its prize columns share it.
    const auto way = make<GetWayToVo>(source.kind, -1, gate);
    LoadData((*row).*source.prizes, source.kind, way);
    // The second column separates its entries with "|", and LoadData expects commas: "i_1:2|i_3:4"
    // becomes "i_1:2,i_3:4".
    if (source.more) LoadData(replaced((*row).*source.more, "|", ","), source.kind, way);
  }
}

void GetWayPortV2::loadShops(const Json& reply) {
  // The exchange's port gets its goods from this reply too. The base shop is passed on only while
  // its row is shown, the ranking shop whenever it is present.
  if (GetWayIsOpen(2, "Exchange", "") && reply.has("way_shop")) tellPort("Port_Exchange.LoadBaseShop", {reply["way_shop"]});
  if (reply.has("way_matching_shop")) tellPort("Port_Exchange.LoadRankingShop", {reply["way_matching_shop"]});
  // The key in the reply, the text to find in the row's data, and the kind to file the goods
  // under.
  constexpr std::tuple<const char*, const char*, GoToType> shops[] = {{"way_silver", "", GoToType::Shop},
                                                                      {"way_ladder", "ladder", GoToType::LadderShop},
                                                                      {"way_guild", "guild", GoToType::GuildShop},
                                                                      {"way_matching_shop", "ranking", GoToType::RankingShop}};
  // Goods that the market always sells lead to its tab "common", not to the tab whose goods change.
  const Ref<Base_getway> supplies = shownSource("ExchangeTab", "common");
  // The whole text is compared, count included, so "i_5:1" and "i_5:10" are different goods.
  const auto isSupplied = [&](const Json& goods) {
    return std::ranges::any_of(reply["way_shop"].items(), [&](const Json& row) { return row["award"].text() == goods["award"].text(); });
  };
  // A shop with a hidden row adds nothing. If the row for "common" is hidden, supplied goods keep
  // the ordinary row of the shop.
  for (const auto& [key, tab, kind] : shops)
    if (const Ref<Base_getway> gate = shownSource("Exchange", tab))
      for (const Json& goods : reply[key].items())
        LoadData(goods["award"].text(), kind,
                 make<GetWayToVo>(kind, -1, kind == GoToType::Shop && supplies && isSupplied(goods) ? supplies : gate));
}

std::string GetWayPortV2::filterEquip(std::string_view awards) {
  const Ref<User_pet> leader = port<PetPort>()->GetRoleMain();
  // Without a leader the career is empty, so entries that name a career are dropped and those for
  // everyone stay.
  const std::string career = leader ? text(leader->BasePet()->career) : "";
  std::vector<std::string> suited;
  // For a leader of career 2, "e_110101-2" is kept as "e_110101" and "e_110101-1" is dropped. An
  // entry without a dash suits everyone.
  for (const std::string& entry : split(awards))
    if (const size_t dash = entry.find('-'); dash == std::string::npos || entry.substr(dash + 1) == career)
      suited.push_back(entry.substr(0, dash));
  return join(suited);
}

void GetWayPortV2::LoadCopyData() {
  // The stages share this one row. If it is hidden, no stage enters the index.
  const Ref<Base_getway> gate = shownSource("");
  if (!gate) return;
  for (const Ref<Base_copy> stage : Base_copy::table.where("part<>0")) {
    const auto way = make<GetWayToVo>(GoToType::Copy, stage->id, gate);
    // Part 3, pass 5 gives "3-5". name() prefers this to the name of the shared row.
    way->_name = text(stage->part) + "-" + text(stage->pass);
    way->copyType = stage->type;
    // The filter runs before indexing, so a stage is never listed as a source of equipment for
    // another career. It uses the leader at the time of loading.
    LoadData(filterEquip(stage->awardShow), GoToType::Copy, way);
  }
}

void GetWayPortV2::loadHeroesAndScrap() {
  if (const Ref<Base_getway> gate = shownSource("RewardOrder"))
    for (const Ref<Base_pet> hero : PetPort::ListBaseAll.where("isShow=1"))
      LoadData("wh_" + text(hero->id) + ":1", GoToType::RewardOrder, make<GetWayToVo>(GoToType::RewardOrder, -1, gate));
  // The item's properties hold the kind as a number, so the values of GoToType must not shift.
  // This row isn't tested for being shown. If it is missing, viewName still finds "EquipsSolveAll"
  // through the kind.
  for (const Ref<Base_item> item : ItemPort::ListBaseItem.all())
    if (item->propertyData()["getway"]["type"] == int(GoToType::EquipResolve))
      LoadData("i_" + text(item->id), GoToType::EquipResolve, make<GetWayToVo>(GoToType::EquipResolve, -1, GetBaseWay("EquipsSolveAll")));
}

// Adds the sources that the packer has found in the tables and in the server's rules.
void GetWayPortV2::loadPlaces() {
  static const Table<Base_getway_goods> places{"base_getway_goods"};
  for (const Ref<Base_getway_goods> place : places.all()) {
    const Ref<Base_getway> gate = baseGetWay.find(place->id);
    const auto way = make<GetWayToVo>(GoToType::Place, -1, gate);
    // gate is tested first because the later conditions read it. The last one drops rows that name
    // the mall but, for want of a page number, lead to the tabbed shop.
    if (!gate || !gate->isShow || (gate->viewname == "Exchange" && way->viewName() != "Exchange"))
      continue;  // the server sends the goods of shops
    // Two ways lead to the same place if they come from the same row, whatever their kinds.
    const auto leadsThere = [&](const WaysOfKind& known) {
      return std::ranges::any_of(known.ways, [&](const Ref<GetWayToVo>& each) { return each->baseData && each->baseData->id == gate->id; });
    };
    // Each code is decided separately: a place can be new for one thing and known for another.
    // Ways of kind Place count as known too, so a repeated pair of place and code is added once.
    for (const std::string& code : split(place->award))
      if (const Ways* known = GetData(code); !known || std::ranges::none_of(*known, leadsThere)) LoadData(code, GoToType::Place, way);
  }
}

void GetWayPortV2::Load(const Json& reply) {
  // This destroys the Ways that GetData has pointed to, so no caller may keep such a pointer past
  // the next reply.
  data.clear();
  loadShops(reply);
  LoadCopyData();
  for (const SourceTable& source : earlySources) loadTable(source);
  loadHeroesAndScrap();
  for (const SourceTable& source : lateSources) loadTable(source);
  loadPlaces();
}

void GetWayPortV2::LoadVipData() {
  for (const Ref<PrizeColumns> row : prizesIn("base_vip_power", "lv>0")) {
    const auto way = make<GetWayToVo>(GoToType::Vip);
    // Each level makes its own way and vipLvs stays empty, so the jump falls back on this level.
    way->vipLv = row->lv;
    LoadData(row->award, GoToType::Vip, way);
  }
}

void GetWayPortV2::LoadGuildFightData() {
  // These ways have no row. Their view name comes from the kind alone, and no hidden row can
  // switch them off.
  for (const Ref<PrizeColumns> row : prizesIn("base_guild_fight_award", "1"))
    LoadData(row->award, GoToType::GuildFight, make<GetWayToVo>(GoToType::GuildFight));
}

// What this adds lasts until the next Load, which empties the index.
void GetWayPortV2::WuLing() { loadTable({GoToType::WuLing, "WuLing", "", "base_flourish_shop", "1", &P::award}); }

void GetWayPortV2::LoadSignData(const Json& list) {
  // No way is passed, so this only marks the prizes as obtainable: their list for Sign7 gains no
  // entry.
  for (const Json& day : list.items())
    for (const char* key : {"prize", "property"}) LoadData(day[key].text(), GoToType::Sign7);
}

// --- queries

const Ways* GetWayPortV2::GetData(std::string_view code) const {
  // "i_1001:5", "i_1001" and "1001" find the same entry.
  const auto found = data.find(keyOf(code));
  return found == data.end() ? nullptr : &found->second;
}

bool GetWayPortV2::hasReachedStage(std::string_view key, int stars) const {
  const Ways* ways = GetData(key);
  // One suitable stage is enough. With stars at 0 the player's record of the stage suffices, with
  // 3 it must have full stars. An elite stage counts only while elite stages are unlocked.
  return ways && std::ranges::any_of(ways->all(GoToType::Copy), [&](const Ref<GetWayToVo>& way) {
           const Ref<User_copy> stage = port<Port_copy>()->GetSection(way->copyID);
           return stage && stage->starNum >= stars &&
                  (way->copyType != Base_copy::TYPE_ELITE || OpenFunc::IsOpen(BtnFuncCellType::j精英副本));
         });
}

// Returns whether to show the button that lists sources. False on screens that are or list sources themselves.
bool GetWayPortV2::ShowGetWayBtn(std::string_view award) const {
  if (UIViewManager::HasPanelActiv("RaidsV2") || UIViewManager::HasPanelActiv("GetWayPanel")) return false;
  if (award.starts_with("f_") && UIViewManager::HasPanelActiv("")) return false;
  return mainThere() && IsHaveWay(award);
}

void GetWayPortV2::LoadPointShop(const Json& list) {
  pointShopArray.all.clear();  // the server always sends the whole list
  for (const Json& offer : list.items()) pointShopArray.all.push_back(makeFrom<Base_point_shop>(offer));
}

Ref<Base_point_shop> GetWayPortV2::GetPointShop(std::string_view award) const {
  // The text must match exactly, count included, unlike the lookup in GetData.
  for (const Ref<Base_point_shop> offer : pointShopArray)
    if (offer->award == award) return offer;
  return nullptr;
}

List<Base_point_shop> GetWayPortV2::GetPointShopShow() const {
  List<Base_point_shop> shown;
  // A player of level 30 sees offers from level 30 but not from 31. The new list shares the offers
  // with pointShopArray.
  for (const Ref<Base_point_shop> offer : pointShopArray)
    if (offer->isShow == 1 && offer->buylv <= loadedPlayer()->lv) shown.all.push_back(offer);
  return shown;
}

// The first answer also depends on the screens that are open, the second on the index alone. While
// there is no port, both say no.
static const Answer tellsWays[]{
    {offersWayTo, [](const std::string& code) { return getWay() && getWay()->ShowGetWayBtn(code); }},
    {knowsWayTo, [](const std::string& code) { return getWay() && getWay()->IsHaveWay(code); }},
};

}  // namespace bag
