/*
 * Shows awards as cells that pop up one after another, then closes after a while or on a tap.
 * OnBeforeShow takes a TipAwardNewVo or plain award text and passes the entries to show, which
 * builds the cells unseen. UpdateListPos pops them on a timer, and IndexNumber marks how far it
 * has come. After the last cell, stays counts down to CloseUI, and a finger on the screen holds
 * this up. Heroes among the awards gather in joined and are greeted when the view is destroyed.
 */
#include "ui/awards/TipAwardNew.h"

#include <algorithm>

#include "data/heroes/PetPort.h"
#include "data/items/User_item.h"
#include "engine/interface/screen.h"
#include "engine/motion/tween.h"
#include "engine/scene/loop.h"
#include "services/Language.h"
#include "ui/FuncPort.h"
#include "ui/func/Func.h"
#include "ui/popups/heroes.h"
#include "ui/popups/pieces.h"
#include "ui/tips/TipPort.h"
#include "ui/tips/chain.h"
#include "ui/views/UIViewManager.h"

DESCRIBE("TipAwardNewCell", TipAwardNewCell, void, speed);
DESCRIBE("TipAwardNew", TipAwardNew, ViewController, txt_title, rectCont, btnAgain, txtBtnAgain, btnEnterClose, txtTipClose, delayClose,
         delayClick, time_begin, timeAll, timeMin, OnClickAgain, OnClickEnterClose, OnClickBack);

// --- a cell

Ref<TipAwardNewCell> TipAwardNewCell::put(const Component& in, const std::string& entry, bool isClickItem) {
  const Ref<Box> place = ::put<Box>(in, "award");
  place->wish.w = place->wish.h = 96;
  const Ref<TipAwardNewCell> made = place->object().add<TipAwardNewCell>();
  made->SetData(make<CommonCellData>(Any(entry)), isClickItem);
  return made;
}

void TipAwardNewCell::onCreate() {
  glow = hang(::put<Ground>(*object().box, "glow"), hangFull(-44, -44, -44, -44));
  glow->kit = "glow";
  glow->alpha = 0;
  cell = CommonCell::Create(&object());
  // A cell that hasn't popped yet, or isn't clickable, passes the tap to onTap, which the list
  // binds to OnClickBack, so the tap hurries or closes the popup.
  cell->onPointerClick = {this, [this](Ref<CommonCell>) { isClickItem&& bStartShow ? cell->OpenTip() : onTap(); }};
}
void TipAwardNewCell::SetData(const Ref<CommonCellData>& cellData, bool clickable) {
  isClickItem = clickable;
  cell->Data(cellData);
  glow->tint = glow->tint2 = theme::lineOf(theme::Quality(std::clamp(cellData->quality, 0, 5)));
  object().box->alpha = 0;
  time = 0;
  bStartShow = false;
}
void TipAwardNewCell::Pop() {
  bStartShow = true;
  object().box->alpha = 1;
  // Sets the small starting size at once; otherwise the cell could be seen at full size for a
  // frame.
  onUpdate();
}
void TipAwardNewCell::onUpdate() {
  if (!bStartShow || time >= 1) return;
  // Remembers whether the middle was already passed before this step, so that sound and glow come
  // once: a step from .45 to .55 sets them off, the next one returns early.
  const bool lit = time >= .5f;
  time = std::min(1.f, time + loop.realDelta * speed);
  // The curve overshoots full size before it settles at 1. The lower limit keeps the scale from
  // being zero at the start.
  const float size = std::max(.05f, easing(EaseType::easeOutBack)(0, 1, time));
  cell->object().local.scale = {size, size, 1};
  if (lit || time < .5f) return;
  playKeySound("AwardCell");
  const float stays = cell->Data()->quality >= int(theme::Quality::purple) ? .6f : 0.f;  // rare things shine longer
  glow->alpha = 1;
  tween(glow, "alpha", stays, .5, {.unscaled = true});
}
void TipAwardNewCell::onDestroy() {
  if (cell) cell->Clear();
}

// --- the list

