/*
 * Shows heroes in a strip, on cards and as dots on the upgrade tabs. SetData turns the heroes into
 * entries, and mark keeps the chosen one, its highlight and the arrows in step. A press on a head
 * or an arrow goes through OnClick, which may wait for queued requests, and then OnclickCB, which
 * asks for permission, marks and tells the owner. The dots are set separately, from the hero's
 * progress and the materials held.
 */
#include "spare/ui/heroes.h"

#include "data/heroes/HeroProgress.h"
#include "data/heroes/HeroTables.h"
#include "data/items/ItemPort.h"
#include "engine/motion/tween.h"
#include "services/Language.h"
#include "ui/badges/RedNodeController.h"
#include "ui/blocks/showHero.h"
#include "ui/tips/TipPort.h"

DESCRIBE("HeroPetHeadCell", HeroPetHeadCell, void, cell, selectObj);
DESCRIBE("HeroPetHeadList", HeroPetHeadList, TableViewList<HeroPetHeadCell>, listObj, btnL, btnR, formX, toX, activAwake, OnClick_L_R,
         OnClickShowOrClose);
DESCRIBE("ShiLian_CardCell", ShiLian_CardCell, void, objTitle, card, OnClickCard);
DESCRIBE("HeroUpgradeDots", HeroUpgradeDots, void, redMessage);

// --- the strip

void HeroPetHeadCell::UpdateUI() {
  const HeroPetHeadCell_VO& entry = *Data();
  // His own hero if there is one, otherwise the table's row. A hero of level 0 counts as not
  // owned, so he is grey and without level and stars.
  const Ref<CommonCellData> shown = make<CommonCellData>(entry.userPet ? Any(entry.userPet) : Any(entry.basePet));
  shown->hideLv = shown->isHideStar = !entry.owned();
  cell->Data(shown);
  cell->setGrey(!entry.owned());
  show(selectObj, entry.isSelect);
  if (entry.IsNeedRed) redDot(cell, "root/hero/p_" + text(entry.pid()) + "/normal");
}

// Changes only what the cell shows, not the hero's own data.
void HeroPetHeadCell::UpdateCurLv(int lv) {
  if (!Data()->owned()) return;
  cell->Data()->lv = lv;
  cell->UpdateUI();
}

void HeroPetHeadList::onCreate() {
  TableViewList::onCreate();
  show(listObj, activAwake);
}

void HeroPetHeadList::SetData(const Ref<User_pet>& select, const std::vector<Ref<User_pet>>& list, Callback<Ref<User_pet>> SelectEvent,
                              Callback<> ClickShow, const std::vector<Ref<Base_pet>>& listBasePet) {
  // Has to be read before the list is cleared: only a strip that was empty is reloaded at the
  // chosen head.
  const bool first = dataList.empty();
  SelectHeadEvent = std::move(SelectEvent);
  clickShowCB = std::move(ClickShow);
  dataList.clear();
  for (size_t i = 0; i < list.size(); ++i) {
    const Entry& entry = dataList.emplace_back(make<HeroPetHeadCell_VO>());
    entry->index = int(i);
    entry->userPet = list[i];
    // The rows belong to the heroes by position, and there may be fewer of them.
    if (i < listBasePet.size()) entry->basePet = listBasePet[i];
  }
  SetCurrSelect(select);
  if (first && currVo) Reload(currVo->index);
}

// Marks by id rather than by entry, so a choice survives a rebuilt list. If an id occurs twice,
// both are marked and the last is current; if it isn't found, nobody is current and both arrows
// are off.
void HeroPetHeadList::mark(int pid) {
  currVo = nullptr;
  for (const Entry& entry : dataList) {
    entry->isSelect = entry->pid() == pid;
    if (entry->isSelect) currVo = entry;
  }
  Reload();
  setInteractable(btnL, currVo && currVo != dataList.front());
  setInteractable(btnR, currVo && currVo != dataList.back());
}

void HeroPetHeadList::OnUpdateCell(const Ref<SceneObject>& cell, int index) {
  TableViewList::OnUpdateCell(cell, index);
  // Set anew rather than added, since a cell may be used for another index later. It holds the
  // entry itself, so a press means the hero shown when the cell was filled.
  cell->get<HeroPetHeadCell>()->cell->onPointerClick = {this, [this, entry = dataList[size_t(index)]] { OnClick(entry); }};
}

