// Who may play: names, passwords and sessions. Only their digests are kept.
#pragma once
#include "engine/io/httpserver.h"
#include "world/turn.h"

namespace world {

// The account service: ?api=User2.login&username=…
Json answerAccount(Realm& realm, const HttpCall& call);
// The account whose session this is, else null.
Json accountOf(Realm& realm, const Json& parameters);
// A key that only its owner and the server know; what is kept is its digest.
std::string newKey(Json account, const char* field);
bool isKey(const Json& account, const char* field, const std::string& key);

// With which he sets a new password, and what his account is called: for whoever hosts the realm to tell him.
std::string codeFor(Realm& realm, const std::string& openid);

}  // namespace world
