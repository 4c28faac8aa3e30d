// The condition for the golden button of a page that asks for a name.
#pragma once
#include "ui/blocks/needs.h"

// True if the name has two letters or more, without spaces around them. That is the server's rule, too. tell: shows the rules if not.
bool hasName(const Ref<InputField>& field, bool tell, TextId rules);
