/*
 * Ties a button to its row in OpenFunc::baseList and keeps its look in step with whether the
 * function is open. onStart finds the row, listens to the user port and calls change, which
 * decides whether the object is visible and hands the open state on to look. A press on the locked
 * button goes to explain.
 */
#include "ui/lock/OpenFuncBtn.h"

#include <algorithm>

#include "data/player/UserPort.h"
#include "data/stages/Base_copy.h"
#include "engine/interface/blocks.h"
#include "engine/motion/tween.h"
#include "services/Language.h"

DESCRIBE_ENUM("BtnFuncIcoType", BtnFuncIcoType, Btn, FuncBtn, Ico, Pic);
DESCRIBE("OpenFuncBtn", OpenFuncBtn, void, btnFuncType, enterType, goLockState, objOpenShowHide, isPadlock, change);

Question<bool()> newRealmEvent([] { return true; });
Question<void()> askForNotices;

void OpenFuncBtn::onStart() {
  data = OpenFunc::baseList.first([this](const Base_openFunc& row) { return row.typeID == type() && row.enterType == int(enterType); });
  // Without a row for this type and kind of button, the object stays as its view made it, and
  // change returns at once.
  if (!data) return;
  if (const Ref<Button> button = object().getBelow<Button>()) button->onLocked.add(this, &OpenFuncBtn::explain);
  if (port<UserPort>()) port<UserPort>()->onValueChanged.add(this, &OpenFuncBtn::change);
  change();
}

// True if the function has nothing to show at the moment, or if the tutorial hasn't reached it.
bool OpenFuncBtn::unseen() const {
  const Ref<User> user = port<UserPort>()->GetUser();
  const auto is = [this](BtnFuncCellType which) { return type() == int(which); };
  const auto done = [](const std::string& step) { return as<int>(Json(step)) >= 2; };
  // Each part of the status must be at least 2: the parts 2, 2, 3 hide the button, 2, 1, 2 don't.
  if (is(BtnFuncCellType::s首充) && std::ranges::all_of(split(user->first_charge_statue), done)) return true;
  if (is(BtnFuncCellType::h活动公告) && !noticesThere()) {
    askForNotices();
    return true;
  }
  // With a teachstep of 5, a player at teachID 4 doesn't see the button yet, one at 5 does.
  return (is(BtnFuncCellType::x新服) && !newRealmEvent()) || user->teachID < data->teachstep;
}

void OpenFuncBtn::change() {
  if (!data || !loadedPlayer()) return;
  // A padlock is the reverse of its function, and none of the rules below apply to it.
  if (isPadlock) return object().setActive(!isOpen());
  const int server = OpenFunc::isOpenServer(data->typeID);
  const bool open = isOpen();
  // A server value of 0 hides the button in any case, 1 shows it without asking unseen, and other
  // values need that check too. A closed function also disappears if its BeforStatus is 3;
  // otherwise it stays visible as locked.
  object().setActive(server != 0 && (server == 1 || !unseen()) && (open || data->BeforStatus() != 3));
  look(open);
  // The field starts as true, so a function that is already open at the first call doesn't pop.
  // Only a call that found it closed sets the field to false, below.
  if (open && !std::exchange(was, open)) {  // it opens while the player is looking
    object().local.scale = {1.3f, 1.3f, 1};
    scale(&object(), {1, 1, 1}, .4, {.ease = EaseType::easeOutBack});
  }
  was = open;
}

// Returns the condition in a word or two. Empty for missions: a press explains them.
static std::string shortCondition(const Base_openFunc& row) {
  constexpr int level = 1, stage = 4;
  if (row.openType == level) return say(row.lockico ? "Open/atLevel" : "Number/level", row.lv);
  // A stage that isn't in the table gives an empty text, and then showLockLevel draws no badge.
  const Ref<Base_copy> needed = row.openType == stage ? Base_copy::table.find(row.mid) : nullptr;
  return needed ? needed->label() : "";
}

// Writes the condition above the padlock of a seal, or below that of a shield. Other buttons have no room for it.
static void showLockLevel(const Ref<Button>& button, const Base_openFunc& row) {
  const bool onSeal = bool(cast<Seal>(button));
  if (!onSeal && !cast<Shield>(button)) return;
  // The old badge goes first, so repeated calls don't stack badges and a button that has opened
  // loses its own.
  destroy(button->object().child("OpenFuncLock"));
  if (!button->locked || row.lockico == -1 || shortCondition(row).empty()) return;
  const Ref<Text> badge = hang(put<Text>(*button, "OpenFuncLock"), hangAt(.5f, 0, 0, onSeal ? -6 : 52));
  badge->look = theme::outlined(theme::number(20, 24, theme::brassLight), 3);
  badge->text = shortCondition(row);
}

void OpenFuncBtn::look(bool open) {
  if (const Ref<Button> button = object().getBelow<Button>()) {
    button->locked = !open;
    // Only status 2 makes a locked button grey; with others it is locked but keeps its colours.
    button->grey = !open && data->BeforStatus() == 2;
    showLockLevel(button, *data);
  }
  setGrey(goLockState, !open);
  for (const Ref<SceneObject>& each : objOpenShowHide) show(each, open);
}

// This is connected after onStart has found the row, so data is set here.
void OpenFuncBtn::explain() { OpenFunc::Explain(*data); }
