// What a page asks by itself: as it opens or another tab is chosen, in the replies to that, and when a clock of its own has run down.
// Where the realm fails to answer, such a question is asked again once the player has put the word away. A page that wasn't answered
// three times in a row since it opened closes; one that stands goes on asking. What the player pressed is his to press again.
#pragma once
#include "net/refusal.h"
#include "ui/views/UIView.h"

Watch pageOf(const Component& piece);  // const Asking own{.page = pageOf(*this)};

// "Back" while he waits for what he has pressed: the replies count, but lead to no page. His next presses do nothing, so that what he has
// paid for finds the page that shows it; only where the realm stays silent for too long they lead out. False: nothing holds him.
bool giveUpPressed();
bool comesLate();  // such a reply is being handled

void pageOpens(const Ref<UIView>& page);  // anew: nothing that it asks is answered yet
bool wasRead(const std::string& why);     // he knows it already: it answers a question that was asked again
