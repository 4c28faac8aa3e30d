// The first scene of every run, and the one after a logout. It asks the launch service whether the player may play.
#pragma once
#include "assets/AssetBundleUpdate.h"
#include "engine/interface/widgets.h"
#include "ui/tips/TipDialogVo.h"

class Launch : public Component {
 public:
  static void start();  // the program's first scene
  static Ref<Launch> I() { return instance; }

  static inline bool isEnterGame = false;     // the login screen has been shown: any later launch follows a logout
  static inline bool isShowBtnChange = true;  // the login screen offers to change the account
  static inline bool CanPlay = false;
  static inline std::string closed;  // why nobody may play now; shown by the login screen
  static inline Event<> onClosed;

  Ref<Text> txtVersion;
  Ref<SceneObject> shareSDK;
  Ref<AssetBundleUpdate> assetBundleUpdate;
  Ref<SceneObject> tipParent;  // parent of ViewAnswer's dialog

  void InitStart();
  // Asks the launch service once, and calls `then` even if it doesn't answer. The login screen may open meanwhile.
  static void askLaunchService(Callback<> then = {});
  static void SetGameData(const std::string& openid, const std::string& sessionkey);  // stores the account after a login

  // These do nothing unless the launch scene is open.
  static void ViewDialogTop(const Ref<TipDialogVo>& vo);
  static void ViewRetry(const std::string& content, Callback<> onEnter, const std::string& btnName = {}, bool isAlwaysShow = false);
  static void ViewAnswer(const std::string& content, Callback<> onEnter, Callback<> onCancel = {}, Callback<> onCancelEmpty = {});
  static void ViewAnswerVO(const Ref<TipDialogVo>& vo);

  void onCreate() override;
  void onDestroy() override;

 private:
  Routine InitCanPlayGame(int run);
  static bool takeReply(const std::string& body);
  void ViewFailure(int status);
  static void ViewVersion(const std::string& version);
  static inline Ref<Launch> instance;
  int stateRun = 0;  // number of the latest request: older ones end
};
