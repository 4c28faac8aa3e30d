#include "ui/blocks/needs.h"

#include "data/ViewSys.h"
#include "services/Language.h"

bool unmet(bool tell, const std::string& why) {
  if (tell) ViewSys(why);
  return false;
}
bool unmet(bool tell, int textId) { return unmet(tell, say(textId)); }

void allow(const Ref<Box>& button, bool on) { setInteractable(button, on), setGrey(button, !on); }
