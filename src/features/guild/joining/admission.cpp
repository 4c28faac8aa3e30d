/*
 * Decides whether the player may join a guild and sends the application, for the list as well as
 * for a guild's card. The pages attach mayApply to their buttons as a condition and let
 * showApplyButton show a pending application. A click then leads to applyTo, which tests the
 * guild's own demands once more before the request. The card and the page for choosing an emblem
 * are also here.
 */
#include "features/guild/joining/admission.h"

#include "data/OpenFunc.h"
#include "data/heroes/User_pet.h"
#include "ui/blocks/needs.h"

namespace guild {

DESCRIBE("GuildTipInfoVO", GuildTipInfoVO, void, userGuild, fight, isMy);

// Reports only the first obstacle, so a full guild counts as full even if the player's level is
// too low as well. Meeting a claim exactly is enough: level 30 passes a claim of 30.
Obstacle obstacleOf(const User_guild& sought) {
  if (sought.num >= memberCap(sought.lv)) return Obstacle::full;
  if (loadedPlayer()->lv < sought.lvclaim) return Obstacle::level;
  return User_pet::UserFightPower() < sought.fightclaim ? Obstacle::power : Obstacle::none;
}

int coolDown() {
  const Ref<User_guild_member> mine = guilds()->GetMyMember();
  // With exitTime 1000, this gives 70 at server time 940, 0 at 1010 and -1 at 1011. A player
  // without a member record gets -1 and needn't wait.
  return mine ? mine->exitTime - Singleton::curServerTime() + 10 : -1;
}

bool hasWaited(bool tell) { return coolDown() <= 0 || unmet(tell, say("Guild/canJoinIn", Func::dateFormat("h:m", coolDown()))); }

static bool isPending(const User_guild& sought) { return bool(guilds()->GetMyApplyBuyGID(sought.id)); }

void showApplyButton(const Ref<Button>& button, const User_guild& sought) {
  setText(button->label, isPending(sought) ? say("Guild/applied") : say("Guild/apply"));
  setInteractable(button, !isPending(sought));
}

// The checks run from the general to the particular, and the first that fails gives the message. A
// pending application fails without one, as the button's label already tells it.
bool mayApply(const User_guild& sought, bool tell) {
  if (!OpenFunc::IsOpenRow(OpenFunc::OpenDB(BtnFuncCellType::g公会), tell)) return false;  // a link in the chat can lead here earlier
  const Obstacle obstacle = obstacleOf(sought);
  if (obstacle == Obstacle::full) return unmet(tell, "Guild/full");
  if (obstacle == Obstacle::level) return unmet(tell, "Guild/levelTooLow");
  if (obstacle == Obstacle::power) return unmet(tell, "Guild/powerTooLow");
  return hasWaited(tell) && !isPending(sought);
}

void applyTo(const User_guild& sought, Callback<bool> then) {
  // Numbers may have changed since the button was drawn. If an obstacle is found here, no request
  // is sent and `then` isn't called.
  if (const Obstacle obstacle = obstacleOf(sought); obstacle != Obstacle::none)
    return tip()->ViewSys(obstacle == Obstacle::full ? say("Guild/full") : say("Guild/asksForMore"));
  api(guilds().get(), "Guild.applyGuild", {{"gid", sought.id}}, [then](const Json& reply) {
    // A member record in the reply means that the guild took the player in at once; an application
    // record means that it has still to decide. `then` gets true only for the first.
    if (reply.has("user_guild_member")) tip()->ViewSys(say("Guild/welcome"));
    else if (reply.has("user_guild_apply")) tip()->ViewSys(say("Guild/applicationSent"));
    then(reply.has("user_guild_member"));
  });
}

namespace {

// A guild's card.
class GuildTipInfo : public UIViewController<GuildTipInfoVO> {
 public:
  Ref<Image> imgIcon;
  Ref<Text> txtName, txtLv, txtNum, txtBossName, txtFight, txtNote;
  Ref<Button> btnEnter;

