// Questions of item popups, answered by features on a higher floor.
#pragma once
#include "engine/core/question.h"
#include "engine/scene/scene.h"

struct Base_item;

// Where to get a thing. code: "i_1001", "pf_1003". subject: a record, a row, or "pf_1003:0".
extern Question<bool(const std::string& code)> offersWayTo;  // its popup has a button for that
extern Question<bool(const std::string& code)> knowsWayTo;   // true: there is at least one way
extern Question<void(const Any& subject, bool byItself)> showWayTo;
extern Question<std::string()> sweptFor;  // the item that the player is sweeping stages for, "i_1046:5"

extern Question<std::string(const Ref<Base_item>& box)> choicesOfBox;  // as an award text
extern Question<bool(int id)> ownsCarSkin;

// A mode's offer for watching an ad.
struct AdOffer {
  bool open = false;
  std::string txt;
};
extern Question<AdOffer(const std::string& mode)> adOffer;
extern Question<bool(const std::string& mode, bool tell)> mayWatchAd;  // not all of today's ads are used up
extern Question<void(const std::string& mode, const Json& parameters, Callback<const Json&> granted)> watchAd;
