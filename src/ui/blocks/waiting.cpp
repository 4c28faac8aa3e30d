#include "ui/blocks/waiting.h"

#include "net/SocketServer.h"
#include "ui/func/Func.h"
#include "ui/views/asking.h"

namespace {
class AnswerAwaited : public Component {
 public:
  std::string call;
  void onUpdate() override {
    if (!SocketServer::unanswered(call)) enable(false);
  }
  void onDisable() override {
    if (const Ref<Button> button = object().get<Button>()) button->held = false;
  }
};

class AskAtEnd : public Component {
 public:
  int64_t until = 0, asked = 0;
  Callback<> ask;
  void ended() {  // a moment later, so that the server's clock has got there too
    if (std::exchange(asked, until) != until) after(1, &AskAtEnd::askNow, Clock::real);
  }
  void askNow() {
    const PageAsks own(*this);
    Callback<>{ask}();
  }
};
}  // namespace
DESCRIBE("AnswerAwaited", AnswerAwaited, void);
DESCRIBE("AskAtEnd", AskAtEnd, void);

void holdUntilAnswered(const Ref<Button>& button) {
  if (!button || !button->object().active() || !SocketServer::unanswered(SocketServer::lastCall())) return;
  const Ref<AnswerAwaited> awaited = button->object().getOrAdd<AnswerAwaited>();
  awaited->call = SocketServer::lastCall();
  awaited->enable(true);
  button->held = true;
}

void countdownThenAsk(const Ref<Text>& label, int64_t until, Callback<> ask, std::string format, std::string pattern) {
  if (!label) return;
  const Ref<AskAtEnd> end = label->object().getOrAdd<AskAtEnd>();
  end->until = until, end->ask = std::move(ask);
  countdown(label, until, {end.get(), &AskAtEnd::ended}, std::move(format), std::move(pattern));
}
