#include "ui/blocks/waiting.h"

#include "engine/scene/loop.h"
#include "net/SocketServer.h"
#include "services/Singleton.h"
#include "ui/func/Func.h"
#include "ui/views/asking.h"
#include "ui/views/renewal.h"

namespace {
class AnswerAwaited : public Component {
 public:
  std::string call;
  double further = 0;
  void onUpdate() override {
    if (!SocketServer::unanswered(call) && (further -= loop.realDelta) <= 0) enable(false);
  }
  void onDisable() override {
    if (const Ref<Button> button = object().get<Button>()) button->held = false;
  }
};

class Countdown : public Component {
 public:
  int64_t until = 0, followed = 0;
  bool hasRun = false;  // the player has seen it run
  Follows then;
  TimeLeft words;
  void onEnable() override {
    cancel(&Countdown::step);
    if (until) every(1, &Countdown::step, 0, Clock::real);
  }
  void step() {
    constexpr int behind = 3;  // seconds by which the clocks can differ. If the end is further back, the player never saw the countdown run
    const int64_t left = until - Singleton::curServerTime();
    setText(object().get<Text>(), words(std::max<int64_t>(left, 0)));
    hasRun |= left > -behind;
    if (left > 0) return;
    cancel(&Countdown::step);
    const int64_t end = std::exchange(until, 0);
    if (std::exchange(hasRun, false) && std::exchange(followed, end) != end) after(1, &Countdown::follow, Clock::real);
  }
  void follow() {  // runs a second later, when the server's clock has reached the end, too
    const Asking own{.page = pageOf(*this)};
    const Follows now = then;  // a copy, as it may start the next countdown
    now(*this);
  }
};
}  // namespace
DESCRIBE("AnswerAwaited", AnswerAwaited, void);
DESCRIBE("Countdown", Countdown, void);

void holdUntilAnswered(const Ref<Button>& button, double further) {
  if (!button || !button->object().active() || !SocketServer::unanswered(SocketServer::lastCall())) return;
  const Ref<AnswerAwaited> awaited = button->object().getOrAdd<AnswerAwaited>();
  awaited->call = SocketServer::lastCall();
  awaited->further = further;
  awaited->enable(true);
  button->held = true;
}

void Follows::operator()(const Component& label) const { own ? own() : renewSoon(label); }

std::string TimeLeft::operator()(int64_t left) const {
  if (say) return say(left);
  const std::string time = Func::dateFormat(format, left);
  return around.empty() ? time : ::format(around, time);
}

void countdown(const Ref<Text>& label, int64_t until, Follows then, TimeLeft words) {
  if (!label) return;
  const Ref<Countdown> clock = label->object().getOrAdd<Countdown>();
  clock->until = until;
  clock->then = std::move(then);
  clock->words = std::move(words);
  clock->hasRun = false;
  if (until) clock->step();
  clock->onEnable();
}
