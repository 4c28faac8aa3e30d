// The friends' red dot: somebody asks to be one.
#include "features/friends/SocialBLL.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace {

struct Node_Social : Node_Of<BtnFuncCellType::h好友> {
  using Node_Of::Node_Of;
  bool GetSelfRed() override { return redV2()->GetServerIDStatus(RedNodeType::Social); }
};
struct Node_SocialAddFriends : Node_Social {
  using Node_Social::Node_Social;
  bool GetSelfRed() override { return Node_Social::GetSelfRed() || !socials()->MakeFriend_Notice().empty(); }
};

const RedBranch friendDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  root.add<Node_Social>("social")->add<Node_SocialAddFriends>("friend");
  socials()->OnFriendValueChange.add(&reds, [] { redV2()->AddCacheUpdate("social"); });
}};

}  // namespace
