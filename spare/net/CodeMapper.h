// Shortens the text of a message: frequent keys, requests and the openings of resources become codes like "^a1^".
#pragma once
#include "engine/core/json.h"

namespace CodeMapper {
using Abbreviations = std::vector<std::pair<std::string, std::string>>;
const Abbreviations& mapStringCode();  // each fragment with its code, in the order in which they are replaced
std::string EnMacthStringMap(std::string text);
std::string MacthStringMap(std::string text);                         // and back
inline Json MacthMap(const Json& message) { return message.copy(); }  // no key has another name
void DebugDic(const Json& message);
}  // namespace CodeMapper
