// What a page asks by itself: as it opens or another tab is chosen, in the replies to that, and when a clock of its own has run down.
// Where the realm fails to answer, such a question is asked again once the player has put the word away. A page that wasn't answered
// three times in a row since it opened closes; one that stands goes on asking. What the player pressed is his to press again.
#pragma once
#include "ui/views/UIView.h"

// As long as it stands, whatever is asked is the page's own question:   PageAsks own(*this); api(this, "Dart.toteEnd", …);
class PageAsks {
 public:
  explicit PageAsks(const Component& piece);  // of the page
  explicit PageAsks(Ref<UIView> page);
  ~PageAsks();
  PageAsks(const PageAsks&) = delete;

 private:
  const Ref<UIView> before;
};

// As long as it stands, whatever is asked has to arrive, as a fight's result or a paid order does: it is asked again until it is answered,
// whatever is on the screen by then.
class UntilAnswered {
 public:
  UntilAnswered();
  ~UntilAnswered();
  UntilAnswered(const UntilAnswered&) = delete;

 private:
  const bool before;
};
// "Back" while he waits for what he has pressed: the replies count, but lead to no page. His next presses do nothing, so that what he has
// paid for finds the page that shows it; only where the realm stays silent for too long they lead out. False: nothing holds him.
bool giveUpPressed();
bool comesLate();  // such a reply is being handled

void pageOpens(const Ref<UIView>& page);  // anew: nothing that it asks is answered yet
bool wasRead(const std::string& why);     // he knows it already: it answers a question that was asked again
