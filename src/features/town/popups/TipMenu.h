// The menu that opens when the player taps another one, such as in the chat:  tip()->ViewTipMenu(vo).
#pragma once
#include "engine/core/question.h"
#include "engine/scene/scene.h"

namespace town {

struct TipMenuData : Object {
  std::string uid;
  Ref<SceneObject> positionTranform;       // what was tapped: the menu opens beside it
  bool isLeftPivot = true;                 // the menu opens to the right of it
  Callback<> clickEnterCb;                 // called before the chat or the flowers open
  Callback<> sendFlowerCb, privateChatCb;  // called when the flowers or the chat close
};

// Answered by friends and chat.
namespace social {
extern Question<std::string()> friendIds;  // "1001,1005"
extern Question<bool(const std::string& uid)> isBlack;
inline Question<bool(const std::string& uid, bool tell)> mayBefriend;
inline Question<bool(bool tell)> mayBlock;
extern Question<void(Callback<> then)> askLists;  // loads friends and blocked players again
inline Question<void(const std::string& uid, Callback<> done, Callback<> closed)> privateChat, askFriendship, sendFlowers, addBlack,
    endFriendship;
}  // namespace social

}  // namespace town
