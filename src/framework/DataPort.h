// Every port of the game: made at the start, and made anew when the player comes back after a logout.
// A new port is described and has its PORT line (framework/PortLine.h); then port<T>() finds it.
#pragma once
#include "engine/core/callback.h"
#include "framework/DataBind.h"

struct DataPort {
  static void CreatPort_DataPort();             // all whose features are built
  static void Reset();                          // the player logged out: nothing of his session stays
  static void End();                            // none is left, as before the start
  static Ref<Port> New(std::string_view name);  // in place of the present one; null where its feature isn't built

  static inline int openServerTime = -1;  // days that the server has been open
  static inline bool isFirstLogin = false;
  static inline bool isFirstLoginImpulse = true;
};

// What isn't a port and must not outlive a login, said where it lives:
//   static const AtReentry forgetTotals{[] { totals.clear(); }};
struct AtReentry {
  enum When { before, after };  // the ports are made anew
  explicit AtReentry(void (*run)(), When when = before);
  void (*run)();
  When when;
  const AtReentry* next;
};
