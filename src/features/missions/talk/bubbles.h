// A speech bubble that types its line.
#pragma once
#include "features/missions/talk/RunTalkDialog.h"

namespace missions {

// The typewriter is a component of the same object, created on first use, so both are shown and
// hidden together.
class TalkPoPoCellV3 : public Component {
 public:
  Ref<Text> txt_Talk, txt_TalkR;
  Ref<SceneObject> jianTouTip;  // the arrow: the player can continue
  // False from the start of a fade until its tween completes.
  bool isAlphaEnd = true;

  // Only the line is used here; the name and the side are ignored.
  void setText(const std::string& name, const std::string& line, bool isLeft);
  bool isCanNext() const { return isTalkEnd; }
  void OnClickNext() { runTalk()->OnClickNext(); }
  void OnClickStrEnd() { runTalk()->OnClickStrEnd(); }
  virtual void resetAll();

  void Show(float time) { fade("valueToShowUpdate", time); }
  void HideMoveTo(float x, float y, float time);
  void moveTo(float startX, float startY, float endX, float endY, float time, float delay);

  void onCreate() override { show(jianTouTip, false); }
  void onStart() override;

 protected:
  void draw();
  void clearLine();
  // The current line, kept so that onStart can type one that was set earlier. Empty means a
  // cleared bubble.
  std::string str;
  Callback<> talkEndCB, moveEndCB;

 private:
  Ref<RunTalkDialog> runTalk();
  void endOfLine();
  void fade(const char* message, float time);
  bool isTalkEnd = true, isFirstStart = true;
};

}  // namespace missions
