// A page that stands is as true as one just opened. As the day turns, and where a countdown on it has run out, it looks anew: it does what
// it does when he comes back to it. His tab, his place in the lists and what he has typed stay, and it waits until nothing lies over the
// page and nothing is owed to it. Every page has this by itself. Who needs something gentler says so:
//   object().getOrAdd<AsDayTurns>()->then = {this, &RollCall::ask};
// So does a popup that shows what holds for the day, which has it only then:   object().getOrAdd<AsDayTurns>();
#pragma once
#include "engine/interface/tabs.h"
#include "ui/views/UIView.h"

class AsDayTurns : public Component {
 public:
  Callback<> then;
  void soon();  // once all of the reply that says so is applied
  void onCreate() override;

 private:
  struct Left;
  void look();
  void settle();
  Ref<Left> left;  // how he had the page
};

void goesOn(Component& page);                                    // it shows nothing of the day, and would lose what he has begun
void lookAnew(const Component& piece);                           // its page, soon
void lookAnewAt(Component& piece, std::string_view kindOfPush);  // when others have done something that it shows: "SocialApply"