void HeroPetHeadList::OnClick(const Entry& entry) {
  if (entry->isSelect) return;
  const Callback<> choose{this, [this, entry] { OnclickCB(entry); }};
  // With sendQueued set, the choice happens when the screen calls it, perhaps after an answer from
  // the server.
  sendQueued ? sendQueued(choose) : choose();
}

void HeroPetHeadList::OnclickCB(const Entry& entry) {
  bool allowed = true;
  // The owner forbids a choice by setting the flag to false; then neither the mark nor the screen
  // changes.
  OnClickBefore(entry, allowed);
  if (!allowed) return;
  mark(entry->pid());
  // Told after marking, so the owner finds the strip already on the new hero.
  SelectHeadEvent(entry->userPet);
}

void HeroPetHeadList::OnClick_L_R(bool isLeft) {
  // With nobody current this is -1 and is refused, like a step past either end.
  const int to = currVo ? currVo->index + (isLeft ? -1 : 1) : -1;
  if (to < 0 || to >= itemCount()) return;
  if (!isLeft && !dataList[size_t(to)]->owned()) return tip()->ViewSys(say("Heroes/notOwned"));
  OnClick(dataList[size_t(to)]);
  tbView->showItem(to);
}

void HeroPetHeadList::OnClickShowOrClose() {
  // A press during the slide is ignored, so that two movements never pull at the strip.
  if (slide && slide->running()) return;
  const bool opens = !listObj->activeSelf();
  if (opens) {
    clickShowCB();
    listObj->setActive(true);
    // Opening starts from formX and ends at toX, by default from -200 to 0; closing goes back.
    listObj->local.position.x = formX;
  }
  slide = move(listObj, {opens ? toX : formX, listObj->local.position.y, 0}, .5);
  // Hidden only when the slide is over, so that it stays in sight on its way out.
  slide->onComplete.add(this, [this, opens] { show(listObj, opens); });
}

// Updates the heads in sight that have this id; cells out of sight aren't touched.
void HeroPetHeadList::ChangeLv(int pid, int lv) {
  for (const Ref<SceneObject>& shown : tbView->shownCells())
    if (const Ref<HeroPetHeadCell> head = shown->get<HeroPetHeadCell>(); head->Data()->pid() == pid) head->UpdateCurLv(lv);
}

// --- cards and dots

void ShiLian_CardCell::UpdateUI() {
  show(objTitle, Data()->isTitle);
  // A title has no hero, so the card gets null.
  showHero(card, Data()->isTitle ? nullptr : Data()->data);
}

// Lit only if the hero can rise and at least one experience bottle is there. The dots stand in the
// order level, skills, growth.
void HeroUpgradeDots::UpdateRoleUpgradeRedByUserPet(const User_pet& up) {
  show(redMessage.at(0), HeroProgress::IsPetCanUpgrade(up) && !port<ItemPort>()->GetAllExpBottle().empty());
}

void HeroUpgradeDots::UpdateSkillUIRedByUserPet(const User_pet& up) { show(redMessage.at(1), HeroProgress::IsPetCanStudySkill(up)); }

static bool hasGrowthMaterial(const User_pet& hero, const Base_grow& step) {
  const std::vector<std::string> byQuality = step.Material();
  if (byQuality.empty()) return true;
  // Qualities count from 1. With three entries, quality 5 takes the third and quality 0 the first.
  const size_t own = size_t(std::clamp(hero.BasePet()->quality, 1, int(byQuality.size())) - 1);
  for (const std::string& entry : split(byQuality[own])) {
    const AwardEntry need = Award2Dict(entry);
    // Material of type "pf" is counted from the hero's own cards, everything else from the
    // player's items. One shortage is enough to fail.
    if ((need.type == "pf" ? hero.card : ItemPort::GetUserHasNum(entry)) < as<int64_t>(Json(need.num))) return false;
  }
  return true;
}

void HeroUpgradeDots::UpdateGrowUIRedByUserPet(const User_pet& up) {
  // The next step is the row one growth higher; when there is none, the dot is hidden.
  const Ref<Base_grow> next = HeroTables::ListBaseGrow.first([&](const Base_grow& row) { return row.grow == up.grow + 1; });
  if (!next || up.lv >= next->lvLimit) show(redMessage.at(2), next && hasGrowthMaterial(up, *next));
}
