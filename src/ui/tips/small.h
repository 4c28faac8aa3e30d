// The small popups: short texts, the box while an icon is held down, rising lines that list what was gained.
#pragma once
#include "engine/interface/blocks.h"
#include "ui/cells/CommonCell.h"
#include "ui/tips/TipDialogVo.h"
#include "ui/views/UIViewController.h"

// A short text, one at a time. It stays for as long as it takes to read, but not longer than its page.
class TipSys_p2d : public UIViewController<std::string> {
 public:
  void UpdateUI() override;
  void onUpdate() override;

 private:
  Ref<Flow> box;
  Ref<Text> txtContent;
  Ref<UIView> page;
  bool hasPage = false;
  double timeReset = 0;
};

struct TipBrief {
  static void Show(const Ref<SceneObject>& parent, const Ref<TipBriefVO>& vo);
  static void Hide();
};
struct Tip_Block {  // blocks all taps
  static void Show(const Ref<SceneObject>& parent);
  static void Hide();
  static bool isOn();
};
enum class TipUpType { GemPunching_Success = 2, GemPunching_Fall };
struct TipUpImg {  // a banner after a success or a failure, with a word or a picture
  static void ShowTip(const Ref<SceneObject>& parent, TipUpType type, bool isWin);
  static void ShowTip(const Ref<SceneObject>& parent, const std::string& picture, bool isWin);
};

// A notice during the launch, one at a time.
class TipSimple : public UIViewController<TipSimpleVo> {
 public:
  Ref<Text> txtContent, txtCancel;
  Ref<Button> btnCancel;
  static void Reset(const Ref<TipSimpleVo>& vo);
  static void Reset(const std::string& content, Callback<> onCancel = {});
  static void Cancel();    // closes the notice as if its button were pressed
  static void UnActive();  // closes the notice without calling onCancel
  void UpdateUI() override;
  void OnClickCancel() { Cancel(); }
  void OnClickBack() {
    if (!Data()->isHidCancel) Cancel();
  }
};

// Lists what was gained, line after line, or shows one line of good news.
class TipManage : public UIViewController<> {
 public:
  static constexpr int most = 10;
  void SetData(const std::string& awards);
  void SetData(const Ref<GoodTipVO>& vo);
  void OnBeforeShow() override;

 private:
  Routine rise(std::string awards);
};
class Tip : public Component {  // a line of TipManage
 public:
  static Ref<Tip> put(const Component& in);
  Callback<Ref<Tip>> onTweenComplete;
  Ref<CommonCell> cell;
  void setData(const std::string& award);
  void setData(const Ref<GoodTipVO>& vo);
  void moveup(float by);
  void MoveUpEnd();
  void ValueUpEnd();
  void onDestroy() override;
};

class TipExplain : public UIViewController<int> {
 public:
  Ref<Text> txtTitle, txtContent;
  void UpdateUI() override;
};
