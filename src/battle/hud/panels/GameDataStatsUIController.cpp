/*
 * Shows how much damage and healing the units of one side have done, and lets the player switch
 * sides. onCreate builds the window once and leaves it closed; Open stores the statistics and the
 * side, then fills the rows. LoadData rebuilds the rows from currentBattleStatsInfo and
 * currentGroup, so both must be set before it runs. The figures are those of the moment of opening
 * or switching and don't follow the battle.
 */
#include "battle/hud/panels/GameDataStatsUIController.h"

#include "battle/hud/widgets.h"
#include "battle/manager/InGameDataStatsManager.h"
#include "framework/Extensions.h"
#include "services/Language.h"
#include "ui/func/GameConstData.h"
#include "ui/views/HearsBack.h"

DESCRIBE("M.UI.Battle.GameDataStats.GameDataStatsUIController", GameDataStatsUIController, Box, buttonMyStats, buttonEnemyStats,
         textGroupStatsTip, OnClickSwitchButton, Close);

void GameDataStatsUIController::onCreate() {
  const Modal modal = putModal(*this, "root", "", 980);
  root = modal.dim;
  textGroupStatsTip = modal.title;
  const Ref<Scroll> scroll = put<Scroll>(*modal.body, "list");
  scroll->wish.h = 430;
  rows = putColumn(*scroll, "rows", 8);
  const Ref<Flow> buttons = putRow(*modal.body, "buttons", 24);
  buttons->along = .5f;
  buttonMyStats = putButton(*buttons, "buttonMyStats", say("Hud/ourSide"), "plain");
  buttonMyStats->onClick.add(this, [this] { OnClickSwitchButton(0); });
  buttonEnemyStats = putButton(*buttons, "buttonEnemyStats", say("Hud/theirSide"), "plain");
  buttonEnemyStats->onClick.add(this, [this] { OnClickSwitchButton(1); });
  putButton(*buttons, "close", say("Popups/close"), "plain")->onClick.add(this, &GameDataStatsUIController::Close);
  onBackKey(root->object(), {this, &GameDataStatsUIController::Close});
  ShowGroupUI(-1);
  Close();
}

void GameDataStatsUIController::Open(const Ref<InGameDataStatsManager>& stats, int group, bool showOther) {
  currentBattleStatsInfo = stats;
  currentGroup = group;
  // Makes the panel the last child of its parent, after siblings that were added since it was
  // built.
  object().setIndex(int(object().parent()->children().size()) - 1);
  show(root, true);
  ShowGroupUI(showOther ? group : -1);
  LoadData();
}

void GameDataStatsUIController::OnClickSwitchButton(int group) {
  currentGroup = group;
  ShowGroupUI(group);
  LoadData();
}

// Offers the button of the side that isn't shown: group 0 shows buttonEnemyStats, group 1
// buttonMyStats, and -1 neither.
void GameDataStatsUIController::ShowGroupUI(int group) {
  show(buttonEnemyStats, group == 0);
  show(buttonMyStats, group == 1);
  setText(textGroupStatsTip, group == 1 ? say("Hud/theirSide") : say("Hud/ourSide"));
}

static void putDamageBar(const Flow& in, std::string name, std::string caption, float damage, float most, std::string kind) {
  const Ref<Flow> line = putRow(in, std::move(name), 12);
  putText(*line, "caption", theme::text(22, 24, theme::ash), 1, 1, std::move(caption))->wish.w = 72;
  const Ref<Slider> bar = put<Slider>(*line, "bar");
  bar->kind = std::move(kind);
  bar->wish.grow = 1;
  // A most of 0 means that nobody has done damage yet, and the check avoids dividing by it.
  // Without damage the bar also has no number.
  setPart(bar, most > 0 ? damage / most : 0, damage > 0 ? text(toInt(damage)) : "");
}

static void putStatsRow(const Flow& in, const BattleStatsInfo::Data& unit, float total, float most) {
  const Ref<Flow> row = putRow(in, "row", 16);
  row->ground = "row";
  row->wish.h = 80;
  row->pad(8, 0, 20, 0);
  const Ref<Cell> head = put<Cell>(*row, "imageIcon");
  head->side = 68;
  head->level = text(unit.lv);
  // Quality counts from 1 and the theme's colours from 0. The clamp keeps values outside 1 to 6 at
  // the nearest colour.
  head->quality = theme::Quality(std::clamp(unit.quality - 1, 0, 5));
  // A unit whose head picture doesn't exist gets a symbol in its place.
  head->picture = pictureAbout("icon/head/" + unit.icon) ? "icon/head/" + unit.icon : "symbols/siege-tower";
  // A unit with a part shows the picture of that part, others that of their career. Careers are
  // shifted to count from 0, and career 0 stays at 0.
  const std::string kind =
      unit.part ? GameConstData::picture("cardPart_type", unit.part) : GameConstData::picture("cardCareer", std::max(unit.career - 1, 0));
  if (pictureAbout(kind)) hang(put<Image>(*head, "imageCareer"), hangAt(1, 1, 2, 0), 24, 24)->picture = kind;

  const Ref<Flow> words = putColumn(*row, "words");
  words->wish.w = 330;
  setName(putText(*words, "name", theme::strong(24, 30)), unit.name);
  // The share of the side's total in percent: 250 of 1000 gives 25. A total of 0 would divide by
  // zero, so it gives a plain 0.
  const std::string share = total > 0 ? decimals(unit.totalDamage() / total * 100, 2, 2) : "0";
  const Ref<Flow> sums = putRow(*words, "sums", 12);
  putText(*sums, "damagePer", theme::number(20, 26, theme::brassLight), 1, 0,
          say("Hud/damageShare", shortNumber(toInt(unit.totalDamage())), share));
  // The line appears only for a unit with a reply other than 0, and its sign is dropped for
  // display.
  if (unit.reply() != 0)
    putText(*sums, "textReply", theme::number(20, 26, theme::good), 1, 0, say("Hud/healed", shortNumber(toInt(std::abs(unit.reply())))));

  const Ref<Flow> bars = putColumn(*row, "bars", 6);
  bars->wish.grow = 1;
  // Both bars are measured against the same most, so lengths can be compared within a row and
  // between rows. With a most of 800, an attack of 600 fills three quarters and a skill of 200 one
  // quarter.
  putDamageBar(*bars, "sliderAtk", say("Hud/attacks"), unit.attack(), most, "attack");
  putDamageBar(*bars, "sliderSkill", say("Hud/skills"), unit.skill(), most, "enemy");
}

void GameDataStatsUIController::LoadData() {
  // Clears before the check, so that null statistics leave an empty list and not the rows of an
  // earlier battle.
  Clear(objectOf(rows));
  if (!currentBattleStatsInfo) return;
  const BattleStatsInfo& stats = currentBattleStatsInfo->battleStatsInfo;
  for (const Ref<BattleStatsInfo::Data>& unit : stats.GetGroup(currentGroup)) {
    // A siege unit that has neither done damage nor healed is left out. Other units keep their row
    // even with zeros.
    const bool idleCar = unit->isSiege && unit->totalDamage() == 0 && unit->reply() == 0;
    if (!idleCar) putStatsRow(*rows, *unit, stats.GetTotalDamage(currentGroup), stats.GetMaxtDamage(currentGroup));
  }
  // The new side starts at its first row, wherever the former list was scrolled to.
  rows->object().getAbove<Scroll>()->scrollTo(0);
}
