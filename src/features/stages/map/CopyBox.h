// The star boxes of a chapter of the story.
#pragma once
#include "ui/stages/StarBoxBar.h"

namespace story {

class CopyBox : public StarBoxBar {
 public:
  void setData(int chapter, int type);

 private:
  void toJava(int index) override;
  void cbSever(const Json& reply);
  int partID = 0, copyType = 1;
};

// A mark on a chapter that has a star box to open.
class Cell_CopyBoxTip : public Component {
 public:
  int chapter = 0, copyType = 1;
  void updataUI(int type);
  void onCreate() override;
};

}  // namespace story