void TipAwardNew::onCreate() {
  ViewController::onCreate();
  Instance = this;
  holdBack(*this);
  if (const Ref<SceneObject> frame = object().child("stand/frame"))
    frame->getOrAdd<TouchEvents>()->onClick.add(this, &TipAwardNew::OnClickBack);
  screen.onFinger.add(this, [this](const Touch& touch) {  // a player whose finger is down is still reading
    isHeld = touch.kind != Touch::up && touch.kind != Touch::exit;
    if (touch.kind == Touch::down) heldSince = loop.realTime;
    // Marks the end of a long touch: with delayClick .5, a finger down at 10.0 and up at 10.8
    // stores 10.8, and OnClickBack ignores a click at that same time.
    if (!isHeld && loop.realTime - heldSince > delayClick) readUntil = loop.realTime;
    // Zero stops the countdown in onUpdate. Lifting the finger starts it afresh, but only when all
    // cells have popped; before that, UpdateListPos will start it.
    stays = !isHeld && IndexNumber >= tipAwardNewCells.size() ? delayClose : 0;
  });
  FuncPort::onCovered.add(this, [this](bool covered) { object().box->alpha = covered ? 0.f : 1.f; });
}
// Until AfterEnter has run, isClickCanClose is false, so the popup can't close before .3 seconds
// plus delayClick have passed.
void TipAwardNew::onStart() { after(.3, &TipAwardNew::AfterEnter, Clock::real); }
void TipAwardNew::AfterEnter() { currentEnterTime = loop.realTime; }

// Closes by itself after a while, but not below a dialog that the player is still reading.
void TipAwardNew::onUpdate() {
  // The subtraction stands last, so time doesn't run while "TipDialogTop" is open.
  if (stays > 0 && !UIViewManager::HasPanelActiv("TipDialogTop") && (stays -= loop.realDelta) <= 0) CloseUI();
}

void TipAwardNew::OnBeforeShow() {
  const Any given = GetPinelineData();
  if (const Ref<TipAwardNewVo> vo = given.as<TipAwardNewVo>()) return ResetAgain(vo);
  _vo = nullptr;
  show(Func::ConverstOrgAward2CommonCellData(given.json.text()));
}
void TipAwardNew::ResetAgain(const Ref<TipAwardNewVo>& vo) {
  _vo = vo;
  show(vo->award);
}

// Returns the hero who joins with this entry. 0: none, as shards, parts and turrets aren't heroes.
static int joinedWith(const std::string& entry) {
  const Ref<Base_pet> row = entry.starts_with("p_") ? CommonCellData(Any(entry)).originData.as<Base_pet>() : nullptr;
  return row && row->card_type == 1 ? row->id : 0;
}

static void greet(int pid) {
  // The callbacks belong to nobody, as the popup that queues them is being destroyed. A hero who
  // is missing or has level 0 gets no view, but next must still run, or the queue would not be
  // moved on from here.
  tip()->AddQueueCB({forever(), [pid] {
                       const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(pid);
                       const Callback<> next{forever(), [] { tip()->RunQueueCB(); }};
                       hero && hero->lv > 0 ? tip()->ViewHeroGet(Any(make<TipHeroGetVo>(hero, next))) : next();
                     }});
}

void TipAwardNew::show(const std::string& awards) {
  // A timer left from the previous round would otherwise pop cells of the new list too early.
  cancel(&TipAwardNew::UpdateListPos);
  stays = 0;
  for (const Ref<TipAwardNewCell>& old : tipAwardNewCells) destroy(Ref<SceneObject>(&old->object()));
  tipAwardNewCells.clear();
  stra = split(awards);
  // The list joined isn't emptied between rounds, so heroes from earlier rounds are greeted too.
  for (const std::string& entry : stra)
    if (const int hero = joinedWith(entry)) joined.push_back(hero);
  IndexNumber = 0;

  ::show(btnEnterClose, asksToClose());
  btnEnterClose->label->text = _vo && _vo->CB_Again ? say("Popups/close") : say("Caption/Continue");
  setText(txtTipClose, asksToClose() ? "" : say("ui/tapToClose"));
  ::show(btnAgain, _vo && _vo->CB_Again);
  setText(txtBtnAgain, _vo ? _vo->strAgain : "");
  setText(txt_title, _vo && !_vo->title.empty() ? _vo->title : say("Popups/youReceive"));
  for (const std::string& entry : stra) {
    const Ref<TipAwardNewCell> cell = tipAwardNewCells.emplace_back(TipAwardNewCell::put(*rectCont, entry, _vo && _vo->isClickItem));
    cell->onTap = {this, &TipAwardNew::OnClickBack};
  }
  // Spreads the cells over timeAll, but never faster than timeMin: with 2 and .1, 10 awards come
  // every .2 seconds, and 40 every .1 instead of .05. An empty list counts as one, which avoids a
  // division by zero.
  InvokeTime = std::max(timeMin, timeAll / float(std::max<size_t>(1, stra.size())));
  if (time_begin > 0) after(time_begin, &TipAwardNew::UpdateListPos, Clock::real);
  else UpdateListPos();
  playKeySound("AwardOpen");
}

