// Keeps texts that the player has typed but not sent, until the game ends, even if the page closes.
#pragma once
#include "engine/interface/widgets.h"

// Shows the draft with this name, such as "notice 1001", or else the text `begin`. If `begin` has changed since, the draft is dropped. Call
// it again to give the field another draft.
void keepsWords(const Ref<InputField>& field, const std::string& name, const std::string& begin = {});
Callback<> whenSent(const Ref<InputField>& field);  // call the result once the text has been sent: it drops the draft and resets the field
bool areWordsKept(const InputField& field);
