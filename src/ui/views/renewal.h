// Keeps open pages current: renew() runs again when the day changes, when the player gains a level or buys rubies, and when a countdown on
// the page ends. It waits until nothing covers the page, no finger is down and no reply is due.
#pragma once
#include "ui/views/UIView.h"

void renewSoon(const Component& piece);                 // renews its page, or the piece alone if it has a renewBy
void renewAt(Component& piece, std::string_view push);  // renews it at each push of this kind: "SocialApply"
void renewBy(Component& piece, Callback<> ask);         // renews this piece apart from its page: renewBy(*this, {this, &RollCall::ask});
