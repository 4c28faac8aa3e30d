// Handles the server's pushes by their kind, and a few parts of replies that aren't records.
#pragma once
#include "framework/port.h"

class Port_SocketKey : public Port {
 public:
  void SendUser(const std::string& kind, const Json& push);
  void LoadOthsHofix(const Json& reply);
};
