// Calls ports by name: for lower floors, and for features that may not be in this build.
#pragma once
#include "engine/core/describe.h"

// Calls "ItemPort.Load" with arguments, or sets "Port_Activity.bankTime". "UserPort.data.SetData" calls SetData of the port's object
// "data". False: there is no such port or object.
bool tellPort(std::string_view name, std::initializer_list<Any> arguments = {});
bool tellPort(std::string_view name, std::span<const Any> arguments);
bool isReplyKey(std::string_view key);  // whether the game uses this key of a reply
