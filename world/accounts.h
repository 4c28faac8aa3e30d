// Accounts: names, passwords and sessions. Only digests of passwords and keys are kept.
#pragma once
#include "engine/io/httpserver.h"
#include "world/turn.h"

namespace world {

// Answers a call of the account service, such as ?api=User2.login&username=…
Json answerAccount(Realm& realm, const HttpCall& call);
// Returns the account with this openid and session key, or null.
Json accountOf(Realm& realm, const Json& parameters);
// Returns a new secret key for the account, and keeps its digest in this field.
std::string newKey(Json account, const char* field);
bool isKey(const Json& account, const char* field, const std::string& key);

// Makes a code for "Lost password". Returns it with the account's name, for the host to tell the player.
std::string codeFor(Realm& realm, const std::string& openid);

}  // namespace world
