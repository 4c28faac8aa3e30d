// Creates all ports at the start, and replaces them after a logout.
// A new port needs a DESCRIBE and a PORT line (framework/PortLine.h); then port<T>() finds it.
#pragma once
#include "engine/core/callback.h"
#include "framework/DataBind.h"

struct DataPort {
  static void CreatPort_DataPort();             // creates the ports that don't exist yet
  static void Reset();                          // after a logout: replaces or empties the ports, so that nothing of the session stays
  static void End();                            // ends all ports
  static Ref<Port> New(std::string_view name);  // replaces the port; null: its feature isn't in this build

  static inline int openServerTime = -1;  // days that the server has been open
  static inline bool isFirstLogin = false;
  static inline bool isFirstLoginImpulse = true;
};

// Clears data outside ports after a logout. Put it beside that data:
//   static const AtReentry forgetTotals{[] { totals.clear(); }};
struct AtReentry {
  enum When { before, after };  // before or after the ports are replaced
  explicit AtReentry(void (*run)(), When when = before);
  void (*run)();
  When when;
  const AtReentry* next;
};
