// Widgets that wait for the server.
#pragma once
#include "engine/interface/widgets.h"

// Right after its request is sent: the button stays down and takes no press until the answer is there, whatever that is. Where a second tap
// would throw away what the first has brought, it stays so for some seconds more, until he has seen it.
void holdUntilAnswered(const Ref<Button>& button, double further = 0);

// What follows when a countdown has run out: renewsPage, or something of its own, {this, &Manito::load}.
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

// What a countdown says: "d/h/m/s" as in Func::dateFormat, maybe within a text that has "{0}"; or a function's words, the last time for 0.
struct TimeLeft {
  TimeLeft(const char* format = "h:m:s", std::string around = {}) : format(format), around(std::move(around)) {}
  template <class F> requires std::is_convertible_v<F, std::string (*)(int64_t)> TimeLeft(F say) : say(say) {}
  std::string operator()(int64_t left) const;

 private:
  std::string format, around;
  std::string (*say)(int64_t left) = nullptr;
};

// Counts down to a server time. What follows does so once for each end: when the server's clock is a little behind and names the same end
// again, nobody asks again. Until 0: there is nothing to count, and the text stays.
void countdown(const Ref<Text>& label, int64_t until, Follows then, TimeLeft words = {});
inline void stopCountdown(const Ref<Text>& label) { countdown(label, 0, renewsPage); }
