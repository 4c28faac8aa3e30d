// What the server says without being asked, by its kind, and what replies bring beside records.
#pragma once
#include "framework/port.h"

class Port_SocketKey : public Port {
 public:
  void SendUser(const std::string& kind, const Json& push);
  void LoadOthsHofix(const Json& reply);
};
