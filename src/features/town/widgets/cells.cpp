/*
 * Fills three small widgets: the career buttons, a player's record in matched fights, and a manor
 * building with its level. A click on a career button goes through onCareer to the proficiency
 * cell, which then redraws for that career; setData ends in the same call, with the role's current
 * career.
 */
#include "features/town/widgets/cells.h"

#include "data/contests/proficiency.h"
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "ui/func/GameConstData.h"
#include "ui/screens.h"

DESCRIBE("CareerBtnManage", town::CareerBtnManage, void, btns, OnClickCareer);
DESCRIBE("ProficiencyCell", town::ProficiencyCell, void, img, careerWoedImg, txtName, txtWinNum, btns);
DESCRIBE("ManorBuildingButton", town::ManorBuildingButton, void, img_building, txt_lv, mbid, OnClickButton);

namespace town {

void CareerBtnManage::onStart() {
  for (const Ref<Button>& button : btns) show(button, false);
  int place = 0;
  for (const Ref<Base_career> row : Base_career::ListBase.all()) {
    // A row whose id has no button is skipped, and buttons without a row stay hidden by the loop
    // above.
    if (row->id < 1 || row->id > int(btns.size())) continue;
    const Ref<Button> button = btns[size_t(row->id - 1)];
    show(button, row->isShow == 1);
    setText(button->label, row->name);
    // Hidden rows take a place too, so the shown buttons keep the table's order.
    button->object().setIndex(place++);
  }
}

void ProficiencyCell::setData(const Ref<User_pet>& role, const Ref<User_pk_match>& record, std::string name) {
  up = role;
  vo = record;
  userName = std::move(name);
  onClickCareer(up->curCareer());
}

void ProficiencyCell::updateUI() {
  const Ref<Base_career> row = Base_career::getBaseBuyID(career);
  if (!vo || !row) return;
  if (const Ref<Base_pk_match_exp> level = vo->CurrBaseByCareer(career)) setPicture(img, "icon/proficiency/" + level->pic);
  setText(txtName, userName.empty() ? up->userName : userName + "    " + say("Number/levelInFull", loadedPlayer()->lv));
  setText(txtWinNum, say("Lineup/cellsWon", row->name, vo->GetWin(career)));
  // Careers count from 1 and pictures from 0, so career 3 takes picture 2.
  setPicture(careerWoedImg, GameConstData::picture("cardCareer", career - 1));
}

Question<int(int)> manorBuildingLevel;

void ManorBuildingButton::UpdateUI() { setText(txt_lv, text(manorBuildingLevel(mbid))); }

}  // namespace town
