// An open page is as true as one just opened: its renew() runs again when the day turns, when the player gains a level or buys rubies, and
// when a countdown on it ends. It waits until nothing covers the page, no finger is down and no reply is due.
#pragma once
#include "ui/views/UIView.h"

void renewSoon(const Component& piece);                 // its page, or the piece alone if it asks for itself
void renewAt(Component& piece, std::string_view push);  // the same at each push by which others change what it shows: "SocialApply"
void renewBy(Component& piece, Callback<> ask);         // a piece that asks for itself: renewBy(*this, {this, &RollCall::ask});
