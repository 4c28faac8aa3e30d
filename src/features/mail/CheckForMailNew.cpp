// Asks for new mails from time to time, while the player is in the town.
#include "data/Base_init.h"
#include "data/OpenFunc.h"
#include "data/player/UserPort.h"
#include "features/mail/MailBLL.h"
#include "net/refusal.h"
#include "services/Singleton.h"
#include "ui/views/shell.h"

namespace mail {
namespace {

class CheckForMailNew : public Component {
 public:
  int toJavaTime = 0;  // time of the last request
  void onStart() override { every(60, &CheckForMailNew::UpdateTime, 0); }
  void UpdateTime() {
    const bool inTown = port<Base_init>() && port<UserPort>() && mainThere() && OpenFunc::IsOpen(BtnFuncCellType::y邮件);
    if (!inTown || !SocketServer::connected() || Singleton::curServerTime() - toJavaTime < 61) return;
    toJavaTime = Singleton::curServerTime();
    const Asking own{.unseen = true};
    api(this, "Mail.MyMails", {{"checkRed", 1}}, [](const Json& reply) {
      if (reply.has("list")) mails()->CheckForMail(reply["list"]);
    });
  }
};
DESCRIBE("zelq.common.CheckForMailNew", CheckForMailNew, void, UpdateTime);

}  // namespace
}  // namespace mail
