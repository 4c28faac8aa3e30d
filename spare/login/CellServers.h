/*
 * Keeps several server cells together as one component.
 */
#pragma once
#include "login/servers.h"

struct CellServers : Component {
  std::vector<Ref<CellServer>> cell;
};
