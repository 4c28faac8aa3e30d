/*
 * Shows the guild's information, lets its master edit it, and sets the conditions for joining. The
 * panel draws itself from ownGuild() and redraws when the guild or its members change. Edits
 * aren't written into the guild here: they go to the server as requests. Notes are compared with
 * the saved ones, both to colour the button and to skip needless requests, and the settings page
 * likewise sends only what differs.
 */
#include "features/guild/hall/information.h"

#include "net/refusal.h"
#include "ui/blocks/drafts.h"
#include "ui/popups/TipResetNameVO.h"

namespace guild {

DESCRIBE("zelq.ui.guild.Guild_IconCell", Guild_IconCell, void, img_BottomBorder, cellParent, imgQuality);
DESCRIBE("zelq.ui.guild.GuildInformationPanel", GuildInformationPanel, void, emblem, txtGuildName, txtGuildLv, txtBossName, txtGuildPeople,
         txtGuildPoint, TxtNextPeople, uiSliderController, txtContentNote, txtContentNeiBu, txtNote, txtNeiBu, objNote, objNeiBu, objForAll,
         objForMembers, objBossEdit, OnClickResetName, OnClickGuildChangeHead, OnClickSaveNotes, OnClickShowInfo);

void Guild_IconCell::setData(int iconid, int border, int bg) {
  static const std::map<std::string, const char*> grounds{{"color1", "FFFFFF93"}, {"color2", "FF600093"}, {"color3", "FBFF0093"},
                                                          {"color4", "62FF0093"}, {"color5", "00FFD393"}, {"color6", "F856FF93"}};
  const auto ground = grounds.find(Port_Guild::GetGuildIcon(bg));
  // A ground without an entry in the table gets the default colour.
  img_BottomBorder->tint = Func::Obj2Color(ground == grounds.end() ? "3D6F9EFF" : ground->second);
  setPicture(cellParent, emblemOf(iconid));
  setPicture(imgQuality, emblemOf(border));
}

// Sends one note, and only if it was changed. The request is made in the name of guilds(), since
// this function belongs to no page. The draft is finished only when the reply comes.
void saveNote(const char* key, const std::string& before, const Ref<InputField>& now) {
  if (now->text == before) return;
  Json parameters = ownGid();
  parameters.set(key, now->text);
  api(guilds().get(), "Guild.changeNote", parameters, [sent = whenSent(now)] {
    sent();
    tip()->ViewSys(say("Guild/saved"));
  });
}

// Returns how many more members the guild's next level allows. Empty at the highest level.
static std::string nextLevelBrings(const User_guild& own) {
  // Gives the difference between two limits: with 30 members now and 35 at the next level, it says
  // 5.
  return Port_Guild::GetBaseGuild(own.lv + 1) ? say("Guild/moreMembers", memberCap(own.lv + 1) - memberCap(own.lv)) : "";
}

// Member changes count as well, because the player's rank decides what can be edited. The last
// call draws the panel at once, without waiting for a change.
void GuildInformationPanel::onEnable() {
  guilds()->onChangedUserGuild.addOnce(this, &GuildInformationPanel::UpdateUI);
  guilds()->onValueChangedMemberAll.addOnce(this, &GuildInformationPanel::UpdateUI);
  for (const Ref<InputField>& notice : {txtContentNote, txtContentNeiBu})
    notice->onChange.addOnce(this, &GuildInformationPanel::showUnsaved);
  UpdateUI();
}

// Makes the "Save" button golden while there are unsaved changes.
void GuildInformationPanel::showUnsaved() {
  // Needs a guild. UpdateUI makes sure of that before it calls this.
  const bool isSaved = txtContentNote->text == ownGuild()->note && txtContentNeiBu->text == ownGuild()->innote;
  buttonOf(*this, "OnClickSaveNotes")->kind = isSaved ? "plain" : "gold";
}

void GuildInformationPanel::UpdateUI() {
  const Ref<User_guild> own = ownGuild();
  if (!own) return;
  emblem->setData(own->iconid, own->border, own->bg);
  setName(txtGuildName, own->name);
  setText(txtGuildLv, say("Number/level", own->lv));
  setName(txtBossName, say("Guild/masterIs", own->leadername));
  setText(txtGuildPeople, say("Guild/members") + format("{0}/{1}", own->num, memberCap(own->lv)));
  setText(txtGuildPoint, say("Guild/devotion", shortNumber(own->devote)));
  setText(TxtNextPeople, nextLevelBrings(*own).empty() ? "" : say("Popups/next", nextLevelBrings(*own)));
  showExperience(uiSliderController, *own);

  // The master gets input fields and everyone else plain text, so one of each pair is hidden. The
  // master also sees the section of an empty note, as there would otherwise be no place to write
  // it.
  const bool leads = guilds()->myDuty() == Duty::leader;
  show(objBossEdit, leads);
  show(txtContentNote, leads);
  show(txtContentNeiBu, leads);
  show(objNote, !leads);
  show(objNeiBu, !leads);
  show(objForAll, leads || !own->note.empty());
  show(objForMembers, leads || !own->innote.empty());
  // The guild's id in the key keeps drafts of different guilds apart. Both fields must be set up
  // before showUnsaved below, which compares their text with the saved notes.
  keepsWords(txtContentNote, "notice to all " + text(own->id), own->note);
  keepsWords(txtContentNeiBu, "notice to members " + text(own->id), own->innote);
  setName(txtNote, own->note);
  setName(txtNeiBu, own->innote);
  showUnsaved();
}

void GuildInformationPanel::OnClickSaveNotes() {
  // With nothing changed, the player still gets an answer, but no request is sent. Otherwise
  // saveNote skips the note that stayed the same, so one or two requests follow.
  if (txtContentNote->text == ownGuild()->note && txtContentNeiBu->text == ownGuild()->innote) return tip()->ViewSys(say("Guild/saved"));
  saveNote("note", ownGuild()->note, txtContentNote);
  saveNote("innote", ownGuild()->innote, txtContentNeiBu);
}

void GuildInformationPanel::OnClickResetName() {
  const Ref<TipResetNameVO> vo = make<TipResetNameVO>();
  vo->strTitle = say("Guild/rename");
  vo->strInputTip = say("Guild/newName");
  vo->cost = Base_guild_init::table.first("1")->costRename;
  vo->rules = "Guild/badName";
  vo->present = ownGuild()->name;
  vo->isPresent = say("Guild/sameName");
  // The window doesn't close on confirming. The callback below closes it once the server has
  // accepted the name, so a refused one can be corrected.
  vo->isEnterClose = false;
  vo->CB_Enter = {this, [this](const std::string& name) {
                    api(this, "Guild.changeIconAndName", {{"name", name}}, [] { CloseUI("TipResetName", true); });
                  }};
  GuildMain::OpenUI("TipResetName", vo);
}

void GuildInformationPanel::OnClickGuildChangeHead() {
  const auto change = [this](Ref<Base_guildIcon> chosen) {
    api(this, "Guild.changeIconAndName", {{"gid", loadedPlayer()->gid}, {"iconid", chosen->id}}, [](const Json& reply) {
      // Without the guild in the reply, nothing counts as changed and no message appears.
      if (!reply.has("user_guild")) return;
      guilds()->changeIcon(0);
      tip()->ViewSys(say("Popups/changed"));
    });
  };
  // The present emblem is passed along with the callback, which runs with the chosen one.
  chooseEmblem(Base_guildIcon::table.find(ownGuild()->iconid), {this, change});
}

void GuildInformationPanel::OnClickShowInfo() {
  const Ref<User_guild_member> mine = guilds()->GetMyMember();
  const std::string next = nextLevelBrings(*ownGuild());
  tip()->ViewDialog(
      join({say("Guild/itsDevotion", shortNumber(ownGuild()->devote)), say("Guild/allGiven"), "",
            next.empty() ? say("Guild/highestLevel") : say("Guild/nextLevelBrings") + "\n" + next, "", say("Guild/yourDevotion"),
            say("Guild/devotionToday", shortNumber(mine->todayDevote)), say("Guild/devotionWeek", shortNumber(mine->weekDevote))},
           "\n"));
}

namespace {

class GuildInformation : public UIViewController<> {
 public:
  Ref<GuildInformationPanel> information;
  void OnClickGuildLog() { GuildMain::OpenUI("GuildLog"); }
  void OnClickGuildChat() {
    // This page closes before the chat is opened.
    view->Close();
    GuildMain::OnClickFloorBtn("Chat");
  }
};
DESCRIBE("zelq.ui.guild.GuildInformation", GuildInformation, ViewController, information, OnClickGuildLog, OnClickGuildChat);

// The conditions for joining. Closing the page saves them.
class Guild_Setting : public UIViewController<GuildSettingVO> {
 public:
  Ref<InputField> txtLv, txtPower;
  Ref<Toggle> tickAutio;

