// Chat lines that fly over the screen from right to left.
#pragma once
#include "engine/interface/widgets.h"

namespace chat {

class ChatFly : public Box {
 public:
  std::vector<Ref<Text>> ShowCells, unShowCells;  // the labels in flight, and the free ones
  void sendChatFly(const std::string& msg);
  void onLate() override;
  static Ref<ChatFly> over(const Component& view);  // a layer that covers the view
};

}  // namespace chat