  // Builds the card for the player's own guild, or closes it if there is none. The power is added
  // up from the members, and isMy lets renew recognise the card as one to build again.
  void UpdateUINull() override {
    if (!ownGuild()) return view->Close();
    const Ref<GuildTipInfoVO> own = make<GuildTipInfoVO>();
    own->userGuild = ownGuild();
    own->isMy = true;
    for (const Ref<User_guild_member>& member : guilds()->GetDataAllUserMember()) own->fight += member->fight;
    Data(own);
  }
  // Another guild's card keeps the data it was opened with.
  void renew() override {
    if (Data() && Data()->isMy) UpdateUINull();
  }
  void UpdateUI() override {
    const User_guild& shown = *Data()->userGuild;
    show(btnEnter, !Data()->isMy && !ownGuild());
    showApplyButton(btnEnter, shown);
    // The condition reads Data() when it's asked, so it follows the guild on display.
    needs(btnEnter, this, [this](bool tell) { return mayApply(*Data()->userGuild, tell); });
    setPicture(imgIcon, emblemOf(shown.iconid));
    setName(txtName, shown.name + " (" + say("Player/id", shown.id) + ")");
    setText(txtLv, say("Number/levelInFull", shown.lv));
    setName(txtBossName, say("Guild/masterIs", shown.leadername));
    setText(txtNum, say("Guild/members") + format("{0}/{1}", shown.num, memberCap(shown.lv)));
    // A power of 0 counts as unknown and leaves the line empty.
    setText(txtFight, Data()->fight ? say("Guild/power", shortNumber(Data()->fight)) : "");
    setName(txtNote, shown.note);
  }
  void OnClickInAdd() {
    // The card closes whether the player has joined or only applied. It stays open if applyTo
    // stops at an obstacle.
    applyTo(*Data()->userGuild, {this, [this](bool) { view->Close(); }});
  }
};
DESCRIBE("zelq.ui.guild.GuildTipInfo", GuildTipInfo, ViewController, imgIcon, txtName, txtLv, txtNum, txtBossName, txtFight, txtNote,
         btnEnter, OnClickInAdd);

class Guild_ChangeIconCell : public Component {
 public:
  Ref<Cell> icon;
  Callback<> clickCB;
  // Runs a copy, because the callback calls mark, which assigns a new clickCB to this cell while
  // the old one is still running.
  void OnClickThis() { Callback<>{clickCB}(); }
};
DESCRIBE("zelq.ui.guild.Guild_ChangeIconCell", Guild_ChangeIconCell, void, icon, OnClickThis);

// The page for choosing an emblem.
class GuildCreate_ChangeIcon : public UIViewController<GuildCreate_ChangIconVo> {
 public:
  Ref<Guild_ChangeIconCell> cellRes;

  void UpdateUI() override { mark(Data()->baseData); }
  void UpdateUINull() override { mark(nullptr); }
  // Closes the page in either case, but reports an emblem only if one is chosen and the opener
  // gave its data.
  void OnClick_Ok() {
    if (Data() && curSelectData) Data()->_acOk(curSelectData);
    view->Close();
  }

 private:
  // Draws the whole set again for each choice, which also takes the mark off the emblem chosen
  // before.
  void mark(const Ref<Base_guildIcon>& emblem) {
    curSelectData = emblem;
    showCopies(cellRes, Base_guildIcon::table.all(), [this](Guild_ChangeIconCell& cell, const Ref<Base_guildIcon>& row, int) {
      cell.icon->picture = emblemOf(row->id);
      cell.icon->quality = theme::Quality::none;
      cell.icon->state = row == curSelectData ? Cell::chosen : Cell::normal;
      cell.clickCB = {this, [this, row] { mark(row); }};
    });
  }
  Ref<Base_guildIcon> curSelectData;
};
DESCRIBE("zelq.ui.guild.GuildCreate_ChangeIcon", GuildCreate_ChangeIcon, ViewController, cellRes, OnClick_Ok);

}  // namespace
}  // namespace guild
