/*
 * Builds the small, short-lived popups: lines of text, banners, the box for a held icon, the tap
 * blocker, launch notices and explanations. Views take their data from the pipeline, while the
 * static helpers build boxes directly in a parent. Most motion is left to tweens, but the short
 * system text counts its own time in each frame, because it also depends on the page beneath it.
 * The held-icon box and the blocker are each kept in a file-wide reference, which allows one at a
 * time.
 */
#include "ui/tips/small.h"

#include <algorithm>

#include "data/general.h"
#include "data/items/holdings.h"
#include "data/shops/goods.h"
#include "data/table.h"
#include "engine/interface/screen.h"
#include "engine/motion/tween.h"
#include "engine/scene/loop.h"
#include "engine/sound/sound.h"
#include "services/Language.h"
#include "services/readingTime.h"
#include "ui/effects/small.h"
#include "ui/func/Func.h"
#include "ui/tips/TipDialog.h"
#include "ui/tips/TipPort.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewSwitcher.h"

DESCRIBE("TipSimpleVo", TipSimpleVo, void, content, isHidCancel);
DESCRIBE("TipSys_p2d", TipSys_p2d, ViewController);
DESCRIBE("TipManage", TipManage, ViewController);
DESCRIBE("Tip", Tip, void);
DESCRIBE("TipSimple", TipSimple, ViewController, txtContent, btnCancel, txtCancel, OnClickCancel, OnClickBack);
DESCRIBE("TipExplain", TipExplain, ViewController, txtTitle, txtContent);

static Ref<Flow> tipBox(const Component& in, std::string name) {
  const Ref<Flow> box = putRow(in, std::move(name), 10);
  box->ground = "tip";
  box->pad(28, 9, 28, 11);
  box->along = .5f;
  box->wish.minW = 240;
  box->wish.maxW = 780;
  box->blocksTouches = false;
  return box;
}
// Fades the box in while it rises by 24 units.
static void riseIn(const Ref<Box>& box) {
  // Position and alpha are set to their starting values first, so a box that is reused rises again
  // from the same place. Unscaled tweens keep their pace when game time is slowed or stopped.
  box->object().local.position = {0, -24, 0};
  box->alpha = 0;
  move(&box->object(), {}, .18, {.unscaled = true});
  tween(box, "alpha", 1, .18, {.unscaled = true});
}

// --- short texts

// Returns the text's distance from the top: above a popup's ribbon, or in the page's bar if the usual place would cover an input field.
static float topOfLine() {
  // The line normally occupies 174 to 226. Above a popup it goes 84 units over the box's top: a
  // top at 200 gives 116, one at 50 is held at 4, and one at 300 stays at 174.
  constexpr float usual = 174, ribbonAndLine = 84, least = 4, inBar = 10, line = 52, caption = 44;
  if (!display) return usual;
  screen.layout();  // the screen may have just changed
  const std::vector<Ref<Box>> shown = screen.hits({display->painter.screen.x / 2, 360});
  // A popup is recognised by a sibling named "dim" or "Dim" of a box under the probed point. The
  // dim itself is skipped, as its own position says nothing about where the popup begins.
  for (const Ref<Box>& box : shown) {
    const Ref<SceneObject> around = box->object().parent();
    const Ref<SceneObject> dim = around ? around->child(around->child("dim") ? "dim" : "Dim") : nullptr;
    if (dim && dim.get() != &box->object()) return std::clamp(box->at.y - ribbonAndLine, least, usual);
  }
  if (shown.empty()) return usual;
  // The 44 units above a field count as its caption. A field from 250 to 310 therefore starts at
  // 206, overlaps the line and sends the text to 10, while one that starts at 280 doesn't.
  const auto isCovered = [](const Ref<InputField>& field) {
    return field->reallyShown() && field->at.y - caption < usual + line && field->at.bottom() > usual;
  };
  return std::ranges::any_of(shown.back()->object().allBelow<InputField>(false), isCovered) ? inBar : usual;
}

