// The signature that shows the server that a request's parameters are unchanged.
#pragma once
#include "engine/core/json.h"

// Signs all parameters but "sig", "signP" and "no_callback". Both sides have the same key.
std::string signP(const Json& parameters, std::string_view key);

// A value as text, for signatures and for texts in replies: True and False, {} for objects and lists, nothing for null.
std::string valueText(const Json& value);
