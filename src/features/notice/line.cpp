// Shows the player the state of the connection: a request under way, a refusal, or a lost connection.
#include "engine/core/answer.h"
#include "framework/GlobalData.h"
#include "launch/Launch.h"
#include "net/SocketController.h"
#include "platform/KestruneSDK.h"
#include "services/GameVO.h"
#include "services/Singleton.h"
#include "ui/tips/TipPort.h"
#include "ui/views/Loader.h"
#include "ui/views/asking.h"

static Ref<TipDialogVo> retry;  // the question whether to reconnect; withdrawn once connected
static void withdrawRetry() {
  if (tip()) tip()->withdraw(retry);
}

// Reconnects. On the cover it first asks for the server's port again, unless that is fixed: a restart may have changed it.
static void seekAgain() {
  const Callback<> seek{forever(), [] { Singleton::Instance()->delayConnect(); }};
  if (GameVO::isGaming || GlobalData::I()->worldPort) return seek();
  Loader::Show(.2f);
  Launch::askLaunchService(seek);
}

static const Answer answersLine[]{
    {showLoading, [](float after) { Loader::Show(after); }},
    {hideLoading, [] { Loader::Hide(); }},
    {resetLoader, [] { Loader::reset(); }},
    {lineConnecting, [] { return SocketServer::connecting() && SocketServer::isWaiting(); }},
    {lineConnected, [] { return SocketServer::connected(); }},
    {showTip,
     [](const std::string& text) {
       if (tip() && !hasPlayerRead(text)) tip()->ViewSys(text);
     }},
    {showDialog,
     [](const std::string& text) {
       if (tip() && !hasPlayerRead(text)) tip()->ViewDialogTop(text);
     }},
    {showSystemError,
     [](const std::string& text) {
       if (tip())
         tip()->ViewSysErr(text, {forever(), [] {
                                    if (KestruneSDK::Instance()) KestruneSDK::Instance()->logout(true);
                                  }});
     }},
    {askRetry,
     [](const std::string& text, const std::string& button) {
       if (!tip() || tip()->isUnread(retry)) return;
       const Ref<TipDialogVo> asked = tip()->ViewRetry(text, {forever(), [] { seekAgain(); }}, button);
       if (!std::exchange(retry, asked)) SocketServer::handlers("local_connect").add(forever(), [] { withdrawRetry(); });
     }},
};