void TipSys_p2d::UpdateUI() {
  if (!box) {
    object().box->blocksTouches = false;
    box = hang(tipBox(*object().box, "tip"), hangAt(.5f, 0, 0, 174));
    box->wish.hang.pivot = {.5f, 0};
    txtContent = putText(*box, "text", theme::text(24, 32), 3, .5f);
  }
  txtContent->text = Data();
  box->wish.hang.top = topOfLine();
  // A repeated call reuses the box, so the reading time starts again and the next frame looks for
  // the page afresh.
  timeReset = loop.realTime;
  hasPage = false;
  // The rise runs on the object and the fade on the box, so both need clearing before riseIn
  // starts new ones.
  killTweens(&box->object());
  killTweens(box.get());
  riseIn(box);
}
// The text disappears with its page. If the page closes within a moment, the text belongs to the page below.
void TipSys_p2d::onUpdate() {
  constexpr double fades = .24, atOnce = .6;
  const double reads = readingTime(txtContent->text);
  const bool isOpen = hasPage && page && page->object().active() && page->viewState == ViewState::Show;
  // Once the page has gone, the start time is moved back until .24 seconds are left: with 3
  // seconds to read, it becomes 2.76 seconds ago. This branch runs again in each following frame,
  // and the minimum keeps the earlier start. Without it the fade would begin anew every time and
  // never end.
  if (hasPage && !isOpen && loop.realTime - timeReset > atOnce) {
    timeReset = std::min(timeReset, loop.realTime - reads + fades);
  } else if (!isOpen) {
    page = topView();
    hasPage = bool(page);
  }
  const double left = reads - (loop.realTime - timeReset);
  // Alpha is set here only for the last .24 seconds, so the opening tween isn't disturbed before.
  // With .12 seconds left it is .5.
  if (left < fades) box->alpha = float(std::max(0., left / fades));
  if (left < 0) destroy(Ref<SceneObject>(&object()));
}

// --- the box while an icon is held down

static Ref<SceneObject> brief, blockerBox;

void TipBrief::Show(const Ref<SceneObject>& parent, const Ref<TipBriefVO>& vo) {
  // A second call changes nothing until Hide has cleared the reference.
  if (brief) return;
  const Ref<Flow> box = putColumn(*parent->box, "TipBrief", 6);
  box->ground = "tip";
  box->pad(24, 18, 24, 20);
  box->wish.w = 400;
  box->blocksTouches = false;
  putText(*box, "title", theme::strong(26, 32), 2, 0, vo->title);
  putText(*box, "content", theme::text(24, 30, theme::ash), 0, 0, vo->content);
  // The height depends on how the text wraps at this width, and is needed to place the box 44
  // units above the given position.
  const Vec2 size = box->size(400);
  const Vec2 canvas = display ? display->painter.screen : Vec2{1280, 720};
  // Keeps a margin of 8 around the box, which is 400 wide. On a canvas of 1280, x = 100 gives 8
  // and x = 1200 gives 872. The inner maximum keeps the upper bound from falling below the lower
  // one, which std::clamp requires.
  hang(box, hangAt(0, 0, std::clamp(vo->position.x - 200, 8.f, std::max(8.f, canvas.x - 408)),
                   std::clamp(vo->position.y - size.y - 44, 8.f, std::max(8.f, canvas.y - size.y - 8))));
  riseIn(box);
  brief = &box->object();
}
void TipBrief::Hide() { destroy(std::exchange(brief, nullptr)); }

// --- blocking taps

void Tip_Block::Show(const Ref<SceneObject>& parent) {
  // Calls aren't counted: after two of Show, a single Hide lifts the block.
  if (blockerBox) return;
  const Ref<Ground> ground = hang(put<Ground>(*parent->box, "TipBlock"), hangFull());
  ground->tint = ground->tint2 = Colour(0, 0);
  ground->stops = true;
  blockerBox = &ground->object();
}
void Tip_Block::Hide() { destroy(std::exchange(blockerBox, nullptr)); }
bool Tip_Block::isOn() { return blockerBox && blockerBox->active(); }

// --- banners

