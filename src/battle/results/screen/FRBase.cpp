/*
 * Builds the result screen and passes the battle's record through it. Open replaces any result
 * already shown; Init puts in the sheet with its panel and then the bar of buttons, and Reset
 * later gives both the final record. The panel comes before the bar in Init, Reset and Close.
 * Panels reach the bar through frBase, and the static Panel refers to the panel on the screen.
 */
#include "battle/results/screen/FRBase.h"

#include "battle/results/screen/FRBtnCommon.h"
#include "battle/results/screen/FRTip.h"
#include "battle/results/screen/widgets.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "battle/session/ModePolicy.h"
#include "engine/interface/blocks.h"
#include "engine/motion/tween.h"
#include "services/Language.h"
#include "ui/views/templates.h"

DESCRIBE("FRContent", FRContent, void, showsFigures);
DESCRIBE("M.Battle.UI.FightResultCommon", FightResultCommon, void);
DESCRIBE("M.Battle.Battles.Common.FightResultCommon", Battles::FightResultCommon, void);

void reveal(const Ref<SceneObject>& block) {
  if (!block) return;
  show(block, true);
  block->box->alpha = 0;
  tween(Ref<Component>(block->box), "alpha", 1, 0.3);
}

// --- panels

void FRContent::ShowStars(const Ref<FEStar>& row, int count) const {
  if (row && vo->win && count >= 0) row->SetData(count);
}

// Null for the frame in Battles, which is a different class from the global FightResultCommon.
// DropOverBtn and SetNextTwoBtn therefore do nothing there.
static Ref<FRBtnCommon> barOf(const Ref<FRBase>& frame) {
  const Ref<FightResultCommon> common = cast<FightResultCommon>(frame);
  return common ? cast<FRBtnCommon>(common->btnCell()) : nullptr;
}

// Accepts both kinds of frame, unlike barOf. While a panel's first Reset runs, the bar still has
// the list of its countdown, so the answer is false then.
bool FRContent::IsCollectedByBar() const {
  const Ref<ResultFrame> frame = cast<ResultFrame>(frBase);
  const Ref<FRBtnCommon> bar = frame ? cast<FRBtnCommon>(frame->btnCell()) : nullptr;
  return bar && std::ranges::count(bar->listBtnData, ResultBtnState::GetDownNoAD, &BtnData::state);
}

void FRContent::DropOverBtn() const {
  if (const Ref<FRBtnCommon> bar = barOf(frBase)) bar->SubBtn(ResultBtnState::OverADGetDown);
}

void FRContent::SetNextTwoBtn() const {
  if (const Ref<FRBtnCommon> bar = barOf(frBase)) bar->SetNextTwoBtn();
}

// --- the frame

static Ref<SceneObject> shownResult;

// shownResult is emptied before the old object is destroyed, and Panel is cleared so that it
// doesn't go on referring to a panel that has been closed.
void ResultFrame::CloseShown() {
  destroy(std::exchange(shownResult, nullptr));
  FRContent::Panel = nullptr;
}

Ref<SceneObject> ResultFrame::NewObject(const Ref<SceneObject>& parent) {
  CloseShown();
  shownResult = create("FightResult", parent);
  if (parent) hang(shownResult->add<Box>(), hangFull());
  else shownResult->add<Canvas>();
  return shownResult;
}

static Ref<SceneObject> copyOfView(const std::string& name, const Component& in) {
  const Ref<SceneObject> original = name.empty() ? nullptr : viewTemplate(name);
  if (!original) return nullptr;
  const Ref<SceneObject> copy = instantiate(original, &in.object());
  copy->name = name + "(Clone)";
  copy->setActive(true);
  return copy;
}

// Returns whether the title is "Victory". A fight that always counts as won also needs all enemies beaten.
static bool isVictory(const FightEndVo& end) {
  const std::optional<FieldState>& field = GameInfo::outcome().field;
  const bool countsAnyway = GameInfo::kind().as<FightStartEndless>() || GameInfo::descriptor().fightEndType == FightEndRule::AlwaysWon;
  return end.win && (!countsAnyway || (field && field->foesLeft.empty()));
}

