/*
 * Moves a line of text across a box and starts the next one when it has left. Strip looks for a
 * new text when the server's second changes, takes it from its repeated list and fades in or out
 * depending on whether there is something to show. Note does the same for the town, but falls back
 * on the queue in NotePort when nothing is repeated, and it also drives that port's schedule.
 */
#include "features/notice/Note.h"

#include "data/OpenFunc.h"
#include "engine/scene/loop.h"
#include "features/notice/NotePort.h"
#include "services/Singleton.h"
#include "ui/views/UIViewController.h"

namespace notice {

DESCRIBE("RunningText", RunningText, Box, words, speed);
DESCRIBE("zelq.ui.note.Strip", Strip, void, main, txtMain);
DESCRIBE("zelq.ui.note.Note", Note, Strip);

static constexpr Look runningLook = theme::text(24, 32, theme::brassLight);

void RunningText::begin(std::string next) {
  words = replaced(std::move(next), "\n", " ");
  // The width is measured with the look used for painting, because it decides when the text is
  // outside. In a box of 400, a text of 200 has to move 600 units, which takes 300 frames at a
  // speed of 2.
  width = writing.size(words, runningLook).x;
  gone = 0;
}

void RunningText::paint(Painter& to) {
  if (isIdle()) return;
  // The painter's state is put back at the end, or whatever is painted next would be clipped to
  // this box, too.
  const Painter::State before = to.now;
  to.clip(at);
  writing.draw(words, runningLook, {at.right() - gone, at.y, width + 2, at.h}, 0, .5f);
  to.now = before;
}

// --- strips

void Strip::onCreate() {
  main->alpha = 0;
  object().box->blocksTouches = false;
}

void Strip::loop(const std::vector<std::string>& texts) {
  if (texts.empty()) return;
  looped = texts;
  curIndex = 0;
  ViewContainer(true);
  // An empty text makes the strip idle at once, so the first text of the list replaces a running
  // one without waiting. The call below names Strip's own version, which skips the conditions that
  // Note adds.
  txtMain->begin("");
  Strip::eachSecond();
}

void Strip::eachSecond() {
  if (loops() && txtMain->isIdle()) txtMain->begin(looped[curIndex++ % looped.size()]);
}

void Strip::onUpdate() {
  constexpr float fadeTime = .25f;
  // However many frames a second has, this runs once for it. If the clock jumps by several
  // seconds, it still runs once.
  if (const int now = Singleton::curServerTime(); std::exchange(curTime, now) != now) eachSecond();
  const float by = ::loop.realDelta / fadeTime;
  main->alpha = std::clamp(main->alpha + (loops() || !txtMain->isIdle() ? by : -by), 0.f, 1.f);
  show(main, main->alpha > 0);
}

bool Note::isOpen() { return OpenFunc::IsOpen(BtnFuncCellType::p跑马灯); }

void Note::eachSecond() {
  if (!notes()) return;
  std::deque<std::string>& waiting = notes()->listWait;
  // A repeated list goes before the queue. While the function is closed, nothing is taken out, so
  // waiting texts are kept.
  if (txtMain->isIdle() && (loops() || !waiting.empty()) && isOpen()) {
    if (loops()) Strip::eachSecond();
    else {
      txtMain->begin(waiting.front());
      waiting.pop_front();
    }
  }
  // The schedule goes on even while a text is running, and what falls due then joins the queue.
  notes()->runSchedule();
}

namespace {

// A strip for other screens, which give it a list of texts: tip()->ShowNotePanel(given(texts), place)
class NotePanel : public ViewController {
 public:
  Ref<Strip> strip;

  void OnBeforeShow() override {
    std::vector<std::string> texts;
    const Any data = GetPinelineData();
    for (const Json& words : data.json.items()) texts.push_back(words.text());
    // If the data holds a list of this type, it replaces the texts read from the JSON.
    if (const auto list = data.as<Given<std::vector<std::string>>>()) texts = list->value;
    ResetData(texts);
  }
  void ResetData(const std::vector<std::string>& texts) { strip->loop(texts); }
};
DESCRIBE("zelq.ui.note.NotePanel", NotePanel, ViewController, strip);

}  // namespace
}  // namespace notice
