/*
 * Fills the widgets of the result panels with stars, figures, heads, missions and experience. Most
 * get their values through SetData or setData, while BattleFigures reads them from the battle
 * once, when it is created. Two go on working after the call: FEStar sets a timer for each earned
 * star, and FRContent_ExpCell counts from an old experience total to a new one. FEShowPlayer asks
 * for a model and sets it up in a callback.
 */
#include "battle/results/screen/widgets.h"

#include "battle/manager/InGameDataStatsManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/session/GameInfo.h"
#include "battle/units/Character.h"
#include "data/GameConfig.h"
#include "data/heroes/PetPort.h"
#include "data/heroes/growth.h"
#include "data/stages/CopyMission_Vo.h"
#include "engine/interface/sparks.h"
#include "engine/motion/tween.h"
#include "services/Language.h"
#include "stage/persons/ModelStand.h"
#include "stage/persons/PersonModel.h"
#include "stage/sound/SoundManager.h"
#include "ui/cells/CommonCell.h"

DESCRIBE("FEStar", FEStar, Flow, clips, playDelay);
DESCRIBE("BattleFigures", BattleFigures, void, txtTime, txtDamage, txtOwn, txtCar);
DESCRIBE("FEInfoItem", FEInfoItem, void, iconImg, nameText, valueNameText, valueText, tipText, valueBar, effectObj);
DESCRIBE("M.Battle.UI.FEMission", FEMission, void, checks, cross, texts, useCross);
DESCRIBE("FEShowPlayer", FEShowPlayer, void, parent, actStr, ShowMainPlayer);
DESCRIBE("FRContent_ExpCell", FRContent_ExpCell, void, cell, txtName, txtLv, txtExp, imgExp);

void FEStar::onCreate() {
  down = false;
  gap = 0;
  side = 1;
}

void FEStar::SetData(int starNum) {
  // The places are built by the first call and used again by later ones. The middle place is
  // larger, 140 against 104, and sits 14 higher. Each star hangs inside its place, so the star-off
  // picture remains where a star is not earned.
  if (stars.empty())
    for (const float size : {104.f, 140.f, 104.f}) {
      const Ref<Ground> place = put<Ground>(*this, "place");
      place->kit = "star-off";
      place->wish.w = place->wish.h = size;
      place->object().local.position.y = size > 104 ? 14 : 0;
      stars.push_back(hang(put<Ground>(*place, "star"), hangFull()));
      stars.back()->kit = "star";
    }
  // Stars still waiting from an earlier call must not turn up in this one, so their timers go
  // before new ones are set.
  cancelAll();
  shown = 0;
  for (size_t i = 0; i < stars.size(); ++i) {
    show(stars[i], false);
    // With starNum 2 and the default delays, the first two stars come after .22 and .44 s, and the
    // third stays hidden. A star without a clip is not scheduled, because playSound reads
    // clips[index] without a check. One without a delay gets 0.
    if (int(i) < starNum && i < clips.size()) after(i < playDelay.size() ? playDelay[i] : 0, [this, i] { playSound(i); });
  }
}

// Shows the star as well as playing its clip. The star appears at 1.6 times its size and shrinks
// to normal in 0.2 s.
void FEStar::playSound(size_t index) {
  SceneObject& star = stars[index]->object();
  ++shown;
  star.setActive(true);
  star.local.scale = {1.6f, 1.6f, 1};
  scale(&star, {1, 1, 1}, 0.2, {.ease = EaseType::easeInQuad});
  burst(stars[index]);
  SoundManager::PlayKeySound2D(clips[index], {.busName = "UI"});
}

void BattleFigures::onCreate() {
  // Without a battle there is nothing to read, and the texts stay as they are.
  if (!InGameManager_Base::IsValid()) return;
  const InGameManager_Base& battle = *InGameManager_Base::I();
  const int seconds = toInt(battle.clock.GameRunTime);
  const float dealt = InGameDataStatsManager::IsValid() ? InGameDataStatsManager::I()->battleStatsInfo.GetTotalDamage(0) : 0;
  // 125 seconds become 2:05.
  setText(txtTime, text(seconds / 60) + ":" + padded(seconds % 60, 2));
  setText(txtDamage, shortNumber(toInt(dealt)));
  setText(txtOwn, battle.isOnFoot() ? say("Hud/ownLife") : say("Car/wagon"));
  const std::optional<FieldState>& field = GameInfo::outcome().field;
  // Rounds up, so that a trace of life does not read as 0%: 0.004 gives 0.4 and is shown as 1%.
  // Without a field state the text is 0%.
  setText(txtCar, text(field ? toInt(std::ceil(field->mainstay * 100)) : 0) + "%");
}

void FEInfoItem::SetHead(const std::string& icon, const std::string& name) {
  // An empty icon keeps the present picture. One that has no picture gets the siege tower.
  if (!icon.empty()) setPicture(iconImg, pictureAbout("icon/head/" + icon) ? "icon/head/" + icon : "symbols/siege-tower");
  setName(nameText, name);
}

