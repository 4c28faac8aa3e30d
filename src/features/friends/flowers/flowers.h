// Shared by both flower pages.
#pragma once
#include "engine/io/localisation.h"
#include "features/friends/SocialBLL.h"
#include "net/api.h"
#include "services/Language.h"

namespace friends {

inline const Table<Base_flower> bouquets{"base_flower"};
enum Bouquet { single = 1, nine, ninetyNine, nineHundred };
constexpr int unreadBouquets = 10;  // index of the red dot for large bouquets that the player hasn't looked at

inline std::string firstGiftsLeft() { return say("Friends/firstGiftsLeft", text(socials()->uSocial->send_flower) + "/5"); }
inline bool hadFirstGift(int uid) { return hasId(socials()->uSocial->sendflowerfids, text(uid)); }

}  // namespace friends
