// The banner over the town with the latest world line, one row at a time. Only another horn can replace a line sent with a horn.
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
  float scrollTime = 5;  // seconds for each row
  int scrollNum = 0;     // rows still to come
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
  Ref<Box> room;        // keeps the banner's place on the main screen while the banner shows a horn's message above the windows
  float positionY = 0;  // where it is scrolling to
};

}  // namespace chat
