// What a player has typed and not yet sent waits for him until he leaves the game, however often its page closes.
#pragma once
#include "engine/interface/widgets.h"

// The field shows what he has made of the words that it begins with. Once these are others, as by saving, it shows them.
// name: what the text is for, as "notice 1001"; a field may get another one.
void keepsWords(const Ref<InputField>& field, const std::string& name, const std::string& begin = {});
Callback<> whenSent(const Ref<InputField>& field);  // taken along with a request: its words have gone, the field begins anew
bool areWordsKept(const InputField& field);
