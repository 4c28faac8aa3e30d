#include "ui/views/Localize.h"

#include "engine/interface/blocks.h"
#include "services/Language.h"

DESCRIBE("Localize", Localize, void, term);
DESCRIBE("TextButton", TextButton, Button, term);

void Localize::onEnable() {
  const Type* type = object().box ? Type::of(*object().box) : nullptr;
  if (!type) return;
  for (const char* name : {"hint", "name", "text"})
    if (const Member* member = type->member(name)) return void(readMember(*member, type->from(object().box), Language::DebugGet(std::string_view(term))));
}

void TextButton::onCreate() {
  if (label) return;
  if (!wish.h) wish.h = small ? 52 : 64;
  wish.minW = std::max(wish.minW, small ? 132.f : 168.f);
  pad(small ? 22 : 28, 0, small ? 22 : 28, small ? 3 : 4);
  label = putText(*this, "text", theme::title(small ? 24 : 28, 32), 1, .5f, Language::DebugGet(std::string_view(term)));
}