Ref<Flow> ResultFrame::PutSheet() {
  const Ref<Ground> dim = hang(put<Ground>(*this, "dim"), hangFull());
  dim->tint = dim->tint2 = Colour(0x070B0E, .74f);
  dim->stops = true;
  reveal(&dim->object());

  const Ref<Flow> stand = hang(putColumn(*this, "stand"), hangAt(.5f, .5f, 0, -28));
  const bool won = isVictory(*vo);
  if (won) hang(put<Beams>(*stand, "light"), {{.5f, 0}, {.5f, 0}, {.5f, .5f}, 0, -100}, 1700, 1700)->wish.behind = true;
  const Ref<Flow> sheet = putColumn(*stand, "frame", 14);
  sheet->ground = "frame";
  sheet->wish.w = 760;
  sheet->pad(48, 76, 48, 34);

  const Ref<Ground> ribbon = hang(put<Ground>(*sheet, "ribbon"), hangAt(.5f, 0, 0, -14), 454, 74);
  ribbon->kit = "ribbon";
  ribbon->grey = !vo->win;
  // A win with enemies left, in a fight that always counts as won, gets the neutral title, and so
  // does a defeat without a view of its own. The ribbon's grey follows vo->win alone, so the first
  // of these has a coloured ribbon.
  const std::string title = won ? say("Result/victory") : vo->win || views.uiLose.empty() ? say("Result/over") : say("Result/defeat");
  hang(putText(*ribbon, "title", theme::title(44, 52, theme::vellum, 0x4A1010), 1, .5f, title), hangWide(0, 44, 4, 44));

  stand->object().local.scale = {.92f, .92f, 1};
  scale(&stand->object(), {1, 1, 1}, theme::popupTime);
  reveal(&stand->object());
  return sheet;
}

// Puts the stars above the ribbon, and moves the sheet down for them.
static void raiseStars(const FEStar& stars, Flow& sheet) {
  stars.object().setParent(&sheet.object());
  hang(Ref<Box>(stars.object().box), {{.5f, 0}, {.5f, 0}, {.5f, 1}, 0, -22});
  sheet.parentBox()->wish.hang.top = 28;
}

void ResultFrame::PutPanel(const std::string& name) {
  const Ref<Flow> sheet = PutSheet();
  const Ref<SceneObject> panel = copyOfView(name, *sheet);
  // Panel and frBase are both set before the panel's Init, so it can use them there. If the view
  // has no FRContent, the sheet shows just the figures.
  FRContent::Panel = m_content = panel ? panel->get<FRContent>() : nullptr;
  if (!m_content || m_content->showsFigures) putPart<BattleFigures>(&sheet->object())->object().setIndex(0);
  if (!m_content) return;
  if (const Ref<FEStar> stars = panel->getBelow<FEStar>(); stars && vo->win) raiseStars(*stars, *sheet);
  m_content->frBase = this;
  m_content->Init(vo);
}

void ResultFrame::PutBar() {
  const Ref<SceneObject> bar = copyOfView(views.uiBtn, *this);
  if (!bar) return;
  hang(Ref<Box>(bar->box), hangAt(.5f, 1, 0, -32));
  btns = bar->get<FRBtn>();
  btns->frBase = this;
  btns->Init(vo);
}

void ResultFrame::Init(const Ref<FightEndVo>& record) {
  vo = record;
  // Without uiWin there is a bar but no panel, and Reset and Close then do nothing.
  if (!views.uiWin.empty()) PutPanel(vo->win || ServesBoth() ? views.uiWin : views.uiLose);
  PutBar();
  const Ref<FRTip> music = vo->win ? Ref<FRTip>(object().add<FRTipWin>()) : object().add<FRTipLost>();
  music->Reset(vo);
}

void ResultFrame::Reset(const Ref<FightEndVo>& record) {
  vo = record;
  if (!m_content || !btns) return;
  // RaiseBar may have moved the bar to another canvas, so it is brought back first. The panel is
  // reset before the bar, so it can still set hideBtn, which the bar reads in its own Reset.
  btns->object().setParent(&object());
  m_content->Reset(vo);
  btns->Reset(vo);
}

// Replaces the result by an empty one. A message has already shown why the server refused the report.
void ResultFrame::Refuse() {
  const auto nothing = make<FightEndCommonVo>();
  nothing->failureCause = say("Result/refused");
  constexpr const char* panel = "FEFailureCommon";
  // Open destroys the shown result, which is this frame, so nothing of it may be used afterwards.
  // LeadHome gives the new bar its way out at once, without waiting for a Reset.
  Open<FightResultCommon>({panel, panel, views.uiBtn}, nothing, object().parent())->btnCell()->LeadHome();
}

void ResultFrame::ResetBtn() {
  if (btns && vo) btns->ResetBtn();
}

void ResultFrame::SetNextBtn() { btns->SetNextBtn(); }

void ResultFrame::RaiseBar() {
  constexpr int justAboveLoader = 1010;
  // Created without a parent, so it doesn't go away with the frame's object; onDestroy has to
  // remove it.
  overLoader = create("OverLoader");
  overLoader->add<Canvas>()->order = justAboveLoader;
  btns->object().setParent(overLoader);
}

void ResultFrame::Close() {
  if (!m_content || !btns) return;
  m_content->Close();
  btns->Close();
}
