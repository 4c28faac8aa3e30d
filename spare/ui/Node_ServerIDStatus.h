// A rule made of others: red while the server's number is lit and each of its conditions holds.
#pragma once
#include <algorithm>

#include "ui/badges/Port_RedMessageV2.h"

class Node_ServerIDStatus : public Node_Red {
 public:
  // 0: no number of the server's; Normal: no function locks it.
  explicit Node_ServerIDStatus(std::string name, int serverID = 0, BtnFuncCellType isOpenType = BtnFuncCellType::Normal)
      : Node_Red(std::move(name)), serverID(serverID), isOpenType(isOpenType) {}

  Node_ServerIDStatus& AddChild(const Ref<Node_Red>& condition) {
    childNodes.push_back(condition);
    return *this;
  }  // not into the tree

  bool SetOpenSelf() override { return isOpenType == BtnFuncCellType::Normal || redV2()->IsOpen(isOpenType); }
  bool GetSelfRed() override {
    if (serverID && !redV2()->GetServerIDStatus(serverID)) return false;
    return std::ranges::all_of(childNodes, [](const Ref<Node_Red>& condition) { return condition->GetSelfRed(); });
  }

 private:
  int serverID;
  BtnFuncCellType isOpenType;
  std::vector<Ref<Node_Red>> childNodes;
};