// Shows the next cell or, without a delay, all that are left.
void TipAwardNew::UpdateListPos() {
  const Ref<Scroll> scroll = rectCont->object().getAbove<Scroll>();
  while (IndexNumber < tipAwardNewCells.size()) {
    const Ref<TipAwardNewCell> cell = tipAwardNewCells[IndexNumber++];
    cell->Pop();
    // Scrolls just far enough to show the new cell: if its bottom is at 520 and that of the view
    // at 480, the list moves on by 40.
    if (scroll && cell->object().box->at.bottom() > scroll->at.bottom())
      scroll->scrollTo(scroll->scroll + cell->object().box->at.bottom() - scroll->at.bottom());
    // IndexNumber has already moved on, so the next call continues with the following cell. After
    // the last cell, one more call reaches the closing part below.
    if (InvokeTime > 0) return after(InvokeTime, &TipAwardNew::UpdateListPos, Clock::real);
  }
  tip()->ViewUnblock();
  if (_vo) tallyHeroes(stra, _vo->dicCardHeroStatus);
  if (!isHeld) stays = delayClose;
}

// Adds up the shards of each hero among the awards, for the code that opened the popup.
void tallyHeroes(const std::vector<std::string>& entries, std::map<int, Ref<CardHeroStatusVo>>& tally) {
  const auto namesHero = [](const std::string& entry) { return entry.find("p_") != std::string::npos; };
  if (std::ranges::none_of(entries, namesHero)) return;
  // Adds to what the map already holds: "pf_12:10,p_12:1,pf_12:5" adds 15 to card for 12 and sets
  // hasHero. Entries without an underscore, such as "gold:5", are passed over.
  for (const std::string& entry : entries) {
    const std::vector<std::string> halves = split(entry, ':'), code = split(halves[0], '_');
    if (code.size() < 2) continue;
    const int pid = as<int>(Json(code[1])), count = halves.size() > 1 ? as<int>(Json(halves[1])) : 0;
    const auto known = tally.find(pid);
    if (code[0] == "p" && known != tally.end()) known->second->hasHero = true;
    if (code[0] != "pf") continue;
    Ref<CardHeroStatusVo>& status = tally[pid];
    if (!status) {
      status = make<CardHeroStatusVo>();
      status->pid = pid;
    }
    status->card += count;
  }
}

// --- closing

bool TipAwardNew::isClickCanClose() const { return currentEnterTime && loop.realTime - currentEnterTime > delayClick; }

void TipAwardNew::CloseUI() {
  // A popup that shows its close button ignores the countdown here and waits for that button.
  if (!asksToClose()) OnClickEnterClose();
}
void TipAwardNew::OnClickBack() {
  if (readUntil == loop.realTime) return;  // the end of a long touch isn't a tap
  if (IndexNumber < tipAwardNewCells.size()) {
    // The first tap shows the cells that are left, and a later one closes. With no delay the loop
    // in UpdateListPos runs to its end, and cancelling the timer keeps that end from being reached
    // twice.
    InvokeTime = 0;
    cancel(&TipAwardNew::UpdateListPos);
    return UpdateListPos();
  }
  if (asksToClose()) return;
  CloseUI();
  tip()->ViewUnblock();
}
void TipAwardNew::OnClickAgain() {
  if (!_vo || !isClickCanClose()) return;
  forgetShare();
  _vo->CB_Again(_vo->numAgain);
}
void TipAwardNew::OnClickEnterClose() {
  if (!isClickCanClose()) return;
  stays = 0;
  forgetShare();
  tip()->ViewUnblock();
  view->Close();
  std::string boxes;
  for (const std::string& entry : stra) {
    const Ref<Base_item> item = make<CommonCellData>(Any(entry))->originData.as<Base_item>();
    // Gathers the boxes into one list with commas, the form that split takes apart. If there are
    // any, openBoxes receives CloseCB; otherwise it is called directly.
    if (item && item->type == Base_item::Type_Box) boxes += (boxes.empty() ? "" : ",") + entry;
  }
  const Callback<> then = _vo ? _vo->CloseCB : Callback<>();
  boxes.empty() ? then() : openBoxes(boxes, then);
}

void TipAwardNew::onDestroy() {
  Instance = nullptr;
  // Brings back awards that were hidden by onCovered.
  FuncPort::OnBeforeCloseUI();
  onGone();
  std::ranges::for_each(joined, greet);
  afterAwards();
}
