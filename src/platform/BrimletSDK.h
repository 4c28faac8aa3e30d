// The share kit: the player shows others a picture and a text, and is rewarded for it.
#pragma once
#include "engine/scene/scene.h"

class BrimletSDK : public Component {
 public:
  using Shared = Callback<bool, const Json&>;  // the server's reply; else {"meg": why not}
  static Ref<BrimletSDK> Instance();           // made when there is none

  void Share(int id, const std::string& title, const std::string& info, const std::string& urlImg, Shared then);
  void Share(const std::string& title, const std::string& info, const std::string& urlImg);
  void ShareTest();
  void OnShareResultHandler(const std::string& text);  // {"state": 1 done, 2 failed, 3 cancelled, "msg"}
  void onStart() override;

 private:
  void shareApi();
  int id = 0;
  Shared cb;
};
