/*
 * Three ways to switch between buttons or panels. BtnManager swaps each button with its twin,
 * BtnArrSwitch swaps two children and runs an action, and FurnaceSys shows one of two panels and
 * has its owner begin it. Each remembers what was chosen last, and the latter two use that to
 * avoid beginning the same thing twice.
 */
#include "spare/ui/buttonGroups.h"
#include "spare/services/ids.h"

#include <algorithm>
#include <utility>

DESCRIBE("BtnManager", BtnManager, void, btns, btnDisables);
DESCRIBE("FurnaceSys", FurnaceSys, void, interface_composite, interface_decomposition, OnClickSoulStone, OnClickDecompose, ToBack);

// --- twins

void BtnManager::onCreate() {
  for (size_t i = 0; i < btns.size(); ++i) {
    btns[i]->onClick.add(this, [this, i] { OnClick(int(i)); });
    setLook(i, false);
  }
}

// Exactly one of the two twins is shown. Both lists need an entry for the index, as at() throws
// otherwise.
void BtnManager::setLook(size_t index, bool chosen) {
  show(btns.at(index), !chosen);
  show(btnDisables.at(index), chosen);
}

void BtnManager::OnClick(int index) {
  currindex = index;
  // Buttons that can't be pressed keep the look they have, whichever index is chosen.
  for (size_t i = 0; i < btns.size(); ++i)
    if (btns[i]->interactable) setLook(i, int(i) == index);
}

void BtnManager::selectIndex(int index) { setLook(size_t(currindex = index), true); }

// Shows all as not chosen, even though the index goes back to 0; a caller that wants the first one
// lit selects it afterwards.
void BtnManager::Reset() {
  currindex = 0;
  for (size_t i = 0; i < btns.size(); ++i) {
    btns[i]->interactable = btnDisables.at(i)->interactable = true;
    setLook(i, false);
  }
}

// --- with actions

BtnArrSwitch::BtnArrSwitch(std::vector<Ref<Button>> buttons, std::vector<Callback<>> actions, std::vector<int> filtered)
    : btnArr(std::move(buttons)), actionArr(std::move(actions)), filterIDs(std::move(filtered)) {
  for (size_t i = 0; i < btnArr.size(); ++i) btnArr[i]->onClick.add(this, [this, i] { onClickBtn(int(i)); });
  showLooks();
}

void BtnArrSwitch::showLooks() {
  for (size_t i = 0; i < btnArr.size(); ++i) {
    show(btnArr[i]->object().child("enabled"), int(i) == cID);
    show(btnArr[i]->object().child("disabled"), int(i) != cID);
  }
}

void BtnArrSwitch::onClickBtn(int id) {
  // A negative id becomes a huge size_t and is refused here as well.
  if (size_t(id) >= actionArr.size()) return;
  // With 3 among the filtered, id 2 runs its action, while cID and the looks stay as they are.
  if (std::ranges::count(filterIDs, id + 1)) return actionArr[size_t(id)]();
  // A second press on the chosen button does nothing. cID is set before the action runs, so the
  // action can already ask currID.
  if (std::exchange(cID, id) != id) selectAgain();
}

// Repeats the action of the chosen button, for instance to refresh its page; before a first choice
// there is none to repeat.
void BtnArrSwitch::selectAgain() {
  if (cID < 0) return;
  showLooks();
  actionArr[size_t(cID)]();
}

void BtnArrSwitch::ClearFilterIDs(const std::vector<int>& ids) {
  for (const int id : ids) std::erase(filterIDs, id);
}

// The handlers hold a bare pointer to this switch, so they have to go before it does if the
// buttons live on.
void BtnArrSwitch::onRemove() {
  for (const Ref<Button>& button : btnArr)
    if (button) button->onClick.removeAll(this);
}

// --- the furnace

void FurnaceSys::displayInterface(EnumType::InterfaceType type, EnumType::DisplayType dtype) {
  const bool composes = type == EnumType::InterfaceType::Composite, decomposes = type == EnumType::InterfaceType::Decomposition;
  // Has to be worked out before the panels are shown or hidden, since it asks whether
  // decomposition was already active. Composition begins anew when the display type changes,
  // decomposition when its panel was hidden.
  const bool begins = composes ? dtype != currentDisplayType : decomposes && !interface_decomposition->activeSelf();
  show(interface_composite, composes);
  show(interface_decomposition, decomposes);
  if (!begins) return;
  currentDisplayType = dtype;
  (composes ? initComposite : initDecomposition)(dtype);
}

void FurnaceSys::OnClickSoulStone() {
  // While a request runs the panels can't be changed by a press; displayInterface itself doesn't
  // check this.
  if (!isOperating) displayInterface(EnumType::InterfaceType::Composite, EnumType::SoulStone);
}
void FurnaceSys::OnClickDecompose() {
  if (!isOperating) displayInterface(EnumType::InterfaceType::Decomposition, EnumType::Equip);
}
