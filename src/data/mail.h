// Mails, their templates, and the notes that scroll over the screen. All of them come from the server.
#pragma once
#include "engine/core/records.h"

// The shared text of many mails.
struct Base_mail : Object {
  int id = 0, time = 0, startlv = 0, endlv = 0, regtime_s = 0, regtime_e = 0, starttime = 0, endtime = 0;
  std::string title, content, prizes, url;
};

struct User_mail : Object {
  enum { Unread, Read, Collected, Deleted };
  int id = 0, mid = 0, uid = 0, time = 0, startlv = 0, endlv = 0, regtime_s = 0, regtime_e = 0, starttime = 0, endtime = 0, status = 0;
  std::string sid, sname, savatar, scareer, title, content, prizes, url;
  void take(const Ref<Base_mail>& from);  // copies texts, prizes and times from the template, if there is one
  bool unread() const { return status == Unread; }
  bool waits() const { return status < Collected && !prizes.empty(); }
  bool expired() const;
};

// A note that scrolls over the screen every breakTime seconds, from date_s to date_e, between time_s and time_e of each day.
struct Base_note : Object {
  int id = 0, breakTime = 0, time_s = 0, time_e = 0;
  std::string title, content, date_s, date_e;
  bool isSwitch = false;
};
