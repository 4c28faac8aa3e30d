// A result screen is a frame with one panel and one bar of buttons. Init gives them the early record, and Reset the final one.
#pragma once
#include "battle/results/FightEndVo.h"
#include "engine/interface/widgets.h"

class FEStar;

// The view files of a result screen. Without uiLose, uiWin is also used for a defeat.
struct ResultViews {
  std::string uiWin, uiLose, uiBtn;
};

class FRBase : public Component {
 public:
  Ref<FightEndVo> vo;
  ResultViews views;
  bool hideBtn = false;  // after the reply, the buttons wait until the panel calls ResetBtn

  virtual void Init(const Ref<FightEndVo>& record) { vo = record; }
  virtual void Reset(const Ref<FightEndVo>& record) { vo = record; }
  virtual void ResetBtn() {}
  virtual void SetNextBtn() {}
  virtual void RaiseBar() {}  // above the cover that blocks all presses while a request is repeated
  virtual void Close() {}     // called before FightResult::OnResultBtn
  virtual void Refuse() {}    // called when the server has refused the report for good
};

class FRContent : public Component {
 public:
  static inline Ref<FRContent> Panel;  // the one on the screen
  Ref<FRBase> frBase;
  Ref<FightEndVo> vo;
  bool showsFigures = true;  // the battle's time, the damage and the wagon's life are shown above it

  virtual void Init(const Ref<FightEndVo>& record) { vo = record; }
  virtual void Reset(const Ref<FightEndVo>& record) { vo = record; }
  virtual void Close() {}

  virtual void RefreshReward(const Json& /*reply*/) {}  // called after an advertisement; null: the player broke it off
  virtual void NextBtn() {}                             // shows what an advertisement would bring
  virtual void OverBtn() {}                             // collects the awards after an advertisement
  virtual void GetDownAD() {}
  virtual void GetDownNoAD() {}

 protected:
  void ShowStars(const Ref<FEStar>& row, int count) const;  // does nothing after a defeat
  void SetNextTwoBtn() const;                               // shows the buttons that follow an advertisement
  void DropOverBtn() const;
  bool IsCollectedByBar() const;  // false: the bar's buttons only lead away
};

// A panel for one kind of record. With any other, it stays empty.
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
  virtual void LeadHome() {}  // shows only the way home, because the server has refused the report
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
class FightResultCommon : public ResultFrame {};  // for the newer modes: its buttons stay the same after an advertisement
}  // namespace Battles

void reveal(const Ref<SceneObject>& block);  // shows it, fading in
