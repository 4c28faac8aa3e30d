// The banner over the town with what is just being said to the world, a row of it at a time. One that was cried out gives way to no other.
#pragma once
#include "engine/interface/widgets.h"
#include "features/chat/records.h"

namespace chat {

class ChatWorldScroll : public Component {
 public:
  static inline Ref<ChatWorldScroll> instance;
  Ref<Image> sign;
  Ref<Text> txtName, txtContent;
  Ref<Scroll> rectContent;
  float scrollTime = 5;  // for each row
  int scrollNum = 0;     // rows that are still to come
  bool isHorn = false, isHide = false;

  static void Open();
  void OnReceivedWorld(const ChatData& line);
  void OnShowUserSend(const ChatData& line) { OnReceivedWorld(line); }
  void SetHorn(const ChatData& line);
  void SetScrollShowHide(bool isShow);
  void onUpdate() override;

 private:
  bool mayShow() const;
  void begin(const ChatData& line);
  void nextRow();
  Ref<Box> room;        // keeps the banner's place on the main screen while it hangs above that
  float positionY = 0;  // where it is scrolling to
};

}  // namespace chat
