// The first scene of every run, and the one that the player comes back to after a logout: it asks the launch service whether he may
// play, and has dialogs of its own before there is any other screen.
#pragma once
#include "assets/AssetBundleUpdate.h"
#include "engine/interface/widgets.h"
#include "ui/tips/TipDialogVo.h"

class Launch : public Component {
 public:
  static void start();  // the program's first scene
  static Ref<Launch> I() { return instance; }

  static inline bool isEnterGame = false;     // the login's cover was there: from now on every launch is a return
  static inline bool isShowBtnChange = true;  // the cover may offer another account
  static inline bool CanPlay = false;
  static inline std::string closed;  // why nobody may play just now, for the cover to tell
  static inline Event<> onClosed;

  Ref<Text> txtVersion;
  Ref<SceneObject> shareSDK;
  Ref<AssetBundleUpdate> assetBundleUpdate;
  Ref<SceneObject> tipParent;  // where questions stand

  void InitStart();
  static void askAnew(Callback<> then = {});  // may he still play, and where? He may be on the cover before it is there
  static void SetGameData(const std::string& openid, const std::string& sessionkey);  // somebody logged in

  // Nothing happens where no launch scene is open.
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
  int stateRun = 0;  // of the request: an older one ends when there is a newer
};
