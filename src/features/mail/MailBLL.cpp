/*
 * Sends the player's mail actions to the server and keeps the local records in step with the
 * replies. GetMails_cb replaces the whole list, while the replies to actions set a status through
 * UpdataStatus. Both ways lead to changed, which sorts, raises onChanged and updates the red dots.
 * CheckForMail stands apart: it compares ids and leaves the list as it is.
 */
#include "features/mail/MailBLL.h"

#include "framework/PortLine.h"
#include "net/api.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/func/Func.h"
#include "ui/popups/pieces.h"
#include "ui/tips/TipPort.h"

DESCRIBE("zelq.ui.port.mail.MailBLL", MailBLL, void, GetMails_cb);
PORT(MailBLL, {68, "mailInfo", "GetMails_cb", "", "mail"});

void MailBLL::GetMails() { api(this, "Mail.MyMails", {}, &MailBLL::GetMails_cb); }

void MailBLL::ReadMail(int id) {
  api(this, "Mail.ReadingMail", {{"id", text(id)}}, [this, id](const Json& reply) {
    if (reply.has("Mail")) UpdataStatus({id}, User_mail::Read);
  });
}
void MailBLL::GetMailPrize(int id) {
  api(this, "Mail.GetPrize", {{"id", text(id)}}, [this, id](const Json& reply) {
    if (!reply.has("reason") || !reply.has("awards")) return;
    if (reply["reason"] == 1 && reply["awards"]["ok"] == 1) {
      UpdataStatus({id}, User_mail::Collected);
      showGained(reply);
    }
    // Comes after Collected, so a mail that is deleted once its prizes are taken ends as Deleted.
    if (reply.has("deleteMails")) UpdataStatus({id}, User_mail::Deleted);
  });
}
void MailBLL::DelMail(int id) {
  api(this, "Mail.Delete", {{"id", text(id)}}, [this, id](const Json& reply) {
    if (reply.has("reason")) UpdataStatus({id}, User_mail::Deleted);
  });
}

void MailBLL::OneKeyGetMail() { api(this, "Mail.OneKeyGetAll", {}, &MailBLL::takeSeveral); }
void MailBLL::DelMailBuyIDS(const std::string& ids) { api(this, "Mail.Delete", {{"id", ids}}, &MailBLL::takeSeveral); }
void MailBLL::takeSeveral(const Json& reply) {
  showGained(reply);
  std::vector<int> gone;
  for (const Json& mail : reply["deleteMails"].items()) gone.push_back(as<int>(mail["id"]));
  UpdataStatus(gone, User_mail::Deleted);
  UpdataStatus(listOf<int>(reply["ids"]), User_mail::Collected);
}

void MailBLL::UpdataStatus(const std::vector<int>& ids, int status) {
  for (const int id : ids)
    if (const Ref<User_mail> mail = user_mail.find(id)) mail->status = status;
  if (!ids.empty()) changed();
}

void MailBLL::GetMails_cb(const Json& reply) {
  base_mail.replace(reply["baselist"]);
  // Raised before the records are replaced, so that listeners can clear what they built for the
  // old mails before OnMailNewGet announces the new ones.
  OnMailGetNewBefore();
  user_mail.replace(reply["list"]);
  for (const Ref<User_mail> mail : user_mail) {
    // Looks into base_mail, which therefore has to be replaced first.
    mail->take(base_mail.find(mail->mid));
    OnMailNewGet(mail);
  }
  changed();
}

// Sorts the mails by status (unread, read, collected). Within each, those that expire first come first, then the newest.
void MailBLL::changed() {
  // The ids are swapped between the tuples, which reverses that key alone: with equal status and
  // endtime, id 9 comes before id 7.
  user_mail.sort(
      [](const User_mail& a, const User_mail& b) { return std::tuple(a.status, a.endtime, b.id) < std::tuple(b.status, b.endtime, a.id); });
  onChanged();
  updateRed("root/mail");
}

// Reports new mail if the list has an id that no earlier list had, and a mail that isn't collected yet.
void MailBLL::CheckForMail(const Json& list) {
  bool waits = false, isNew = false;
  for (const Json& mail : pieces(list)) {
    waits |= mail["status"] != User_mail::Collected;
    // insert runs for each mail, so all ids are remembered even after a new one was found.
    isNew |= listCacheMailID.insert(as<int>(mail["id"])).second;
  }
  if (waits && isNew) OnMailCheckNew();
}

bool MailBLL::IsMailRed(const Ref<User_mail>& mail) { return mail && !mail->expired() && (mail->unread() || mail->waits()); }
