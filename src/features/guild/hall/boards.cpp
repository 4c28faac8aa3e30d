/*
 * Shows the guild's message board and its log. Each action on the board, from reading to deleting,
 * goes through GuildMessage::RequestApi, and each reply replaces the whole list. The cells send
 * nothing themselves: they pass their parameters to a callback that the page sets as it fills
 * them. Reading replies and loading the log are free functions, so that other pages can show the
 * same data.
 */
#include "features/guild/hall/boards.h"

#include "engine/io/prefs.h"
#include "ui/blocks/drafts.h"
#include "ui/blocks/needs.h"
#include "ui/lists/wrapRows.h"

namespace guild {

DESCRIBE("GuildMessageVo", GuildMessageVo, void, id, gid, uid, time, avatar, name, info, istop);

// Keeps the order of the reply. Each message is added first and then filled in place, through the
// reference that emplace_back returns.
std::vector<Ref<GuildMessageVo>> messagesIn(const Json& reply) {
  std::vector<Ref<GuildMessageVo>> all;
  for (const Json& message : reply["user_guild_message"].items()) fill(*all.emplace_back(make<GuildMessageVo>()), message);
  return all;
}

namespace {

// The values are sent to the server as "type": 0 reads, 1 posts, 2 pins and 3 deletes. Changing
// their order would change what the requests do.
enum BoardRequest { readBoard, postOnBoard, pinOnBoard, deleteFromBoard };

class GuildMessageCell : public UIDataController<GuildMessageVo> {
 public:
  Ref<Cell> imgIcon;
  Ref<Image> imgPinned;
  Ref<Text> txtName, txtTime, TxtInfo;
  Ref<Button> btnUp, btnDelete;
  // Must be set before a button is clicked. GuildMessage::OnUpdateCell does so for each cell.
  Reply clickApi;  // called with the request's parameters

  void UpdateUI() override {
    showHead(imgIcon, Data()->avatar);
    show(imgPinned, Data()->istop);
    setName(txtName, Data()->name);
    setName(TxtInfo, Data()->info);
    setText(txtTime, Func::formationLastDay(Data()->time));
    show(btnUp, guilds()->myDuty() == Duty::leader);
    setText(btnUp->label, say(Data()->istop ? "Guild/unpin" : "Guild/pin"));
    show(btnDelete, guilds()->myDuty() == Duty::leader);
  }
  // Pinning and unpinning send the same request. Only the button's label tells them apart.
  void OnClickTop() { clickApi(Json{{"type", int(pinOnBoard)}, {"topid", Data()->id}}); }
  void OnClickDelete() { clickApi(Json{{"type", int(deleteFromBoard)}, {"deleteid", Data()->id}}); }
};
DESCRIBE("zelq.ui.guild.GuildMessageCell", GuildMessageCell, void, imgIcon, imgPinned, txtName, txtTime, TxtInfo, btnUp, btnDelete,
         OnClickTop, OnClickDelete);

class GuildMessage : public DataListController<GuildMessageCell> {
 public:
  Ref<InputField> txtInput;
  int sTime = 10;  // seconds between two posts

  void onCreate() override {
    DataListController::onCreate();
    wrapRows(tbView);
    renewAsFellowsAct(*this);
    needs("OnClickSendMessage", this, [this](bool tell) {
      // Here the time of the last post is stored, not the end of the wait. After a post at 100,
      // with sTime at 10, 109 is too soon and 110 is allowed.
      const bool mayAgain = Singleton::curServerTime() - prefs().get("guildSendMsg", 0) >= sTime;
      return hasWords(txtInput, tell) && (mayAgain || unmet(tell, "Chat/tooSoon"));
    });
  }
  void OnBeforeShow() override {
    keepsWords(txtInput, "board " + text(loadedPlayer()->gid));
    renew();
  }
  void renew() override { RequestApi({{"type", int(readBoard)}}); }
  void OnUpdateCell(const Ref<SceneObject>& cell, int index) override {
    DataListController::OnUpdateCell(cell, index);
    cell->get<GuildMessageCell>()->clickApi = {this, &GuildMessage::RequestApi};
  }
  void OnClickSendMessage() { RequestApi({{"type", int(postOnBoard)}, {"message", txtInput->text}}); }
  void RequestApi(const Json& parameters) {
    // Only a post carries "message", so that parameter tells whether to start the wait and finish
    // the draft. Reading, pinning and deleting leave the player's unsent words alone.
    api(this, "Guild.guildMessage", parameters, [this, posted = parameters.has("message"), sent = whenSent(txtInput)](const Json& reply) {
      if (posted) {
        prefs().set("guildSendMsg", Singleton::curServerTime());
        tip()->ViewSys(say("Popups/sent"));
        sent();
      }
      dataList = messagesIn(reply);
      ReloadToTop();
    });
  }
};
DESCRIBE("zelq.ui.guild.GuildMessage", GuildMessage, DataListController<GuildMessageCell>, txtInput, sTime, OnClickSendMessage);

class GuildLogCell : public UIDataController<User_guild_log> {
 public:
  Ref<Text> txtTime, txtInfo;
  void UpdateUI() override {
    const DateTime at = Func::GetTime(Data()->time);
    // Only hours and minutes are padded: hour 8 and minute 5 give 08:05.
    setText(txtTime, format("{0}-{1}-{2}  {3}:{4}", at.year, at.month, at.day, padded(at.hour, 2), padded(at.minute, 2)));
    setName(txtInfo, Data()->info);
  }
};
DESCRIBE("zelq.ui.guild.GuildLogCell", GuildLogCell, void, txtTime, txtInfo);

class GuildLog : public UIViewController<> {
 public:
  Ref<TableView> tbView;
  void renew() override { loadLogInto(tbView); }
  void onCreate() override {
    UIViewController::onCreate();
    renewAsFellowsAct(*this);
  }
};
DESCRIBE("zelq.ui.guild.GuildLog", GuildLog, ViewController, tbView);

}  // namespace

void loadLogInto(const Ref<TableView>& list) {
  // The callback doesn't use the reply itself but reads the entries from guilds() once it has
  // come. It holds its own reference to the list.
  api(list.get(), "Guild.guildLog", ownGid(), [list] { showList<GuildLogCell>(list, guilds()->UserGuildLog); });
}

}  // namespace guild
