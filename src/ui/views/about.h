// What is known of each view before its file is downloaded: {"kind": "popup", "opens": ["top"]}. Null: there is no such view.
#pragma once
#include <string>

#include "engine/core/json.h"

const Json& aboutView(std::string_view viewName);
// True if the view's list `key` has this word: viewHas("Mail", "opens", "front")
bool viewHas(std::string_view viewName, const char* key, std::string_view word);
