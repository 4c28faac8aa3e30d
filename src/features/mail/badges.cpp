// The mailbox's red dots: one for its button, and one for each mail to read or collect.
#include "features/mail/MailBLL.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace mail {
namespace {

struct Node_Mail : Node_Of<BtnFuncCellType::y邮件> {
  using Node_Of::Node_Of;
  bool GetSelfRed() override { return serverRed || redV2()->GetServerIDStatus(RedNodeType::Mail); }
};
struct Node_MailCanGetPrize : Node_Of<BtnFuncCellType::y邮件> {
  Node_MailCanGetPrize(std::string name, int mid) : Node_Of(std::move(name)), mid(mid) {}
  int mid;
  // Looks the mail up by id each time instead of holding it. If there is none, IsMailRed answers
  // false and the dot is off.
  bool GetSelfRed() override { return MailBLL::IsMailRed(mails()->user_mail.find(mid)); }
};

const RedBranch mailDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  const Ref<Node_Red> box = root.add<Node_Mail>("mail");
  const auto add = [box](const Ref<User_mail>& mail) { box->add("m_" + text(mail->id))->add<Node_MailCanGetPrize>("mgetPrize", mail->id); };
  for (const Ref<User_mail> mail : mails()->user_mail) add(mail);
  mails()->OnMailNewGet.add(&reds, add);
  // Clears the server's mark along with the nodes, since the new list now tells which mails need a
  // dot.
  mails()->OnMailGetNewBefore.add(&reds, [box] {
    redV2()->RemoveServerData(RedNodeType::Mail);
    box->SetServerRed(false);
    box->Clear();
  });
  // CheckForMail doesn't load the mails, so a new one has no node yet. The server status turns the
  // mailbox's own dot red instead.
  mails()->OnMailCheckNew.add(&reds, [] {
    redV2()->SetServerIDStatus(RedNodeType::Mail);
    updateRed("root/mail");
  });
}};

}  // namespace
}  // namespace mail
