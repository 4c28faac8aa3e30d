// Makes room for a page that opens. Other pages above it close, and "back" leads to them. A popup that the player has used is set aside
// until they leave the page. A popup that came by itself, such as a prize, stays.
#pragma once
#include "ui/views/UIView.h"

void makeWay(const UIView& page);                               // call it before the page is shown
void showPopupsAgain(const std::vector<std::string>& history);  // those whose page has left the history
void destroyPopupsSetAside();                                   // as the player goes to the town
