// A page that stands is as true as one just opened. As the day turns, as he rises or buys rubies, and where a countdown on it has run out,
// it looks anew: it does what it does when he comes back to it, and he doesn't see it half begun. His tab, his place in the lists and what
// he has typed stay, and it waits until nothing lies over the page and nothing is owed to it. Every page and every popup has this by
// itself, but for celebrations. Who needs something gentler says so:
//   object().getOrAdd<LooksAnew>()->then = {this, &RollCall::ask};
#pragma once
#include "engine/interface/tabs.h"
#include "ui/views/UIView.h"

class LooksAnew : public Component {
 public:
  Callback<> then;
  bool isQuestion = false;
  void soon();  // once all of the reply that says so is applied
  void onCreate() override;
  void onLate() override;

 private:
  struct Left;
  void look();
  void settle();
  void follow(const Touch& touch);
  void close();
  Ref<Left> left;      // how he had the page
  size_t words = 0;    // that stood on it
  double wholeBy = 0;  // as long as fewer do, the last picture stays, but no longer
};

void goesOn(Component& page);                                    // it shows nothing of the day, and would lose what he has begun
void endsWithDay(Component& popup, bool does = true);            // it asks by what was true when it opened: a yes would do something else
bool closeQuestions();                                           // those popups, when what they offer has changed; true: there were any
void lookAnew(const Component& piece);                           // its page, soon
void lookAnewAt(Component& piece, std::string_view kindOfPush);  // when others have done something that it shows: "SocialApply"
