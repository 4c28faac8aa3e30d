// Requests to the game server: api(this, "Mail.GetPrize", {{"id", text(id)}}, [this](const Json& reply) { … });
#pragma once
#include "engine/core/describe.h"

using Reply = Callback<const Json&>;  // {this, [this](const Json& reply) { … }}; never called once its owner is gone

// The records that a reply carries are merged into their ports before its callback runs.
// wait: the player sees a spinner, and is asked to retry if the server doesn't answer. Pass false for regular polling.
void api(const char* name, const Json& parameters, Reply then, bool wait = true);
template <class C, class F> void api(C* owner, const char* name, const Json& parameters, F then, bool wait = true) {
  api(name, parameters, Reply(owner, then), wait);
}
