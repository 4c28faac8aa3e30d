/*
 * Ties the mail records to the server's field names, fills a mail from its template and tells when
 * it has run out.
 */
#include "data/mail.h"

#include "services/Singleton.h"

DESCRIBE("Base_mail", Base_mail, void, id, title, content, prizes, time, startlv, endlv, regtime_s, regtime_e, starttime, endtime, url);
DESCRIBE("User_mail", User_mail, void, id, mid, sid, sname, savatar, scareer, uid, status, prizes, (endtime, "expirationTime"), content,
         title);
DESCRIBE("Base_note", Base_note, void, id, title, content, breakTime, time_s, time_e, (date_s, "starttime"), (date_e, "endtime"), isSwitch);

// Overwrites the mail's own values, even with empty ones, so expired() then goes by the template's
// endtime.
void User_mail::take(const Ref<Base_mail>& from) {
  if (!from) return;
  title = from->title;
  content = from->content;
  prizes = from->prizes;
  url = from->url;
  time = from->time;
  startlv = from->startlv;
  endlv = from->endlv;
  regtime_s = from->regtime_s;
  regtime_e = from->regtime_e;
  starttime = from->starttime;
  endtime = from->endtime;
}
// A mail still counts at the very second of its endtime.
bool User_mail::expired() const { return endtime < Singleton::curServerTime(); }
