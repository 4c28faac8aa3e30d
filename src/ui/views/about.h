// Returns what is known of a view before its file is downloaded: {"kind": "popup", "opens": ["top"]}. Null: there is no such view.
#pragma once
#include <string>

#include "engine/core/json.h"

const Json& aboutView(std::string_view viewName);
bool isSaid(std::string_view viewName, const char* key, std::string_view word);  // isSaid("Mail", "opens", "front")
