/*
 * Shows what sweeping brought: the experience of the team and its heroes, the gains of one fight,
 * and the question about the price of going on. RaidsHeroExp builds a row for each hero in the
 * normal line-up and later hands the rows the awards, cut into single entries. RaidsInfoCell sorts
 * one fight's award into money and things, and RaidsTipVO::Show adds up the prices before its
 * callback may run.
 */
#include "spare/stages/raids.h"

#include "data/heroes/PetPort.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "ui/func/GameConstData.h"
#include "ui/popups/pieces.h"
#include "ui/stages/sweep.h"
#include "ui/views/templates.h"

using namespace story;

DESCRIBE("zelq.ui.raids.RaidsHeroCell", RaidsHeroCell, void, cell, imgCareer, exp, txtAddExp);
DESCRIBE("zelq.ui.raids.RaidsHeroExp", RaidsHeroExp, void, expTeam, heroIconCellRes);
DESCRIBE("zelq.ui.raids.RaidsInfoCell", RaidsInfoCell, void, numText, txtMoney, listCell);

// --- the heroes

// The bar is that of the hero's own page.
static void showExperience(const Ref<SceneObject>& place, const Ref<User_pet>& hero) {
  const Type* type = Type::find("HeroExpProg");
  if (!type) return;
  // The bar is put in place once and found again as the first child, so a refresh doesn't stack a
  // second one.
  const Ref<SceneObject> bar = place->children().empty() ? putPart(*type, place) : Ref<SceneObject>(place->children()[0]);
  cast<UIDataController<User_pet>>(bar->get(*type))->Data(hero);
}

void RaidsHeroCell::SetOldData(const Ref<User_pet>& hero) {
  old_up = hero;
  const auto face = make<CommonCellData>(hero);
  face->hideLv = face->hideQulaity = true;
  cell->Data(face);
  // A callback that does nothing takes the tap.
  cell->onPointerClick = {this, [] {}};
  // Careers count from 1, the pictures from 0.
  setPicture(imgCareer, GameConstData::picture("cardCareer", hero->base_Property()->career - 1));
  showExperience(exp, hero);
}

void RaidsHeroCell::UpdateUI(const std::vector<std::string>& entries) {
  constexpr double shownFor = 1.5;
  if (!old_up) return;
  int expAdd = 0;
  // The colon belongs to the prefix: without it hero 100 would also collect "pexp_1003:40".
  const std::string his = format("pexp_{0}:", old_up->pid);
  for (const std::string& entry : entries)
    if (entry.starts_with(his)) expAdd += as<int>(entry.substr(his.size()));
  // The hero is fetched anew by his pid, so the bar is refreshed even if no entry was his.
  SetOldData(port<PetPort>()->GetUserPetPID(old_up->pid));
  if (expAdd == 0) return;
  setText(txtAddExp, say("Popups/expGained", expAdd));
  show(txtAddExp, true);
  // A pending end from an earlier gain would hide the new text before its 1.5 seconds are over.
  cancel(&RaidsHeroCell::TxtAnimEnd);
  after(shownFor, &RaidsHeroCell::TxtAnimEnd);
}

void RaidsHeroExp::onStart() {
  listCell = showCopies(heroIconCellRes, port<PetPort>()->GetUserPetsInPosition(FormationType::NORMAL),
                        [](RaidsHeroCell& row, const Ref<User_pet>& hero, int) { row.SetOldData(hero); });
  showExperience(expTeam, port<UserPort>()->Role());
}

void RaidsHeroExp::UpdatUI(const std::vector<std::string>& awards) {
  showExperience(expTeam, port<UserPort>()->Role());
  const std::vector<std::string> entries = split(join(awards));
  for (const Ref<RaidsHeroCell>& row : listCell) row->UpdateUI(entries);
}

// --- one fight

static bool isThing(std::string_view kind) {
  static constexpr std::string_view kinds[] = {"equip", "ei", "pf", "ue", "pp", "mo", "item", "smallPet", "e", "f", "i", "p"};
  return std::ranges::count(kinds, kind) > 0;
}

void RaidsInfoCell::Show(int index, const std::string& award) {
  std::vector<std::string> money, things;
  for (const std::string& entry : split(award)) {
    // The kind ends at the first "_" or ":", so "pexp_1003:40" gives "pexp"; an entry with neither
    // is taken whole.
    const std::string kind = entry.substr(0, entry.find_first_of("_:"));
    const auto item = ItemPort::ListBaseItem.first([&](const Base_item& row) { return row.code == kind; });
    // A kind with a row among the base items counts as money if its type is 0. Without a row it
    // must be in isThing's list; other entries are left out.
    if (!item && isThing(kind)) things.push_back(entry);
    else if (item && item->type == 0) money.push_back(Func::MoneyItem2Icon(kind, 28) + "x" + Award2Dict(entry).num);
  }
  setText(numText, say("Stage/fightNumber", index));
  setText(txtMoney, join(money, "  "));
  listCell->setData(join(things));
}

// --- the price

void RaidsTipVO::Show(const Ref<SceneObject>& parent, const Ref<RaidsTipVO>& steps) {
  if (steps->info.empty()) return steps->cb();
  int total = 0;
  std::vector<std::string> lines;
  for (size_t i = 0; i < steps->info.size(); ++i) {
    // Each line of info needs its price: at() throws if money is shorter. Prices of 10 and 20 make
    // a total of 30.
    total += steps->money.at(i);
    lines.push_back(steps->info[i] + "  " + Func::MoneyItem2Icon("spar", 28) + text(steps->money[i]));
  }
  const auto question = make<TipResetFightVO>();
  question->strInfo = join(lines, "\n");
  question->enterBtnInfo = Func::MoneyItem2Icon("spar", 30) + "x" + text(total);
  question->EnterCB = {forever(), [steps, total] {
                         if (hasRubies(total)) steps->cb();
                       }};
  OpenUI("TipResetFight", {.parent = parent, .data = question, .isAdd = true});
}
