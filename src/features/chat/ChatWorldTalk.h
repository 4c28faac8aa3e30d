// The panel for sending a line with a horn: everybody sees it in a banner.
#pragma once
#include "engine/core/callback.h"
#include "features/chat/records.h"

namespace chat {

using Accepted = Callback<const ChatData&>;  // called with the line as the server accepted it
using Crier = Callback<const std::string&, Accepted>;
void ShowWorldTalk(Crier send);

}  // namespace chat
