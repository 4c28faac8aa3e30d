/*
 * Fills a player's place in a team and a small card with actions for another player. A place is
 * either filled by setData or emptied by setNull, and both set every visible part so that it can
 * be reused. SetInfo on the card remembers whose it is, and the two click handlers act on that
 * uid, so it has to run before them. What the friends' list knows and does is reached through
 * three global questions.
 */
#include "spare/ui/players.h"

#include "data/player/UserPort.h"
#include "services/Language.h"
#include "ui/panels/skillTips.h"
#include "ui/tips/TipPort.h"

DESCRIBE("PleyerIconCell", PleyerIconCell, void, _IconHero, btncClick, btnCloss);
DESCRIBE("PlayerInfoPanel", PlayerInfoPanel, void, PlayerIcon, PlayerName, BtnAddFriend, OnClickAddFriend, OnClickSendFlower);
DESCRIBE("MissionCareerCell", MissionCareerCell, void, img, txtName, txtNum, txtTip, lockObj, selectObj);

// Defined once here and declared extern in the header, so whoever answers them needs no link to
// the card.
Question<Acquaintance(int)> acquaintanceOf;
Question<void(int, Callback<>)> askForFriendship, sendFlowerTo;

void PleyerIconCell::setData(const std::vector<std::string>& bb, bool isMaster) {
  // A list that is too short, such as an empty one, stands for a free place; the fields below are
  // read without further checks.
  if (bb.size() < 5) return setNull();
  heroid = as<int>(Json(bb[2]));
  uid = as<int>(Json(bb[3]));
  playername = bb[4];
  _IconHero->picture = "icon/head/" + bb[0];
  _IconHero->level = bb[1];
  // Takes back the empty state that setNull may have left.
  _IconHero->state = Cell::normal;
  // The button to send someone away is for the master of the room alone.
  show(btnCloss, isMaster);
  // The player can't open his own place; this needs his record to be loaded already.
  setInteractable(btncClick, uid != loadedPlayer()->uid);
}

void PleyerIconCell::setNull() {
  _IconHero->picture = _IconHero->level = "";
  _IconHero->state = Cell::empty;
  show(btnCloss, false);
  setInteractable(btncClick, false);
}

void PlayerInfoPanel::SetInfo(const std::string& lv, const std::string& playername, int uid, const std::string& playericon, Vec2 above) {
  // The uid is stored within the call, so the question and the later clicks concern the same
  // player.
  const Acquaintance known = acquaintanceOf(TargetUid = uid);
  // Level 35 and the name Moss read "[35]Moss".
  setName(PlayerName, "[" + lv + "]" + playername);
  setPicture(PlayerIcon, "icon/head/" + playericon);
  setText(BtnAddFriend->label, say(known == Acquaintance::friend_   ? "Friends/isFriend"
                                   : known == Acquaintance::blocked ? "Friends/isBlocked"
                                                                    : "Friends/add"));
  // For a friend or a blocked player the button merely tells how things stand.
  setInteractable(BtnAddFriend, known == Acquaintance::stranger);
  object().setActive(true);
  hangAbove(object().box, above);
}

void PlayerInfoPanel::OnClickAddFriend() {
  // The answer may come after the menu has closed, so the callback belongs to the tip and not to
  // this card. The menu closes without waiting for it.
  askForFriendship(TargetUid, {tip().get(), [] { tip()->ViewSys(say("Friends/requestSent")); }});
  CloseUI("TipMenu");
}

void PlayerInfoPanel::OnClickSendFlower() {
  // Here just the card goes at once; the menu stays until the answer closes it.
  Closs();
  sendFlowerTo(TargetUid, {tip().get(), [] { CloseUI("TipMenu"); }});
}
