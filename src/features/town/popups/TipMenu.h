// What can be done with another player, beside his name:  tip()->ViewTipMenu(vo).
#pragma once
#include "engine/core/question.h"
#include "engine/scene/scene.h"

namespace town {

struct TipMenuData : Object {
  std::string uid;
  Ref<SceneObject> positionTranform;       // what was tapped: the menu stands beside it
  bool isLeftPivot = true;                 // at its right
  Callback<> clickEnterCb;                 // before a chat or flowers begin
  Callback<> sendFlowerCb, privateChatCb;  // when those close
};

// Of friends and chat.
namespace social {
extern Question<std::string()> friendIds;  // "1001,1005"
extern Question<bool(const std::string& uid)> isBlack;
inline Question<bool(const std::string& uid, bool tell)> mayBefriend;
inline Question<bool(bool tell)> mayBlock;
extern Question<void(Callback<> then)> askLists;  // of friends and of the blocked, anew
inline Question<void(const std::string& uid, Callback<> done, Callback<> closed)> privateChat, askFriendship, sendFlowers, addBlack,
    endFriendship;
}  // namespace social

}  // namespace town
