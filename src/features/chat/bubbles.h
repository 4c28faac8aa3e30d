// The shapes in which a chat line is shown.
#pragma once
#include <deque>

#include "engine/interface/blocks.h"
#include "features/chat/records.h"
#include "ui/views/templates.h"

namespace chat {

void setSaid(const Ref<Text>& label, std::string markup);  // shows a player's words, which checks of the game's texts skip
bool IsShowMsg(const ChatData& line);                      // false: a call to the team boss at a level where bots help

// A line with its speaker's face and name. The player's own lines are on the right.
class Balloon : public Component {
 public:
  Ref<Flow> sides, words, header, background;
  Ref<Cell> headIcon;
  Ref<Image> sysHeader;
  Ref<Text> nameText, lvText, timeText, curText;
  float widthMax = 640;  // the text's greatest width
  ChatData line;
  Sender sender;

  void onCreate() override;
  virtual void CreateChatBubble(const ChatData&) {}
  virtual void OnPointerClick() {}
  virtual void OnClickJump() {}

 protected:
  void SetName(bool isOwn);
  void SetText(bool withLink);
};

// A line in the world's or the guild's channel, or from the herald.
class ChatBubble : public Balloon {
 public:
  enum Link { worldBoss = 1, room = 6, guild = 7 };
  void CreateChatBubble(const ChatData& said) override;
  void OnPointerClick() override;
  void OnClickJump() override;

 private:
  void askForGuild();
  void CB_ToGuild(const Json& reply);
  void enterRoom() const;
};

// A line on the older form of the private page (ChatPrivate), which has a name tab for each partner. A tap on the face opens a menu for the
// player who wrote it.
class ChatBubbleN : public Balloon {
 public:
  void CreateChatBubble(const ChatData& said) override;
  void OnPointerClick() override;
};

// A line in a private conversation.
class ChatPrivateContent : public Balloon {
 public:
  void CreateChatBubble(const ChatData& said) override;
  void OnPointerClick() override;
  void OnClickJump() override;
};

// A plain line, "name: words", for the folded window.
class ChatBubblePC : public Component {
 public:
  Ref<Text> curText;
  void CreateChatBubble(const ChatData& said);
};

void openMenuOf(const std::string& uid, const Ref<SceneObject>& beside);  // does nothing for the player's own name

// Returns the bubble for a list's next line, at its end: a new one, or the oldest if the list is full.
template <class Bubble> Ref<Bubble> nextBubble(std::deque<Ref<Bubble>>& all, SceneObject& content, size_t most = ChatConfig::ChatNum,
                                               const Type& kind = *Described<Bubble>::type) {
  if (all.size() < most) return all.emplace_back(putPart(kind, &content)->template get<Bubble>());
  const Ref<Bubble> oldest = all.front();
  all.pop_front();
  oldest->object().setIndex(int(content.children().size()) - 1);
  return all.emplace_back(oldest);
}

// Keeps a list of lines at the newest, unless the player has scrolled back.
class ScrollController : public Component {
 public:
  bool sticks = true;
  void onCreate() override;
  void onLate() override;
};
inline bool isAtEnd(const Scroll& list) { return list.scroll >= list.furthest() - 1; }
inline void followNewest(const Ref<Scroll>& list) { list->object().getOrAdd<ScrollController>()->sticks = true; }

}  // namespace chat
