/*
 * Fetches the words for a term from Language: Localize each time it is enabled, TextButton once as
 * it is created.
 */
#include "ui/views/Localize.h"

#include "engine/interface/blocks.h"
#include "services/Language.h"

DESCRIBE("Localize", Localize, void, term);
DESCRIBE("TextButton", TextButton, Button, term);

void Localize::onEnable() {
  const Type* type = object().box ? Type::of(*object().box) : nullptr;
  if (!type) return;
  // The first member that the box's type has wins, so a hint goes before a text.
  for (const char* name : {"hint", "name", "text"})
    if (const Member* member = type->member(name))
      return void(readMember(*member, type->from(object().box), Language::DebugGet(std::string_view(term))));
}

void TextButton::onCreate() {
  if (!label) shapeButton(*this, Language::DebugGet(std::string_view(term)));
}
