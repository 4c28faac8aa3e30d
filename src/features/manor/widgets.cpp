/*
 * Supplies what several manor screens share: texts and pictures, the rules for raids, cells for
 * costs, properties and line-ups, and the panel that raises a building. For raids, wayAgainst
 * settles the kind of fight, so that the count shown, the permission and the start agree. For
 * upgrades, UpgradeWays::show draws both ways of paying, canRise guards the buttons, and
 * OnClick_UpGrade sends the order; the changed callback receives the reply.
 */
#include "features/manor/widgets.h"

#include "data/OpenFunc.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/Port_Formation.h"
#include "data/player/faces.h"
#include "features/ads/Port_AD.h"
#include "ui/blocks/needs.h"
#include "ui/effects/MoveGold.h"
#include "ui/popups/buying.h"
#include "ui/top/MainTop.h"
#include "ui/top/MainTopBtn.h"

namespace manor {

DESCRIBE("zelq.ui.manor.ManorBuilding_ResCell", ManorBuilding_ResCell, void, img, progress);
DESCRIBE("zelq.ui.manor.ManorBuilding_ProCell", ManorBuilding_ProCell, void, iconMoney, txtName, txtCurr, objNext, txtNext);
DESCRIBE("BuildingScene", BuildingScene, void, imgBuild);
DESCRIBE("ManorLineup", ManorLineup, void, cells);
DESCRIBE("UpgradeWays", UpgradeWays, void, txtNeeds, txtTakes, goDown, btnUpgrade1, txtCost0, btnUpgrade2, txtCost1, txtFullLv, objTimeCD,
         OnClick_UpGrade);

std::string priceOf(const std::string& costs) {
  std::string all;
  for (const std::string& entry : split(costs)) all += (all.empty() ? "" : "  ") + Func::MoneyItemToIcon(entry, 30, " ", true);
  return all;
}

// The count can fall below zero, but the player sees 0 then.
std::string raidsLeft() { return say("Manor/raidsLeft", std::max(home()->GetCanFightNum(), 0)); }

// Each award flies from the given component to the top bar. Without a top bar the target is null.
void flyGained(const Json& reply, const Ref<Component>& from) {
  std::vector<ItemsVo> pieces;
  for (const std::string& award : split(as<std::string>(reply["addWards"])))
    pieces.push_back({&from->object(), MainTop::instances ? MainTop::instances->GetTransByT(0) : nullptr, award});
  flyMoney(std::move(pieces));
}

void showBuilding(const Ref<Image>& image, const Ref<Base_homeland_lv>& level) {
  // Without a level the image keeps its former picture.
  if (level) setPicture(image, "icon/manor/" + level->urlPic);
}

void showPlayer(const Ref<Cell>& head, int avatar, int lv) {
  head->picture = headOf(avatar);
  head->level = lv ? text(lv) : "";
}

// Goes from the avatar to its row and from there to the hero with that pid. A missing row gives
// null, so callers must test the result.
Ref<Base_pet> figureOf(int avatar) {
  const Ref<Base_avatar> row = UserPort::ListBaseAvatar.find(avatar);
  return row ? PetPort::ListBaseAll.find(row->pid) : nullptr;
}

std::string buildingName(int hid) { return ManorBuildingUpLvVO{hid, 0}.name(); }
std::string nameAndLevel(const Base_homeland_lv& level) { return say("Manor/nameAndLevel", buildingName(level.hid), level.lv); }

void seeAd(const char* model, const Json& parameters, Reply granted, bool useTicket) {
  // The parameters are captured by copy, because the callback may run after this function has
  // returned.
  const auto add = [parameters](Json& ask) {
    for (const auto& [key, value] : parameters.members()) ask.set(key, value);
  };
  port<ads::Port_AD>()->SeeAD(model, useTicket, std::move(granted), {home().get(), add});
}

// Returns the kind of raid: a rescue if asked for, a fight for freedom against the player's captor, otherwise an attack.
static int wayAgainst(int ouid, int intoType) {
  // The order counts: a rescue stays a rescue even against the captor. If player 42 holds the
  // player's hall, attack against 42 becomes fightBack, while attack against 7 stays attack.
  return intoType == help ? help : ouid == home()->userHomelandHall->be_lock ? fightBack : attack;
}

void GoFight(int ouid, int intoType, int otherHost) {
  // The kind is worked out again here, so a caller may pass attack without knowing that the target
  // is the captor.
  home()->FightCaptureStart(ouid, port<Port_Formation>()->GetFormationByType(-1)->pet_pos, wayAgainst(ouid, intoType), otherHost);
}

std::string attemptsLeft(int ouid, int intoType) {
  const int way = wayAgainst(ouid, intoType);
  // A fight for freedom shows no count, because mayFight sets no limit for it.
  return way == fightBack ? "" : way == help ? say("Manor/rescuesLeft", std::max(home()->GetCanHelpNum(), 0)) : raidsLeft();
}

bool mayFight(int ouid, int intoType, bool tell) {
  const int way = wayAgainst(ouid, intoType);
  // Rescues and attacks draw on separate counts. The crew is checked last, so a player without
  // attempts hears about those first.
  const bool isLeft = way == fightBack || (way == help ? home()->GetCanHelpNum() : home()->GetCanFightNum()) > 0;
  return (isLeft || unmet(tell, "Popups/noneLeftToday")) && hasCrew(tell);
}

void behindClouds(const Callback<>& change) {
  // If throughClouds declines, the change is made at once, so the callers' request is sent either
  // way.
  if (!throughClouds(change)) change();
}

// --- costs and properties

// Redraws the cell whenever the player's money or goods change.
void ManorBuilding_ResCell::onEnable() {
  if (port<UserPort>()) port<UserPort>()->onValueChanged.addOnce(this, &ManorBuilding_ResCell::UpdateUI);
}

void ManorBuilding_ResCell::UpdateUI() {
  if (Data().empty()) return;
  const int64_t need = countOfEntry(Data()), have = ItemPort::GetUserHasNum(Any(kindOfEntry(Data())));
  setPicture(img, CommonCellData(Any(Data())).picture());
  // A need of 0 gives a full bar without text, which also avoids the division. Having 30 of 120
  // fills a quarter, and having 200 of 120 is capped at 1.
  setPart(progress, need ? std::min(float(have) / float(need), 1.f) : 1, need ? shortOf(double(have)) + "/" + shortOf(double(need)) : "");
}

std::vector<ManorBuilding_ProCellVO> propertyLines(const Json& now, const Json& next) {
  std::vector<ManorBuilding_ProCellVO> lines;
  // The lines follow the present level: a property that only the next level has gets no line, and
  // one that the next level lacks gets an empty next value.
  for (const auto& [key, value] : now.members()) {
    // The unit depends on the present level's goldRateTime, or 1 without it, and is used for the
    // next value too.
    const std::string name = Port_Manor::GetPropertyName(key), unit = Port_Manor::GetValueUnit(key, as<int>(now["goldRateTime"], 1));
    if (Port_Manor::IsShowKey(key) && !name.empty())
      lines.push_back({key, name, shortNumber(as<double>(value)) + unit, next.has(key) ? shortNumber(as<double>(next[key])) + unit : ""});
  }
  return lines;
}

void ManorBuilding_ProCell::UpdateUI() {
  static constexpr const char* moneyTypes[] = {"two-coins",      "locked-chest", "sands-of-time", "hearts",     "checklist",
                                               "crossed-swords", "magic-swirl",  "wheat",         "gear-hammer"};
  // The result is an index into moneyTypes, so the order of that table must match it. A negative
  // one hides the icon.
  const int icon = Port_Manor::GetPropertyIconKey(Data().key);
  show(iconMoney, icon >= 0);
  if (icon >= 0) setPicture(iconMoney, std::string("symbols/") + moneyTypes[icon]);
  setText(txtName, Data().name);
  setText(txtCurr, Data().curr);
  setText(txtNext, Data().next);
  // The arrow to the next value appears only if that value exists and differs from the present
  // one.
  show(objNext, !costsNothing(Data().next) && Data().next != Data().curr);
}

// --- line-ups

std::vector<Ref<User_pet>> lineupOf(const std::string& formation) {
  std::vector<Ref<User_pet>> heroes;
  // A pid that finds no hero may leave a null here. It keeps its place, so the heroes after it
  // don't move up, and ManorLineup shows the place empty.
  for (const int pid : listOf<int>(formation)) heroes.push_back(port<PetPort>()->GetUserPetPID(pid));
  return heroes;
}

void ManorLineup::show(const std::vector<Ref<User_pet>>& heroes, int barracksLv, size_t places) {
  // The global show is called with :: because the member functions of that name hide it in here.
  for (size_t i = 0; i < cells.size(); ++i) {
    // With a barracksLv of 0 each place is open. Otherwise the level decides, and a hero in a
    // closed place isn't drawn.
    const Position place = barracksLv ? Port_Manor::GetInfoFromPosOther(int(i), barracksLv) : Position{true};
    ::show(cells[i], i < places);
    if (place.isOpen && i < heroes.size() && heroes[i]) cells[i]->Data(make<CommonCellData>(Any(heroes[i])));
    else cells[i]->setNormal();
    if (!place.isOpen) cells[i]->object().get<Cell>()->state = Cell::locked;
    // The place is captured by value, since the tap comes long after the loop has ended.
    cells[i]->onPointerClick = {this, [this, place] {
                                  if (place.isOpen) OnClickCell();
                                  else tip()->ViewSys(say("Manor/needs", buildingName(ManorBuildingID::Barracks), place.needlv));
                                }};
  }
}

void ManorLineup::show(const List<User_pet>& heroes) {
  std::vector<Ref<User_pet>> all;
  for (const Ref<User_pet> hero : heroes) all.push_back(hero);
  show(all);
}

// --- the next level

ads::UpgradeJob jobOf(int hid, Reply changed) {
  return {.id = hid, .endsAt = home()->workEnd(hid), .name = text(hid), .changed = std::move(changed)};
}

// Searches cost before cost2 and takes the first forgeSk entry; 0 means that no skill is needed.
int forgeSkillOf(const Base_homeland_lv& level) {
  for (const std::string& entry : split(level.cost + "," + level.cost2))
    if (kindOfEntry(entry) == "forgeSk") return countOfEntry(entry);
  return 0;
}

static std::string payable(const std::string& cost) {
  std::vector<std::string> entries = split(cost);
  // The skill is a threshold that canRise compares and not a price, so it must not reach the price
  // text or canPay. Entries with a count below 1 are dropped as well.
  std::erase_if(entries, [](const std::string& entry) { return kindOfEntry(entry) == "forgeSk" || countOfEntry(entry) < 1; });
  return join(entries);
}

static std::string priceOrFree(const std::string& cost, const char* currency) {
  // "ad" stands for the whole cost, so it is tested before the text is split into entries. The
  // currency serves only as the icon beside the word for free.
  if (cost == "ad") return say("Manor/byAd");
  return payable(cost).empty() ? Func::MoneyItem2Icon(currency, 30) + " " + say("Popups/free") : priceOf(payable(cost));
}

static std::string workTime(const Ref<Base_homeland_lv>& level) {
  const int seconds = propertyOf(level, "upTime");
  // Work of less than an hour uses the "about" format; from 3600 seconds on the format with days
  // applies.
  return seconds < 3600 ? Func::dateFormat("about", seconds) : Func::dateFormatDay(seconds);
}

void UpgradeWays::show(int building) {
  // The id must be stored first, because canRise and OnClick_UpGrade look the level up by it again
  // and not from the row used here.
  hid = building;
  const Ref<Base_homeland_lv> level = home()->levelRow(hid);
  // One missing cost is enough to count as the top level. follow also tells whether work is under
  // way, which hides the buttons, the duration and the unmet needs.
  const bool isTop = costsNothing(level->cost) || costsNothing(level->cost2), isBusy = objTimeCD->follow(jobOf(hid, changed));
  ::show(goDown, !isTop && !isBusy);
  setText(txtFullLv, isTop ? say("Popups/topLevel") : "");
  setText(txtTakes, isTop || isBusy ? "" : say("GoldSnatch/takes", workTime(level)));
  setText(txtNeeds, isTop || isBusy || home()->IsCanLvUpBuilding(*level, false) ? "" : Port_Manor::GetNextLvUpInfo(*level));
  if (isTop) return;
  // Type 1 pays cost and type 2 pays cost2. The check is asked with the type captured, so both
  // buttons share canRise.
  for (const int type : {1, 2}) needs(type == 1 ? btnUpgrade1 : btnUpgrade2, this, [this, type](bool tell) { return canRise(type, tell); });
  sayPrice(txtCost0, payable(level->cost), priceOrFree(level->cost, "gold"));
  sayPrice(txtCost1, payable(level->cost2), priceOrFree(level->cost2, "spar"));
  sparkle(btnUpgrade1);
}

// Tests the building's conditions, then the skill, then the price, and stops at the first that
// fails, so the player gets one reason at a time. A required skill of 120 with 100 at hand ends at
// the second test.
bool UpgradeWays::canRise(int type, bool tell) const {
  const Ref<Base_homeland_lv> level = home()->levelRow(hid);
  if (!home()->IsCanLvUpBuilding(*level, tell)) return false;
  if (loadedPlayer()->forgeSk < forgeSkillOf(*level)) return unmet(tell, "Manor/lackSkill");
  const std::string& cost = type == 1 ? level->cost : level->cost2;
  return cost == "ad" ? port<ads::Port_AD>()->mayWatch(ads::ModelADType::HOMEUP, tell) : canPay(payable(cost), tell);
}

void UpgradeWays::OnClick_UpGrade(int type) {
  const Ref<Base_homeland_lv> level = home()->levelRow(hid);
  if (port<FuncPort>()->NoTimeToNext("lvup", .5f)) return;
  // An ad is accepted only for the second way, and its parameters carry the same id and type that
  // a direct order would.
  if (type == 2 && level->cost2 == "ad") return seeAd(ads::ModelADType::HOMEUP, {{"hid", hid}, {"update_type", 2}}, changed);
  const std::string price = payable(type == 1 ? level->cost : level->cost2);
  // The first way and a free second way are ordered without a question; only a second way with a
  // price asks for consent.
  if (type == 1 || price.empty()) return ToApiBuy(type);
  // Rubies replace gold and goods, but don't shorten the work.
  askToRaise(buildingName(hid), price, say("Manor/eitherWay", workTime(level)), {this, [this] { ToApiBuy(2); }});
}

// The order goes to home(), and the reply comes back through changed, the same callback that the
// ad and the running job use.
void UpgradeWays::ToApiBuy(int type) { home()->ToApiWareHouseLvUp(hid, type, changed); }

}  // namespace manor
