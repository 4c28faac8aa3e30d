// A result screen is a frame that holds one panel and one bar of buttons. Each is given the early record by Init, and the final one by
// Reset.
#pragma once
#include "battle/results/FightEndVo.h"
#include "engine/interface/widgets.h"

class FEStar;

// The names of its view files. Without a losing panel the winning one serves for both.
struct ResultViews {
  std::string uiWin, uiLose, uiBtn;
};

class FRBase : public Component {
 public:
  Ref<FightEndVo> vo;
  ResultViews views;
  bool hideBtn = false;  // until the panel calls ResetBtn

  virtual void Init(const Ref<FightEndVo>& record) { vo = record; }
  virtual void Reset(const Ref<FightEndVo>& record) { vo = record; }
  virtual void ResetBtn() {}
  virtual void SetNextBtn() {}
  virtual void RaiseBar() {}  // over the cover that takes every press while the line still asks
  virtual void Close() {}     // a button was pressed
  virtual void Refuse() {}    // the report is refused for good
};

class FRContent : public Component {
 public:
  static inline Ref<FRContent> Panel;  // the one on the screen
  Ref<FRBase> frBase;
  Ref<FightEndVo> vo;
  bool showsFigures = true;  // the battle's time, damage and car stand above it

  virtual void Init(const Ref<FightEndVo>& record) { vo = record; }
  virtual void Reset(const Ref<FightEndVo>& record) { vo = record; }
  virtual void Close() {}

  virtual void RefreshReward(const Json& /*reply*/) {}  // after an advertisement; null: he broke it off
  virtual void NextBtn() {}                             // he wants to see what it would bring
  virtual void OverBtn() {}                             // he collects after it
  virtual void GetDownAD() {}
  virtual void GetDownNoAD() {}

 protected:
  void ShowStars(const Ref<FEStar>& row, int count) const;  // a defeat has none
  void SetNextTwoBtn() const;                               // the bar's buttons after an advertisement
  void DropOverBtn() const;
  bool IsCollectedByBar() const;  // else its buttons only lead away
};

// A panel for one kind of record; any other leaves it empty.
template <class Vo> class ResultPanel : public FRContent {
 public:
  void Reset(const Ref<FightEndVo>& to) override {
    FRContent::Reset(to);
    if ((record = cast<Vo>(to))) View();
  }

 protected:
  virtual void View() = 0;
  Ref<Vo> record;
};

class FRBtn : public Component {
 public:
  Ref<FRBase> frBase;
  Ref<FightEndVo> vo;

  virtual void Init(const Ref<FightEndVo>& record) { vo = record; }
  virtual void Reset(const Ref<FightEndVo>& record) { vo = record; }
  virtual void ResetBtn() {}
  virtual void Close() {}
  virtual void SetNextBtn() {}
  virtual void SetNextTwoBtn() {}
  virtual void LeadHome() {}  // no answer will come
};

class ResultFrame : public FRBase {
 public:
  template <class Frame> static Ref<Frame> Open(const ResultViews& views, const Ref<FightEndVo>& vo, const Ref<SceneObject>& parent) {
    const Ref<Frame> frame = NewObject(parent)->template add<Frame>();
    frame->views = views;
    frame->Init(vo);
    return frame;
  }
  static void CloseShown();

  const Ref<FRContent>& content() const { return m_content; }
  const Ref<FRBtn>& btnCell() const { return btns; }

  void Init(const Ref<FightEndVo>& record) override;
  void Reset(const Ref<FightEndVo>& record) override;
  void ResetBtn() override;
  void SetNextBtn() override;
  void RaiseBar() override;
  void Close() override;
  void Refuse() override;
  void onDestroy() override { destroy(overLoader); }

 private:
  static Ref<SceneObject> NewObject(const Ref<SceneObject>& parent);
  bool ServesBoth() const { return views.uiLose.empty() || views.uiLose == views.uiWin; }
  Ref<Flow> PutSheet();
  void PutPanel(const std::string& name);
  void PutBar();
  Ref<FRContent> m_content;
  Ref<FRBtn> btns;
  Ref<SceneObject> overLoader;
};

class FightResultCommon : public ResultFrame {};
namespace Battles {
class FightResultCommon : public ResultFrame {};  // of the newer modes: its bar stays as it is after an advertisement
}  // namespace Battles

void reveal(const Ref<SceneObject>& block);  // shows it, fading in
