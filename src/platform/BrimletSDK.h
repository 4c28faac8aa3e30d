// The share SDK: players get a reward for sharing a picture and a text.
#pragma once
#include "engine/scene/scene.h"

class BrimletSDK : public Component {
 public:
  using Shared = Callback<bool, const Json&>;  // true and the server's reply, or false and {"meg": why}
  static Ref<BrimletSDK> Instance();           // created on first use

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