static Ref<Ground> banner(const Ref<SceneObject>& parent, bool isWin) {
  const Ref<SceneObject> in = parent ? parent : container(Layer::FrontTop);
  // A banner replaces the previous one in the same parent, so two results in quick succession
  // don't overlap.
  destroy(in->child("TipUpImg"));
  const Ref<Box> place = hang(put<Box>(*in->box, "TipUpImg"), hangAt(.5f, .36f), 480, 84);
  place->blocksTouches = false;
  if (isWin) hang(put<Beams>(*place, "light"), hangAt(.5f, .5f), 900, 900)->alpha = .7f;
  const Ref<Ground> ribbon = hang(put<Ground>(*place, "ribbon"), hangFull());
  ribbon->kit = "ribbon";
  ribbon->grey = !isWin;
  place->object().local.scale = {.6f, .6f, 1};
  scale(&place->object(), {1, 1, 1}, .25, {.ease = EaseType::easeOutBack, .unscaled = true});
  // The banner stays readable for 1.35 seconds and has faded out at 1.6.
  tween(Ref<Component>(place), "alpha", 0, .25, {.delay = 1.35, .unscaled = true});
  place->object().add<SpriteEff>();
  return ribbon;
}
void TipUpImg::ShowTip(const Ref<SceneObject>& parent, TipUpType type, bool isWin) {
  // For the two gem types the wording ignores isWin, which still decides the beams and the grey
  // ribbon. Callers have to pass both in agreement.
  const char* const said = type == TipUpType::GemPunching_Success ? "ui/socketOpened"
                           : type == TipUpType::GemPunching_Fall  ? "ui/socketFailed"
                           : isWin                                ? "ui/won"
                                                                  : "ui/lost";
  hang(putText(*banner(parent, isWin), "text", theme::title(44, 52, theme::vellum, 0x4A1010), 1, .5f, Language::DebugGet(said)),
       hangWide(0, 44, 10, 44));
}
void TipUpImg::ShowTip(const Ref<SceneObject>& parent, const std::string& picture, bool isWin) {
  hang(put<Image>(*banner(parent, isWin), "picture"), hangAt(.5f, .45f), 64, 64)->picture = picture;
}

// --- notices during the launch

static Ref<UIView> notice() { return UIViewManager::safeInstance() ? UIViewManager::FindPanel("TipSimple") : nullptr; }
void TipSimple::Reset(const Ref<TipSimpleVo>& vo) {
  // A notice that is already open takes the new data in place, so a series of launch messages
  // doesn't stack up.
  if (tellOpen("TipSimple", vo)) return;
  UIViewSwitcher::LoadToState("TipSimple", ViewState::Show,
                              {.parent = UIController::canvas("CanvasDialog"), .data = vo, .additional = true});
}
void TipSimple::Reset(const std::string& content, Callback<> onCancel) {
  const Ref<TipSimpleVo> vo = make<TipSimpleVo>();
  vo->content = content;
  vo->onCancel = std::move(onCancel);
  Reset(vo);
}
void TipSimple::UpdateUI() {
  setText(txtContent, Data()->content);
  setText(txtCancel, textOr("", "Popups/close", 95));
  ::show(btnCancel, !Data()->isHidCancel);
}
void TipSimple::Cancel() {
  const Ref<UIView> open = notice();
  // The data is fetched before the notice closes, and the reference keeps it alive for the
  // callback afterwards. If no notice is open, no callback runs.
  const Ref<TipSimpleVo> vo = open ? UIViewPipeline::Get("TipSimple").as<TipSimpleVo>() : nullptr;
  CloseDialog(open);
  if (vo) vo->onCancel();
}
// Closes the notice without running onCancel, unlike Cancel.
void TipSimple::UnActive() { CloseDialog(notice()); }

// --- gains and good news

