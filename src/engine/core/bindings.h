// What views and scenes bind to buttons and events, for whoever looks for operations that nothing can press.
#pragma once
#include <set>
#include <string_view>

struct Type;
struct Bindings {
  using Operations = std::set<std::pair<const Type*, std::string_view>>;
  Operations bound, leftOut;  // by "as: none"
};
extern Bindings* bindings;  // gathers them; null: nobody asks
