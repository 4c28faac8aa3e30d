// Nothing lies over a page that opens: other pages close, and the way back leads to them. A popup that has led there stands aside until he
// comes back from that page. One that came by itself, as a prize does, stays.
#pragma once
#include "ui/views/UIView.h"

void makeWay(const UIView& page);                        // it is about to show
void comeBack(const std::vector<std::string>& history);  // pages that aren't in it any more were left
void forgetThoseAside();                                 // he has gone to the town
