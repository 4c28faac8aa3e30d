/*
 * Builds conditions that can report why they fail: `unmet` gives false whether it speaks or not,
 * so it can end an || chain.
 */
#include "ui/blocks/needs.h"

#include "data/ViewSys.h"
#include "engine/draw/markup.h"
#include "services/Language.h"

bool unmet(bool tell, const std::string& why) {
  if (tell) ViewSys(why);
  return false;
}
bool unmet(bool tell, TextId why) { return tell && unmet(tell, say(why)); }

bool hasWords(const Ref<InputField>& field, bool tell) { return !isBlank(field->text) || unmet(tell, "Chat/writeFirst"); }

void allow(const Ref<Box>& button, bool on) {
  setInteractable(button, on);
  setGrey(button, !on);
}
