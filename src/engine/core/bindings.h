// Collects the operations that views and scenes bind to buttons and events, so that the packer can find operations without a button.
#pragma once
#include <set>
#include <string_view>

struct Type;
struct Bindings {
  using Operations = std::set<std::pair<const Type*, std::string_view>>;
  Operations bound, leftOut;  // leftOut: a view file says "as: none", so they get no button
};
extern Bindings* bindings;  // null: nothing is collected
