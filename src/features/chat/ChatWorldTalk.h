// The panel in which a line is cried out with a horn, so that it stands over everybody's town.
#pragma once
#include "engine/core/callback.h"
#include "features/chat/records.h"

namespace chat {

using Accepted = Callback<const ChatData&>;  // the line as the server has taken it
using Crier = Callback<const std::string&, Accepted>;
void ShowWorldTalk(Crier send);

}  // namespace chat
