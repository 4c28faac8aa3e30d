/*
 * Covers the screen in three ways while something is awaited. Loader builds its cover at the first
 * Show(), blocks taps at once and lets a timer bring the hourglass. Hide() takes the cover away,
 * but during a connection attempt it only notes the wish in isloading, and onLate() carries it out
 * later. LoaderUI has a cover of its own with optional words, and LoadProgressUIv2 looks up the
 * name for the loading picture.
 */
#include "ui/views/Loader.h"

#include "data/database.h"
#include "data/general.h"
#include "data/table.h"
#include "engine/scene/loop.h"
#include "ui/views/Localize.h"
#include "ui/views/UIController.h"

DESCRIBE("Loader", Loader, void, loaderObj, loaderTextObj);
DESCRIBE("LoadProgressUIv2", LoadProgressUIv2, LoadProgressUI, txtIcon);

Question<bool()> lineConnecting;
Question<bool()> lineConnected([] { return true; });

// A turning hourglass. The screen behind it darkens slowly, so that short waits don't flicker.
namespace {
class Turning : public Symbol {
 public:
  double since = 0;
  void onEnable() override {
    since = loop.realTime;
    // Sets the alpha before the first picture, which would otherwise show the darkness of the last
    // time.
    onUpdate();
  }
  void onUpdate() override {
    // Half a turn per second, so a full one takes 2 seconds. Real time keeps it turning when the
    // game's clock stands.
    turn = float(std::fmod(loop.realTime * 180, 360));
    // The whole parent fades in, shade and sign together: .1 seconds after it appears alpha is
    // .25, and from .4 seconds on it is 1.
    parentBox()->alpha = std::min(1.f, float(loop.realTime - since) / .4f);
  }
};
}  // namespace
DESCRIBE("Turning", Turning, Symbol);

static Ref<SceneObject> spinner(const Box& in, std::string name) {
  const Ref<Ground> shade = hang(put<Ground>(in, std::move(name)), hangFull());
  shade->tint = shade->tint2 = Colour(theme::night, .5f);
  shade->stops = true;
  const Ref<Turning> sign = hang(put<Turning>(*shade, "sign"), hangAt(.5f, .5f), 72, 72);
  sign->symbol = "sands-of-time";
  return &shade->object();
}

void Loader::Show(double delayTime) {
  if (!instance) {
    const Ref<SceneObject> object = create("Loader", UIController::canvas("CanvasTop"));
    const Ref<Ground> cover = hang(object->add<Ground>(), hangFull());
    // Invisible, but it takes the taps while the hourglass below it is still hidden.
    cover->tint = cover->tint2 = Colour(0, 0);
    cover->stops = true;
    instance = object->add<Loader>();
    instance->loaderObj = spinner(*cover, "turning");
    instance->loaderTextObj = &hang(putText(*instance->loaderObj->box, "text", theme::text(), 1, .5f), hangAt(.5f, .5f, 0, 52))->object();
    instance->loaderTextObj->add<Localize>()->term = "Cover/wait";  // translates it each time it is shown
  }
  instance->object().setActive(true);
  instance->setAfterTimeShow(delayTime);
}
void Loader::Hide() {
  if (instance) instance->setLoaderHide();
}
void Loader::reset() { Hide(); }

void Loader::setAfterTimeShow(double delayTime) {
  // A second Show() starts the wait again: with 1.5 seconds each, calls at 0 and 1 bring the
  // hourglass at 2.5.
  cancel(&Loader::setShowLoader);
  isloading = true;
  ::show(loaderObj, false);
  after(delayTime, &Loader::setShowLoader, Clock::real);
}
void Loader::setShowLoader() {
  ::show(loaderObj, true);
  ::show(loaderTextObj, LoadProgressUI::showLoad);
}
void Loader::setLoaderHide() {
  isloading = false;
  // The cover and its timer stay as they are, so the hourglass can still appear while the
  // connection is being made.
  if (lineConnecting()) return;
  cancel(&Loader::setShowLoader);
  ::show(loaderObj, true);
  object().setActive(false);
}
// Does what Hide() had to put off until the connection is there.
void Loader::onLate() {
  // A Show() in the meantime has set isloading again, and the hiding that was put off lapses.
  if (!isloading && lineConnected()) setLoaderHide();
}

void LoaderUI::SetLoaderUIShowHide(bool show, const std::string& words) {
  static Ref<SceneObject> object;
  static Ref<Text> label;
  if (!object && !show) return;
  if (!object) {
    object = spinner(*UIController::canvas("CanvasTop")->box, "LoaderUI");
    const Ref<Flow> plate = hang(putColumn(*object->box, "plate"), {{.5f, .5f}, {.5f, .5f}, {.5f, 0}, 0, 48});
    plate->ground = "tip";
    plate->pad(24, 12, 24, 12);
    label = putText(*plate, "text", theme::text(), 2, .5f);
  }
  ::show(object, show);
  setText(label, words);
  ::show(label->parentBox(), !words.empty());
}

void LoadProgressUIv2::SetIconText() {
  if (!configuration().isOpen()) return setText(txtIcon, "");  // the first loading screen comes before the tables
  // "a/b/town" gives "town". Without a slash, rfind gives npos, and npos + 1 is 0, so the whole
  // name stays.
  const std::string picture = showIcon ? showIcon->picture.substr(showIcon->picture.rfind('/') + 1) : "";
  static const Table<Base_loadScene> places{"base_loadscene"};
  const Ref<Base_loadScene> place = places.first([&](const Base_loadScene& row) { return row.pic == picture; });
  setText(txtIcon, place ? place->name : "");
}
void LoadProgressUIv2::onEnable() {
  acSetIconText = {this, &LoadProgressUIv2::SetIconText};
  LoadProgressUI::onEnable();
}
void LoadProgressUIv2::onDestroy() {
  LoadProgressUI::onDestroy();
  acSetIconText = {};
}
