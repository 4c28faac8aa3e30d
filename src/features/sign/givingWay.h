// An open sign-in lets the popup of a new level or function step in front of it, but only the first.
#pragma once

namespace sign {

void giveWay();   // such a popup has come
void comeBack();  // and has gone

}  // namespace sign
