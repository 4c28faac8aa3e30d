// For talks that stand as in a chat: one bubble that is filled again and again, and a column of them.
#pragma once
#include "features/missions/talk/bubbles.h"
#include "spare/missions/TalkPoPoCellV2.h"

namespace missions {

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
