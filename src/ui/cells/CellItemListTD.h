// A strip of awards, each a small picture with its shortened count: strip->setData("gold:12000,i_1101:5");
#pragma once
#include "ui/cells/holders.h"

class CellItemListTD : public Component {
 public:
  Ref<Flow> contCell;
  Ref<ListTDCell> cell;
  bool isMiddle = false;  // a short strip stands in the middle
  int numMiddle = 2;      // the most entries of a short one

  void setData(const std::string& awards, char at = ',');  // while it is hidden it stays as it is
};

// The entries for which one of an award text stands: with a count, and of dresses those that the main role can wear.
std::vector<std::string> entriesShownFor(const std::string& entry);