void FEInfoItem::SetData(const std::string& icon, const std::string& name, const std::string& valueName, const std::string& value,
                         const std::string& tip) {
  SetHead(icon, name);
  if (!valueName.empty()) setText(valueNameText, valueName);
  setText(valueText, value);
  setText(tipText, tip);
  show(valueBar, false);
}

void FEInfoItem::SetData(const std::string& icon, const std::string& name, float value) {
  // The small limit lets a rounding remainder count as fallen too. The grey and the effect are set
  // both ways, so an item that is used again for a living fighter loses them.
  const bool fallen = value < 1e-6f;
  SetHead(icon, name);
  setPart(valueBar, value);
  setGrey(object().box, fallen);
  show(effectObj, fallen);
}

void FEMission::SetData(const List<CopyMission_Vo>& missions, const std::vector<std::string>& status) {
  show(this, !missions.empty() && !status.empty());
  for (size_t i = 0; i < checks.size(); ++i) {
    // A status of "1" means passed. With three checks and the statuses 1 and 0, the first shows
    // its check, the second its cross if useCross is on, and the third neither.
    const bool judged = i < status.size(), passed = judged && status[i] == "1";
    // texts needs a label for every judged mission, since its length is not checked here as that
    // of cross is.
    if (judged && i < missions.size()) setText(texts[i], missions[i]->info);
    show(checks[i], passed);
    if (i < cross.size()) show(cross[i], useCross && judged && !passed);
  }
}

void FEShowPlayer::ShowMainPlayer() {
  const Ref<User_pet> role = port<PetPort>()->GetRoleMain();
  if (!role) return;
  // The callback can be handed no model, so it checks before use. With an empty actStr the model
  // is left as standStill put it.
  const PersonMade placed{this, [this](const Ref<PersonModel>& model) {
                            if (!model) return;
                            ModelStand::put(model->object(), {1, 1, 1}, 0, object().layer);
                            model->standStill();
                            model->SetTopProShowHide(false);
                            if (!actStr.empty()) model->SetAction(actStr);
                          }};
  PersonModel::CreatePersonModel(role->base_Property()->urlSwf, "", true, ModelStand::below(*parent), placed);
}

// --- a hero's experience

void FRContent_ExpCell::dupdataUI(const Ref<User_pet>& pet) {
  const auto head = make<CommonCellData>(Any(pet));
  head->hideNum = head->isHideStar = true;
  cell->onPointerClick = {this, [] {}};
  cell->Data(head);
  setText(txtName, pet->base_Property()->name);
  setText(txtLv, say("Result/level", pet->lv));
}

// Turns a total of experience into the filled part of the level it belongs to: 30 of 120 gives
// 0.25. Without level data, or with a max of 0, the bar counts as full, which also avoids a
// division by zero.
static float shareOfLevel(int expSum) {
  const auto level = PetPort::GetExpInfo(expSum, false);
  return level && level->max > 0 ? std::clamp(float(level->exp) / float(level->max), 0.f, 1.f) : 1;
}

void FRContent_ExpCell::ShowPercent(int expSum) {
  setPart(imgExp, shareOfLevel(expSum));
  setText(txtExp, text(toInt(shareOfLevel(expSum) * 100)) + "%");
}

void FRContent_ExpCell::ShowProficiency(int expSum) {
  setPart(imgExp, shareOfLevel(expSum));
  if (const auto level = PetPort::GetExpInfo(expSum, false)) setText(txtExp, say("Result/proficiency", level->exp, level->max));
}

// Draws the old total at once, then moves to the new one within a second: halfway from 100 to 300
// it draws 200. Because draw gets a total and looks up the level anew, the bar can pass from one
// level into the next. An earlier count is ended first, or both would draw in turn.
void FRContent_ExpCell::CountUp(int from, int to, void (FRContent_ExpCell::*draw)(int)) {
  (this->*draw)(from);
  killTweens(this);
  tween(1, {this, [=, this](float part) { (this->*draw)(from + toInt(float(to - from) * part)); }});
}

void FRContent_ExpCell::setData(const Ref<User_pet>& pet) {
  dupdataUI(pet);
  ShowPercent(totalExp(*pet));
}

// The pet must already hold its new experience, because the count ends at totalExp(*pet).
void FRContent_ExpCell::setData(const Ref<User_pet>& pet, int lastExpSum) {
  dupdataUI(pet);
  CountUp(lastExpSum, totalExp(*pet), &FRContent_ExpCell::ShowProficiency);
}

void FRContent_ExpCell::setData(int lastExpSum, int curExpSum, const Ref<User_pet>& pet) {
  const bool nobody = lastExpSum == -1;
  if (nobody) setText(txtName, "");
  else dupdataUI(pet);
  // At the level limit nothing is counted, and the lines below show a full bar. nobody is tested
  // first, so that pet is not touched for an empty place.
  if (!nobody && pet->lv < GameConfig::PET_LV_MAX) return CountUp(lastExpSum, curExpSum, &FRContent_ExpCell::ShowPercent);
  setText(txtExp, nobody ? "" : "100%");
  setPart(imgExp, nobody ? 0 : 1);
}
