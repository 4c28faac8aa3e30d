// The sign-in popup hides while the popup of a new level or function is open, but only for the first one.
#pragma once

namespace sign {

void giveWay();   // call it when the popup of a new level or function opens
void comeBack();  // call it when the popup has closed

}  // namespace sign
