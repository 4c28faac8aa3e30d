// Portraits of other players and their heroes.
#pragma once
#include "ui/cells/CommonCell.h"

// A hero, or anything else that a cell can show, without level and quality.
class SocialInfoRole : public Component {
 public:
  Ref<CommonCell> commonCell;
  const Any& Data() const { return data; }
  void Data(Any record);

 private:
  Any data;
};

struct SocialFriendInfo;

namespace friends {
void showAvatar(const Ref<Cell>& head, int avatar, int lv = 0);
void showLeader(const Ref<Cell>& head, const SocialFriendInfo& player);  // shows the portrait in the dress worn now, or else the avatar
}  // namespace friends
