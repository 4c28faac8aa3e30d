// Conditions for golden buttons, which also say what is missing: see engine/interface/needs.h.
//   bool Forge::ready(bool tell) const { return (slot || unmet(tell, "Equipment/chooseSomething")) && cost->canPay(tell); }
#pragma once
#include "engine/interface/needs.h"
#include "services/Language.h"

bool unmet(bool tell, TextId why);  // returns false. tell: says why
bool unmet(bool tell, const std::string& why);
inline bool unmet(bool tell, const char* why) { return unmet(tell, TextId(why)); }
bool hasWords(const Ref<InputField>& field, bool tell);  // true: the field isn't blank
void allow(const Ref<Box>& button, bool on);             // for plain buttons. false: grey, and can't be pressed