  void UpdateUI() override {
    // Limits both fields to digits before they are filled, since OnClickClose reads them as
    // numbers.
    txtLv->digits = txtPower->digits = true;
    txtLv->set(text(Data()->oldLV));
    txtPower->set(text(Data()->oldPower));
    tickAutio->set(Data()->oldAuto);
  }
  void OnClickClose() {
    const int lv = as<int>(Json(txtLv->text)), power = as<int>(Json(txtPower->text));
    const bool atOnce = tickAutio->isOn();
    const auto close = [] { CloseUI("GuildSetting", true); };
    if (!Data()) return close();
    // Starts with the guild's id alone and adds only what differs. If the level goes from 10 to 15
    // and the rest stays, "lv" is the one addition.
    Json changes = ownGid();
    if (lv != Data()->oldLV) changes.set("lv", text(lv));
    if (power != Data()->oldPower) changes.set("fight", text(power));
    if (atOnce != Data()->oldAuto) changes.set("auto", int(atOnce));
    // A single entry is just the guild's id, so there is nothing to save.
    if (changes.size() == 1) return close();
    // The callback gets all three values, changed or not, and runs before any request.
    Data()->CB(lv, power, atOnce);
    // Without a guild there is nothing to change on the server, so the values go only to the
    // callback.
    if (!Data()->isHasGuild) return close();
    const OrElse leave{this, close};  // the player may have lost their office
    api(this, "Guild.changeClaim", changes, close);
  }
};
DESCRIBE("zelq.ui.guild.Guild_Setting", Guild_Setting, ViewController, txtLv, txtPower, tickAutio, OnClickClose);

}  // namespace
}  // namespace guild
