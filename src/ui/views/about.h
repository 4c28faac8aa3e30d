// What is known of each view before its file is downloaded: {"kind": "popup", "opens": ["top"]}. Null: there is no such view.
#pragma once
#include <string>

#include "engine/core/json.h"

const Json& aboutView(std::string_view viewName);
// Returns whether the list `key` of a view has this word: isSaid("Mail", "opens", "front")
bool isSaid(std::string_view viewName, const char* key, std::string_view word);
