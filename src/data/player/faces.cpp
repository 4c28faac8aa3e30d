/*
 * Turns the ids in players' records into picture names, giving an empty string for an id that the
 * tables don't have.
 */
#include "data/player/faces.h"

#include "data/general.h"
#include "data/player/UserPort.h"

std::string headOf(int avatar) { return UserPort::ListBaseAvatar.find(avatar) ? port<UserPort>()->GetHeadIcon_Sprite(avatar) : ""; }

std::string headInRanking(int avatar) {
  // If either portrait is unknown, the heroes aren't compared and `avatar` is used as it is.
  const Ref<Base_avatar> theirs = UserPort::ListBaseAvatar.find(avatar), own = UserPort::ListBaseAvatar.find(loadedPlayer()->avatar);
  return headOf(theirs && own && own->pid == theirs->pid ? own->id : avatar);
}

std::string flagOf(int country) {
  static const Table<Base_countries> countries{"base_countries"};
  const Ref<Base_countries> row = countries.find(country);
  return row ? "icon/country/" + row->picUrl : "";
}
