// The condition for the golden button of a page that asks for a name.
#pragma once
#include "ui/blocks/needs.h"

// Returns whether the server accepts the name: two letters or more, without a comma or "<". tell: shows the rules if not.
bool hasName(const Ref<InputField>& field, bool tell, TextId rules);
