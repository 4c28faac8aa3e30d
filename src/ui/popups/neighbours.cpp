/*
 * Holds the one definition of each question, so that the popups that ask and the features that
 * answer share it.
 */
#include "ui/popups/neighbours.h"

Question<bool(const std::string&)> offersWayTo, knowsWayTo;
Question<void(const Any&, bool)> showWayTo;
Question<std::string()> sweptFor;
Question<std::string(const Ref<Base_item>&)> choicesOfBox;
Question<bool(int)> ownsCarSkin;
Question<AdOffer(const std::string&)> adOffer;
Question<bool(const std::string&, bool)> mayWatchAd;
Question<void(const std::string&, const Json&, Callback<const Json&>)> watchAd;
