// The markup of chat lines. Players' texts can't use it, except for the codes of expressions, such as "/0007".
#pragma once
#include "features/chat/records.h"

namespace chat {

std::string GetChatString(ChatStringType type, const std::string& words);
std::string GetPriavteChatString(ChatStringType type, const std::string& words);
std::string ClearRichText(std::string content);  // removes entities and size tags
std::string FormatMessage(std::string message);  // ClearRichText, with a sprite tag for each expression's code
std::string withoutCodes(std::string_view message);
std::string ChatIcon(int phase);  // the code of the player's portrait, such as "p_1001:0"

std::string asText(std::string words);                                 // tags in it are shown as text
std::string drawnMessage(const std::string& message, int most = 200);  // one paragraph of at most `most` characters, with expressions
std::string linkLabel();                                               // the link at the end of a line

}  // namespace chat
