// The player's mailbox, in the order of the mail screen. The server's replies update it even after the screen has closed.
#pragma once
#include <set>

#include "data/mail.h"
#include "framework/port.h"

class MailBLL : public Port {
 public:
  Records<User_mail, &User_mail::id> user_mail;
  Records<Base_mail, &Base_mail::id> base_mail;
  Event<> onChanged;                   // the list or a status has changed
  Event<> OnMailGetNewBefore;          // raised before a new list is loaded
  Event<Ref<User_mail>> OnMailNewGet;  // raised for each mail of the new list
  Event<> OnMailCheckNew;              // a mail has arrived that the player hasn't seen

  void GetMails();
  void ReadMail(int id);
  void GetMailPrize(int id);
  void DelMail(int id);
  void DelMailBuyIDS(const std::string& ids);
  void OneKeyGetMail();
  void GetMails_cb(const Json& reply);  // the reply to Mail.MyMails, or the part "mailInfo" of any other
  void CheckForMail(const Json& list);  // list: the mails that wait to be read or collected
  static bool IsMailRed(const Ref<User_mail>& mail);

 private:
  void UpdataStatus(const std::vector<int>& ids, int status);
  void takeSeveral(const Json& reply);
  void changed();
  std::set<int> listCacheMailID;
};
inline Ref<MailBLL> mails() { return port<MailBLL>(); }
