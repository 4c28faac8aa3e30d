// The player's mailbox, in the order in which it is shown. What the server confirms is changed here, whether or not the screen is still
// open.
#pragma once
#include <set>

#include "data/mail.h"
#include "framework/port.h"

class MailBLL : public Port {
 public:
  Records<User_mail, &User_mail::id> user_mail;
  Records<Base_mail, &Base_mail::id> base_mail;
  Event<> onChanged;                   // another list, or another status
  Event<> OnMailGetNewBefore;          // another list is about to come
  Event<Ref<User_mail>> OnMailNewGet;  // each mail of it
  Event<> OnMailCheckNew;              // one arrived that nobody has seen yet

  void GetMails();
  void ReadMail(int id);
  void GetMailPrize(int id);
  void DelMail(int id);
  void DelMailBuyIDS(const std::string& ids);
  void OneKeyGetMail();
  void GetMails_cb(const Json& reply);  // reply key "mailInfo"
  void CheckForMail(const Json& list);  // what is there each minute
  static bool IsMailRed(const Ref<User_mail>& mail);

 private:
  void UpdataStatus(const std::vector<int>& ids, int status);
  void takeSeveral(const Json& reply);
  void changed();
  std::set<int> listCacheMailID;
};
inline Ref<MailBLL> mails() { return port<MailBLL>(); }
