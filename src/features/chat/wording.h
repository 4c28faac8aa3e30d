// The markup of chat lines. What a player wrote is shown as he wrote it, but for the codes of expressions: "/0007".
#pragma once
#include "features/chat/records.h"

namespace chat {

std::string GetChatString(ChatStringType type, const std::string& words);
std::string GetPriavteChatString(ChatStringType type, const std::string& words);
std::string ClearRichText(std::string content);  // without entities and sizes
std::string FormatMessage(std::string message);  // that, and a sprite tag for each code
std::string withoutCodes(std::string_view message);
std::string ChatIcon(int phase);  // the player's own head, as an award's code

std::string asText(std::string words);                                 // no tag in it counts
std::string drawnMessage(const std::string& message, int most = 200);  // one paragraph of at most so many characters, with its pictures
std::string linkLabel();                                               // behind a line that leads somewhere

}  // namespace chat
