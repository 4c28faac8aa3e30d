// What a view's file, or content/views.yaml, says of it before it is here: {"kind": "popup", "opens": ["top"]}. Null: neither knows it.
#pragma once
#include <string>

#include "engine/core/json.h"

const Json& aboutView(std::string_view viewName);
bool isSaid(std::string_view viewName, const char* key, std::string_view word);  // isSaid("Mail", "opens", "front")
