// What a golden button needs, and what he reads while that lacks: engine/interface/needs.h.
//   bool Forge::ready(bool tell) const { return (slot || unmet(tell, "Equipment/chooseSomething")) && cost->canPay(tell); }
#pragma once
#include "engine/interface/needs.h"
#include "services/Language.h"

bool unmet(bool tell, TextId why);  // false
bool unmet(bool tell, const std::string& why);
inline bool unmet(bool tell, const char* why) { return unmet(tell, TextId(why)); }
bool hasWords(const Ref<InputField>& field, bool tell);  // he has written something in it
void allow(const Ref<Box>& button, bool on);             // a plain one: else it is grey and takes no press
