/*
 * Lets players share a picture and reports the outcome. Share() stores the callback and opens the
 * SDK's list of platforms; OnShareResultHandler() receives the result as text. Only a finished
 * share goes on to the game server through shareApi(), and the callback then gets the server's
 * reply.
 */
#include "platform/BrimletSDK.h"

#include "engine/scene/loop.h"
#include "net/api.h"
#include "platform/NativeSide.h"

DESCRIBE("BrimletSDK", BrimletSDK, void, OnShareResultHandler, ShareTest);

static Ref<BrimletSDK> shareKit;

Ref<BrimletSDK> BrimletSDK::Instance() {
  if (!shareKit) shareKit = create("BrimletSDK")->add<BrimletSDK>();
  return shareKit;
}
void BrimletSDK::onStart() {
  // One component stays: a second one removes itself, while one that starts before Instance() was
  // called registers itself.
  if (shareKit && shareKit.get() != this) return destroy(Ref<SceneObject>(&object()));
  shareKit = this;
  keep(&object());
  nativeSide().call("BrimletSDK", "submitPolicyGrantResult", {true});
}

void BrimletSDK::Share(int which, const std::string& title, const std::string& info, const std::string& urlImg, Shared then) {
  // There is room for one share at a time: the next one replaces `id` and `cb`.
  id = which;
  cb = std::move(then);
  Share(title, info, urlImg);
}

static Json sharedPicture(const std::string& title, const std::string& info, const std::string& urlImg) {
  return {{"title", title}, {"text", info}, {"imageUrl", urlImg}, {"shareType", 2}};
}
// Shows the SDK's list of platforms. 100, 100: its place on the screen.
static void showPlatforms(const Json& content) { nativeSide().call("BrimletSDK", "ShowPlatformList", {content.dump(), 100, 100}); }

void BrimletSDK::Share(const std::string& title, const std::string& info, const std::string& urlImg) {
  showPlatforms(sharedPicture(title, info, urlImg));
}

void BrimletSDK::ShareTest() {
  Json content = sharedPicture("test title", "this is a test string.", "https://wall.example/test.png");
  content.set("hashtag", "Test Share Image HashTag.");
  content.set("quote", "Test Quote.");
  showPlatforms(content);
}

void BrimletSDK::shareApi() {
  // `cb` is emptied before it is called, so the callback may start another share.
  api(this, "Share.shareAw", {{"id", id}}, [this](const Json& reply) { std::exchange(cb, {})(true, reply); });
}
void BrimletSDK::OnShareResultHandler(const std::string& text) {
  const Json result = Json::parse(text);
  const int state = as<int>(result["state"]);
  // A state other than 1, 2 or 3 leaves `cb` waiting.
  if (state == 1) shareApi();
  else if (state == 2) std::exchange(cb, {})(false, {{"meg", result["msg"].text()}});
  else if (state == 3) std::exchange(cb, {})(false, {{"meg", "cancel"}});
}
