// Reads the "layout" of a view file (docs/views.md): a tree whose leaves are fields, operations and fixed texts.
#pragma once
#include "engine/core/describe.h"

// One entry of the tree. All its short forms give the same result.
struct TreeNode {
  explicit TreeNode(const Json& written, const Type* in = nullptr);  // in: the class; it may have a field "scroll", "tabs" or "carousel"
  std::string head;  // a field, "part.field", "array.2" or an operation; empty: nothing that belongs to the class
  Json says;         // all its options; the children are under the name of their arrangement
};

std::string arrangementOf(const Json& says);  // "row", "panel", …; empty for a leaf
Json merged(const Json& below, const Json& above);

bool isNodeKey(std::string_view key);
bool mayBe(std::string_view key, const Json& value);  // false: the key allows only certain words, and this isn't one
bool isFileKey(std::string_view key);

// Returns the options of each member from all places in the class's file. Members that a tree names are "placed".
Json saidOfMembers(const Type& type, const Json& file);
