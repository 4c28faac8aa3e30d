// The condition for the golden button of a page that asks for a name.
#pragma once
#include "ui/blocks/needs.h"

// Returns whether the name has two letters or more, and neither a comma nor "<". tell: shows the rules if not.
bool hasName(const Ref<InputField>& field, bool tell, TextId rules);
