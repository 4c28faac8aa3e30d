// A row of awards, each a small picture with a short count: strip->setData("gold:12000,i_1101:5");
#pragma once
#include "ui/cells/holders.h"

class CellItemListTD : public Component {
 public:
  Ref<Flow> contCell;
  Ref<ListTDCell> cell;
  bool isMiddle = false;  // centres a short row
  int numMiddle = 2;      // a row of up to so many entries is short

  void setData(const std::string& awards, char at = ',');  // does nothing while hidden
};

// Returns an entry of an award text as cells show it: dresses one by one, without those that the main role can't wear.
std::vector<std::string> entriesShownFor(const std::string& entry);