Ref<Tip> Tip::put(const Component& in) {
  const Ref<Flow> line = hang(tipBox(in, "line"), hangAt(.5f, .5f));
  line->wish.h = 58;
  line->pad(28, 0, 28, 2);
  return line->object().add<Tip>();
}
void Tip::setData(const std::string& award) {
  const Ref<CommonCellData> shown = make<CommonCellData>(Any(award));
  // The cell hides its number because the count is written out beside the name.
  shown->hideNum = shown->hideLv = true;
  cell = CommonCell::Create(&object(), shown);
  cell->SetBorder(48);
  object().get<Flow>()->left = 10;
  // The clamp keeps the index within the six colours used here; a quality of 7 is shown like 5.
  putText(*object().box, "name", theme::text(24, 32, theme::qualityName[std::clamp(shown->quality, 0, 5)]), 1, 0, shown->name);
  putText(*object().box, "count", theme::number(24, 32), 1, 0, "×" + shortNumber(shown->num));
}
void Tip::setData(const Ref<GoodTipVO>& vo) {
  if (!vo->url.empty()) {
    const Ref<Image> head = ::put<Image>(*object().box, "head");
    head->wish.w = head->wish.h = 48;
    head->picture = "icon/head/" + vo->url;
    object().get<Flow>()->left = 10;
  }
  putText(*object().box, "info", theme::text(24, 32), 1, 0, vo->info);
}
void Tip::moveup(float by) {
  // The line's life is a chain of completions: 2.2 seconds of movement, .5 of fading, then its
  // destruction. A negative distance moves it the other way.
  move(&object(), object().local.position + Vec3{0, by, 0}, 2.2, {.ease = EaseType::linear})->onComplete.add(this, &Tip::MoveUpEnd);
  object().box->alpha = 0;
  tween(Ref<Component>(object().box), "alpha", 1, .18);
}
void Tip::MoveUpEnd() { tween(Ref<Component>(object().box), "alpha", 0, .5)->onComplete.add(this, &Tip::ValueUpEnd); }
void Tip::ValueUpEnd() {
  // Reported while the object still exists, since the next statement destroys it.
  onTweenComplete(this);
  destroy(Ref<SceneObject>(&object()));
}
void Tip::onDestroy() {
  // Lines of plain news have no cell.
  if (cell) cell->Clear();
}

void TipManage::OnBeforeShow() {
  object().box->blocksTouches = false;
  const Any given = GetPinelineData();
  if (const auto news = given.as<GoodTipVO>()) SetData(news);
  else SetData(given.json.text());
}
void TipManage::SetData(const std::string& awards) {
  if (sounds) sounds->play("GetPrizeTip");
  run(rise(awards));
}
// The text is taken by value, because the routine goes on across frames and a reference could
// outlive the caller's string.
Routine TipManage::rise(std::string awards) {
  std::vector<std::string> entries = split(awards);
  if (entries.size() > size_t(most)) entries.resize(size_t(most));
  for (const std::string& entry : entries) {
    guarded("award", [&] {
      const Ref<Tip> line = Tip::put(*object().box);
      line->setData(entry);
      line->object().local.position.y = -110;
      line->moveup(360);  // makes room for the next one
    });
    // A line covers 360 units in 2.2 seconds, so about 65 in this pause. That is just more than
    // its height of 58; a shorter pause, a slower rise or a taller line would make neighbours
    // overlap.
    co_await seconds(.4);
  }
}
void TipManage::SetData(const Ref<GoodTipVO>& vo) {
  const Ref<Tip> line = Tip::put(*object().box);
  line->setData(vo);
  // News drifts the opposite way to awards, from 208 to 58.
  line->object().local.position.y = 208;
  line->moveup(-150);
}

// --- explanations

void TipExplain::UpdateUI() {
  static const Table<Base_explain> explanations{"base_explain"};
  const Ref<Base_explain> row = explanations.first([&](const Base_explain& each) { return each.eid == Data(); });
  // An unknown eid leaves both texts as they were.
  if (!row) return;
  std::string content = row->content;
  // This explanation contains placeholders that are filled from the exchange table. For a row with
  // id 2 and num 50, "#num2$" becomes "50". The closing "$" keeps id 1 from matching the start of
  // "#num12$".
  if (Data() == 12)
    for (const Ref<Base_point_exchange>& each : Base_point_exchange::table.all())
      content = replaced(replaced(content, "#num" + text(each->id) + "$", text(each->num)), "#exchange" + text(each->id) + "$",
                         text(each->exchange));
  setText(txtTitle, row->name);
  setText(txtContent, Func::GetNameRichText(content));
}
