/*
 * Fills a manor's yard from the data handed in: a defence or an empty site at each place, the
 * guards on their cells, and a panel with the details of one defence. SetHome gives each place
 * both its defence and the caller's callback, and a press sends the place's kind and defence back
 * through it.
 */
#include "features/manor/camp/ManorYard.h"

#include "data/heroes/HeroTables.h"
#include "data/heroes/Port_Formation.h"

namespace manor {

DESCRIBE("zelq.ui.manormilitary.ManorMilitaryHomeCell", ManorMilitaryHomeCell, void, posType, goBuild, txtName, OnClick);
DESCRIBE("ManorYard", ManorYard, void, arrHomeCell, listHero, positions);
DESCRIBE("zelq.ui.manormilitary.ManorMilitaryHomeInfo", ManorMilitaryHomeInfo, void, txtName, imgHead, txtInfo, line, OnClickClose);

void ManorMilitaryHomeCell::SetData(const Ref<User_homeland_defense>& standing) {
  // Kept for OnClick, which passes it on even if it is null.
  defence = standing;
  const Ref<Base_homeland_defense> row = defence ? Base_homeland_defense::table.find(defence->did) : nullptr;
  setPicture(goBuild, "icon/manor/" + (row ? row->urlPic : "site"));
  setText(txtName, row ? row->name + " " + say("Number/level", defence->lv) : say("Manor/site"));
}

void ManorYard::SetHome(const List<User_homeland_defense>& defences, const Callback<int, Ref<User_homeland_defense>>& pressed) {
  for (const Ref<ManorMilitaryHomeCell>& place : arrHomeCell) {
    place->cbClick = pressed;
    place->SetData(firstOf(defences, [&](const User_homeland_defense& each) {
      const Ref<Base_homeland_defense> row = Base_homeland_defense::table.find(each.did);
      // Only a defence that is put up, may be shown and is of the place's kind counts; without one
      // the place gets null and shows a site.
      return each.equiped == 1 && row && row->isshow == 1 && row->type == place->posType;
    }));
  }
}

void ManorYard::SetHero(const User_homeland_camp& camp) {
  const Ref<Base_phalanx> phalanx = Port_phalanx::ListBase_phalanx.find(as<int>(camp.formation_phid));
  const std::vector<int> formationPos = listOf<int>(phalanx ? phalanx->formationPos : "");
  for (size_t i = 0; i < listHero.size(); ++i) {
    // Example: with formationPos {2, 5, 8}, a model on cell 5 takes the number at index 1 of
    // camp.formation. A cell outside the phalanx gives pid 0. positions needs an entry for each
    // model, or at() throws.
    const auto slot = std::ranges::find(formationPos, positions.at(i));
    const int pid = slot == formationPos.end() ? 0 : numberOf(camp.formation, int(slot - formationPos.begin()));
    const Ref<Base_pet> hero = HeroTables::ListBaseAll.find(pid);
    show(listHero[i], bool(hero));
    if (hero) listHero[i]->UpdateUI(hero, 1);
  }
}

void ManorMilitaryHomeInfo::SetData(const User_homeland_defense& defence) {
  const Ref<Base_homeland_defense> row = Base_homeland_defense::table.find(defence.did);
  const Ref<Base_homeland_defense_lv> level = Port_Manor::defenseLevel(defence.did, defence.lv);
  object().setActive(true);
  setText(txtName, row->name + " " + say("Number/level", defence.lv));
  setText(txtInfo, row->info);
  setPicture(imgHead, "icon/manor/" + row->urlPic);
  showCopies(line, propertyLines(level ? level->propertyData() : Json(), {}));
}

}  // namespace manor
