// The signature by which the server knows that a request's parameters are as the game sent them.
#pragma once
#include "engine/core/json.h"

// Of all parameters but "sig", "signP" and "no_callback". Both sides have the same key.
std::string signP(const Json& parameters, std::string_view key);

// A value as the text that is signed, and that a reply's texts are read as: True and False, {} for what has parts, nothing for null.
std::string valueText(const Json& value);
