// Repeats requests that a page makes by itself: as it opens, when a tab is chosen, in the replies to these, and when its countdown ends.
// If the server can't answer one, it is sent again once the player has closed the message. A new page closes after three failures; one that
// was answered before keeps asking. What the player has pressed for is repeated only with `Asking::insists`, such as a paid order.
#pragma once
#include "net/refusal.h"
#include "ui/views/UIView.h"

Watch pageOf(const Component& piece);  // the page of a piece, for the page's own requests: const Asking own{.page = pageOf(*this)};

// Handles "back" while the player waits for a reply: the reply still counts, but opens no page. If it was paid for, "back" does nothing, so
// that its page is there to show it. False: nothing to wait for, or the server is silent for too long, so "back" works as usual.
bool giveUpPressed();
bool isReplyGivenUp();  // true while such a reply is handled

void forgetAnswers(const Ref<UIView>& page);  // for a page that opens: it counts as new
bool hasPlayerRead(const std::string& why);   // a repeated request has failed again for this reason
