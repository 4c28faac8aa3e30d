// The red dots of the friends page: a friend request, or a large bouquet.
#include "features/friends/SocialBLL.h"
#include "features/friends/flowers/flowers.h"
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

// Large bouquets that the player hasn't looked at.
struct Node_Flowers : Node_Social {
  using Node_Social::Node_Social;
  bool GetSelfRed() override { return Port_RedMessageV2::GetRedStatus(friends::unreadBouquets); }
};

const RedBranch friendDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  const Ref<Node_Red> social = root.add<Node_Social>("social");
  social->add<Node_SocialAddFriends>("friend");
  social->add<Node_Flowers>("flowers");
  socials()->OnFriendValueChange.add(&reds, [] { redV2()->AddCacheUpdate("social"); });
}};

}  // namespace
