// The "layout" of a view file, as it is written (docs/views.md): a tree whose leaves are fields, operations and fixed words.
#pragma once
#include "engine/core/describe.h"

// One entry of the tree, whichever of its short forms was used.
struct TreeNode {
  explicit TreeNode(const Json& written, const Type* in = nullptr);  // in: its field "carousel", "scroll" or "tabs" is that one
  std::string head;  // a field, "part.field", "array.2" or an operation; empty for what the class doesn't know of
  Json says;         // all its options, with its children under the word of their arrangement
};

std::string arrangementOf(const Json& says);  // "row", "panel", …; empty for a leaf
Json merged(const Json& below, const Json& above);

bool isNodeKey(std::string_view key);
bool mayBe(std::string_view key, const Json& value);  // false: the key takes one of a few words, and this is none of them
bool isFileKey(std::string_view key);

// What a class's file says of each of its members, at its top and in its trees. Those that a tree names are "placed".
Json saidOfMembers(const Type& type, const Json& file);
