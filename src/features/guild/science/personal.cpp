// Raising the player's own sciences and their core.
#include "features/guild/science/Port_SciencePerson.h"
#include "features/guild/science/pages.h"

namespace guild {

DESCRIBE("zelq.ui.guild.GuildSciencePersonalController", GuildSciencePersonalController, void, tbView);
DESCRIBE("zelq.ui.guild.GuildAdditionProperty", GuildAdditionProperty, void, img_property, txt_property_name, OnClickBtn);
DESCRIBE("zelq.ui.guild.GuildAdditionController", GuildAdditionController, void, guildAdditionProperties, middle, imgChosen,
         txt_property_name, txt_property_info, txt_next_property_info, txt_nextLv, txt_maxLv, txt_consume, cost, btnLvUp, OnClickLvUp);

namespace {

using Science = Base_guild_science_person;
using ScienceLevel = Base_guild_science_person_lv;

// Without a member record the core counts as level 0, so canRise then refuses a science whose next
// level needs a core of 1 or more.
int coreLevel() { return guilds()->GetMyMember() ? guilds()->GetMyMember()->splvMain : 0; }
int levelOf(const Science& science) { return port<Port_SciencePerson>()->levelOf(science.sort); }
// Null when there is no record above the science's level, which the callers take as the highest
// level reached. The lookup goes by level alone, so the sciences share one ladder of costs and
// core levels.
Ref<ScienceLevel> nextOf(const Science& science) { return Port_SciencePerson::BaseScienceLv_ByLv(levelOf(science) + 1); }
// Looks at the level and the core but not at the price, which the buttons check through their cost
// line.
bool canRise(const Science& science) { return nextOf(science) && nextOf(science)->splvMain <= coreLevel(); }

// Returns what a science adds at a level, flat and as a rate: "+40 +1.5%".
std::string gainsAt(const Science& science, int lv) {
  const Ref<ScienceLevel> level = Port_SciencePerson::BaseScienceLv_ByLv(lv);
  if (!level) return "+0";
  std::vector<std::string> gains;
  // Flat gains come first, then rates. A flat 40 becomes "+40", and a rate of 0.015 is multiplied
  // by 100 and becomes "+1.5%".
  for (const int asRates : {0, 1}) {
    const Json stats = columnDocument(level->propertyData(asRates, science.sort));
    for (const auto& [stat, value] : stats.members())
      gains.push_back("+" + (asRates ? decimals(as<double>(value) * 100, 1) + "%" : value.text()));
  }
  return join(gains, " ");
}
// #pm# is dropped because gainsAt already puts a plus before each gain. An info of "Attack
// #pm##pa#" with a flat gain of 40 reads "Attack +40".
std::string effectOf(const Science& science, int lv) { return replaced(replaced(science.info, "#pm#", ""), "#pa#", gainsAt(science, lv)); }

class GuildSciencePersonalCell : public UIDataController<Science> {
 public:
  Ref<Cell> img_icon;
  Ref<Text> txt_name, txt_lv, txt_prop, txt_info, txtFull;
  Ref<CostLine> cost;
  Ref<Button> button_confirm;
  Callback<> raised;

