// Buttons that wait for a reply, and countdowns.
#pragma once
#include "engine/interface/widgets.h"

// Call it right after a request: the button stays down and can't be pressed until the reply has come. further: holds the button for so many
// more seconds. Use it if a second tap would throw away what the player has just got.
void holdUntilAnswered(const Ref<Button>& button, double further = 0);

// The action at the end of a countdown: renewsPage, or a call such as {this, &Manito::load}.
constexpr struct RenewsPage {
} renewsPage;
class Follows {
 public:
  Follows(RenewsPage = {}) {}
  Follows(Callback<> own) : own(std::move(own)) {}
  template <class C, class F> Follows(C* owner, F run) : own(owner, run) {}
  void operator()(const Component& label) const;

 private:
  Callback<> own;
};

// The text of a countdown: a format of Func::dateFormat such as "d/h/m/s", perhaps inside a text with "{0}". Or a function of the seconds
// left.
struct TimeLeft {
  TimeLeft(const char* format = "h:m:s", std::string around = {}) : format(format), around(std::move(around)) {}
  template <class F> requires std::is_convertible_v<F, std::string (*)(int64_t)> TimeLeft(F say) : say(say) {}
  std::string operator()(int64_t left) const;

 private:
  std::string format, around;
  std::string (*say)(int64_t left) = nullptr;
};

// Counts down to a time of the server. `then` runs once for each end, even if the server's clock is a little behind and sends the same end
// again. until 0: there is no countdown, and the text stays.
void countdown(const Ref<Text>& label, int64_t until, Follows then, TimeLeft words = {});
inline void stopCountdown(const Ref<Text>& label) { countdown(label, 0, renewsPage); }
