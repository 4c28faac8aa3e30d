// What a page that asks for a name needs before its golden button lights.
#pragma once
#include "ui/blocks/needs.h"

// Two letters and more, the blanks around them left out, as the realm reads it; else he is told the rules.
bool hasName(const Ref<InputField>& field, bool tell, TextId rules);