  void UpdateUI() override {
    const Science& science = *Data();
    const Ref<ScienceLevel> next = nextOf(science);
    img_icon->picture = "icon/science/" + science.urlPic;
    img_icon->quality = theme::Quality::none;
    setText(txt_name, science.name);
    setText(txt_lv, say("Number/level", levelOf(science)));
    // next is read here only if canRise holds, which implies that it isn't null.
    setText(txt_prop,
            effectOf(science, levelOf(science)) + (canRise(science) ? "    " + say("Popups/next", gainsAt(science, next->id)) : ""));
    // Exactly one of three things shows: the core level that is lacking, txtFull at the highest
    // level, or the button when the science can rise.
    setText(txt_info, next && !canRise(science) ? say("Guild/needsCore", next->splvMain) : "");
    show(txtFull, !next);
    cost->set(next ? next->cost : "");
    show(button_confirm, canRise(science));
  }
  void onCreate() override { needs(button_confirm, cost.get(), &CostLine::canPay); }
  void OnClickBtn() {
    api(this, "Guild.updatePlv", {{"index", Data()->sort}}, [this] {
      playKeySound("GuildBless");
      burst(img_icon);
      // The call runs SetUserData, which can assign this cell's raised anew while the callback is
      // still running. The copy keeps the running one alive.
      Callback<>{raised}();
    });
  }
};
DESCRIBE("zelq.ui.guild.GuildSciencePersonalCell", GuildSciencePersonalCell, void, img_icon, txt_name, txt_lv, txt_prop, txt_info, txtFull,
         cost, button_confirm, OnClickBtn);

// Returns the highest level that a science can have at this level of the core.
int GetMaxVO_LV(int lv) {
  int highest = 0;
  // Takes the maximum, so the order of the records doesn't matter. With no record for this core
  // level the result stays 0.
  for (const Ref<ScienceLevel> level : Port_SciencePerson::BaseScienceLv_ByMiddleLv(lv)) highest = std::max(highest, level->id);
  return highest;
}

}  // namespace

void GuildSciencePersonalController::SetUserData() {
  showList<GuildSciencePersonalCell>(tbView, Science::table.all(),
                                     [this](GuildSciencePersonalCell& cell, const Ref<Science>& science, int) {
                                       cell.Data(science);
                                       cell.raised = {this, &GuildSciencePersonalController::SetUserData};
                                     });
}

// --- the sciences around their core

void GuildAdditionController::onEnable() {
  // The obstacle comes before the price, because showNext empties the cost line when the core is
  // too low. Both are read at the time of the check, so showNext needn't set the condition again.
  needs(btnLvUp, this, [this](bool tell) { return obstacle.empty() ? cost->canPay(tell) : unmet(tell, obstacle); });
  api(this, "Guild.onScienceP", {}, &GuildAdditionController::SetData);
  SetData();
}

// Returns the first science that can be raised, or a later one if its level is lower. If none can be raised, returns the core.
int GuildAdditionController::firstChoice() {
  const List<Science> all = Science::table.all();
  int first = core;
  for (size_t i = 0; i < all.size(); ++i) {
    if (!canRise(*all[i])) continue;
    // With raisable sciences at levels 5, 5, 3 the result is index 2. With 5, 4, 3 it is index 1,
    // as the search ends at the first lower level, not at the lowest.
    if (first == core) first = int(i);
    else if (levelOf(*all[i]) < levelOf(*all[size_t(first)])) return int(i);
  }
  return first;
}

void GuildAdditionController::SetData() {
  // Must come first: the cells compare their place with chosen, and the last step dereferences it.
  // A choice once made survives later calls, such as the one after a raise.
  if (!chosen) chosen = firstChoice();
  showCell(*middle, core);
  for (size_t i = 0; i < guildAdditionProperties.size(); ++i) {
    show(guildAdditionProperties[i], i < Science::table.all().size());
    if (i < Science::table.all().size()) showCell(*guildAdditionProperties[i], int(i));
  }
  *chosen == core ? SetMainPanelInfo() : SetCellPanelInfo(*Science::table.all()[size_t(*chosen)]);
}

void GuildAdditionController::showCell(GuildAdditionProperty& cell, int place) {
  const Ref<Science> science = place == core ? nullptr : Science::table.all()[size_t(place)];
  Cell& icon = *cell.img_property;
  icon.picture = "icon/science/" + (science ? science->urlPic : "core");
  icon.quality = science ? theme::Quality::blue : theme::Quality::orange;
  icon.state = chosen == place ? Cell::chosen : Cell::normal;
  const std::string name =
      (science ? science->name : say("Guild/core")) + "  " + say("Number/level", science ? levelOf(*science) : coreLevel());
  setText(cell.txt_property_name, name);
  // Each cell keeps its own place, and a click redraws everything, so the mark also leaves the
  // cell that was chosen before.
  cell.CallBtnShow = {this, [this, place] { chosen = place, SetData(); }};
  if (chosen != place) return;
  imgChosen->picture = icon.picture;
  imgChosen->quality = icon.quality;
  setText(txt_property_name, name);
}

void GuildAdditionController::SetMainPanelInfo() {
  const Ref<Base_guild_science_person_main_lv> next = Base_guild_science_person_main_lv::table.find(coreLevel() + 1);
  // The number of records stands for the highest level, which holds as long as the levels run from
  // 1 without a gap.
  setText(txt_maxLv, say("Guild/highestLearnt", Base_guild_science_person_main_lv::table.all().size()));
  setText(txt_property_info, say("Guild/studiesUpTo", GetMaxVO_LV(coreLevel())));
  setText(txt_next_property_info, next ? say("Guild/studiesUpTo", GetMaxVO_LV(next->id)) : "");
  // The core depends on no other level, so 0 is passed and showNext never finds it held back.
  showNext(next ? next->id : 0, next ? next->cost : "", 0);
}

void GuildAdditionController::SetCellPanelInfo(const Science& science) {
  const Ref<ScienceLevel> next = nextOf(science);
  setText(txt_maxLv, say("Guild/highestLearnt", ScienceLevel::table.all().size()));
  setText(txt_property_info, effectOf(science, levelOf(science)));
  setText(txt_next_property_info, next ? effectOf(science, next->id) : "");
  showNext(next ? next->id : 0, next ? next->cost : "", next ? next->splvMain : 0);
}

// lv 0: there is no next level.
void GuildAdditionController::showNext(int lv, const std::string& price, int coreNeeded) {
  const bool held = coreNeeded > coreLevel();
  setText(txt_nextLv, lv ? say("Popups/next", say("Number/level", lv)) : say("Popups/atHighestLevel"));
  setText(txt_consume, held ? say("Guild/needsCore", coreNeeded) : "");
  cost->set(held ? "" : price);
  // The highest level goes before a lacking core, and an empty text lets the button's condition go
  // on to the price.
  obstacle = !lv ? say("Popups/noHigherLevel") : held ? say("Guild/needsCore", coreNeeded) : "";
}

void GuildAdditionController::OnClickLvUp() {
  const auto raised = [this] {
    SetData();
    burst(imgChosen);
    tip()->ViewSys(say("Guild/oneHigher"));
  };
  // The core has a request of its own without arguments; a science is named by its sort. chosen is
  // set by then, since onEnable runs SetData.
  if (*chosen == core) api(this, "Guild.updateSplvMain", {}, raised);
  else api(this, "Guild.updateSplv", {{"spid", Science::table.all()[size_t(*chosen)]->sort}}, raised);
}

}  // namespace guild
