// Speech bubbles: one that types its line, the same with name plates, and a column of them as in a chat.
#pragma once
#include "features/missions/talk/RunTalkDialog.h"

namespace missions {

class TalkPoPoCellV3 : public Component {
 public:
  Ref<Text> txt_Talk, txt_TalkR;
  Ref<SceneObject> jianTouTip;  // the arrow: he may go on
  bool isAlphaEnd = true;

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
  std::string str;
  Callback<> talkEndCB, moveEndCB;

 private:
  Ref<RunTalkDialog> runTalk();
  void endOfLine();
  void fade(const char* message, float time);
  bool isTalkEnd = true, isFirstStart = true;
};

class TalkPoPoCellV2 : public TalkPoPoCellV3 {
 public:
  Ref<SceneObject> nameObjMe, nameObjNpc;
  Ref<Text> txt_NameMe, txt_NameNpc;

  void setText(const std::string& name, const std::string& line, bool isLeft, Callback<> talkEnd = {}, Callback<> moveEnd = {});
  void resetAll() override;
  void valueToShowUpdate(float alpha) { object().box->alpha = alpha; }
  void onStart() override { Show(.4f); }

 private:
  void showName(const std::string& name, bool isLeft);
};

class TalkPoPoV2 : public Component {
 public:
  Ref<TalkPoPoCellV2> cellRes;
  void addOneData(bool isLeft, const std::string& name, const std::string& line) { cellRes->setText(name, line, isLeft); }
  bool isCandNext();  // a line that is still being typed is completed instead
  void OnClickNext() { cellRes->OnClickNext(); }
  void resetAll() { cellRes->resetAll(); }
};

class TalkPoPoCell : public Component {
 public:
  Ref<Text> txt;
  float maxW = 300;     // of a line before it wraps
  bool isAutio = true;  // as wide as its text; else always the widest
  void setText(const std::string& line, bool isLeft);
};

class TalkPoPo : public Component {
 public:
  Ref<TalkPoPoCell> cellRes;
  std::vector<Ref<TalkPoPoCell>> list;
  void addOneData(bool isLeft, const std::string& line);
  void setMoveY();  // to the newest
  void onCreate() override { show(cellRes, false); }
};

}  // namespace missions
