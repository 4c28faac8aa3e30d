// Ports called by name, where the caller stands below them or their feature may not be built.
#pragma once
#include "engine/core/describe.h"

// "ItemPort.Load" with what it takes, "Port_Activity.bankTime" with its value, "UserPort.data.SetData" of what the port refers to.
// False: there is no such port, or nothing it refers to.
bool tellPort(std::string_view name, std::initializer_list<Any> arguments = {});
bool tellPort(std::string_view name, std::span<const Any> arguments);
bool isReplyKey(std::string_view key);  // replies.cpp names who takes it
