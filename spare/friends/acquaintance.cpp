// Answers the card on which another player stands.
#include "engine/core/answer.h"
#include "features/friends/SocialBLL.h"
#include "spare/ui/players.h"

namespace friends {

// The card knows the player by a number while socials() takes text, so each answer converts the
// uid first. The first two pass on the caller's callback.
static const Answer answersCard[]{
    {askForFriendship, [](int uid, Callback<> then) { socials()->MakeFriendAskFor(text(uid), then); }},
    {sendFlowerTo, [](int uid, Callback<> then) { socials()->SendFlowerPerson(text(uid), then); }},
    {acquaintanceOf,
     [](int uid) {
       // Friendship is asked first, so a friend who is blocked too still counts as a friend.
       if (socials()->isFriend(text(uid))) return Acquaintance::friend_;
       return socials()->CheckInBlack(text(uid)) ? Acquaintance::blocked : Acquaintance::stranger;
     }},
};

}  // namespace friends
