// The emojis of a duel. The player picks some, and the opponent's appear by chance after certain events. Nothing leaves the device.
#pragma once
#include "engine/interface/blocks.h"
#include "engine/scene/messages.h"

class EmojiContrl : public Box {
 public:
  Ref<Button> btnEmoji;
  Ref<SceneObject> Emojilist;
  std::vector<Ref<Image>> EmojiArr;
  Ref<Image> showEmoji, showEmojiEeney;  // in the player's bubble, and in the opponent's

  void Click();
  void EmojiClick(const Ref<Image>& em);
  void OnEmoji(const Message& message);
  void onCreate() override;
  void onUpdate() override;

 private:
  Ref<Image> putBubble(std::string name, const Hang& where);
  void putList();
  float ownLeft = 0, enemyLeft = 0;  // seconds left for each bubble
};
