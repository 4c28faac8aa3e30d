// The guild's front page: a summary, ways to all activities, the latest messages, and the exchange of shards.
#include "features/guild/cards/CardBoard.h"
#include "features/guild/hall/boards.h"
#include "features/guild/hall/information.h"
#include "ui/blocks/ranks.h"
#include "ui/lists/wrapRows.h"

namespace guild {
namespace {

// A message from the board. The player's own are aligned to the right.
class GuildNotice_MessageCell : public UIDataController<GuildMessageVo> {
 public:
  Ref<Text> txtTalkName, txtTalkCont;
  void UpdateUI() override {
    setName(txtTalkName, Data()->name + "  ·  " + Func::formationLastDay(Data()->time));
    setName(txtTalkCont, Data()->info);
    // Both lines get the same value, so that name and text stay on one side.
    txtTalkName->align = txtTalkCont->align = Data()->uid == ownId() ? 1 : 0;
  }
};
DESCRIBE("zelq.ui.guild.GuildNotice_MessageCell", GuildNotice_MessageCell, void, txtTalkName, txtTalkCont);

// Tab 0 is the hall with the latest messages, and the other tabs share one card board. The heading
// is redrawn by UpdateUI whenever the guild changes, while renew also reloads the open tab.
class Guild_Notice : public UIViewController<> {
 public:
  Ref<Guild_IconCell> emblem;
  Ref<Text> txtGuildName, txtNumber, txtLv, txtRank, txtGuildPeople, txtContentNeiBu;
  Ref<Slider> slide;
  Ref<Button> btnEditNeiBu;
  Ref<TabController> tabs;
  Ref<SceneObject> objHall;
  std::vector<Ref<Button>> ways;
  Ref<TableView> talk;
  Ref<CardBoard> cards;
  Ref<GuildNotice_ExChoosePanel> posting;
  Ref<GuildNotice_ChooseChangeCard> answering;
  Ref<GuildNotice_FinshExchange> finished;

  void onCreate() override {
    UIViewController::onCreate();
    wrapRows(talk);
    renewAsFellowsAct(*this);
  }
  void OnBeforeShow() override {
    guilds()->onChangedUserGuild.addOnce(this, &Guild_Notice::UpdateUI);
    // The board must know its three panels before renew, which may load cards at once if a card
    // tab is open.
    cards->join(posting, answering, finished);
    renew();
    // Waits a moment, so that this page is set up before another one opens over it.
    after(.4, &Guild_Notice::leadOn);
  }
  void renew() override {
    UpdateUI();
    // Going through OnClickTab with the current index reloads the tab the player is on instead of
    // returning to the hall.
    OnClickTab(tabs->curIndex);
  }
  // Opens the page that was asked for.
  void leadOn() {
    constexpr int fromBossFight = 1;
    const Json given = UIViewPipeline::Get("GuildNotice", true).json;
    if (given == fromBossFight) GuildMain::OpenUI("GuildEnemyList");
    else if (!given.str().empty()) GuildMain::OpenUI(given.str());
  }
  void UpdateUI() {
    const Ref<User_guild> own = ownGuild();
    // Without a guild, the page keeps what it showed before.
    if (!own) return;
    emblem->setData(own->iconid, own->border, own->bg);
    setName(txtGuildName, own->name);
    setText(txtNumber, say("Player/id", own->id));
    setText(txtLv, say("Number/level", own->lv));
    setText(txtRank, rankInWords(guilds()->rankMyGuild));
    setText(txtGuildPeople, say("Guild/members") + format("{0}/{1}", own->num, memberCap(own->lv)));
    showExperience(slide, *own);
    // The notice for members goes first. If it is empty, the public one takes its place.
    setName(txtContentNeiBu, own->innote.empty() ? own->note : own->innote);
    show(btnEditNeiBu, guilds()->myDuty() == Duty::leader);
  }
  // The card board counts its pages from 0, without the hall: tab 1 loads page 0, tab 2 page 1.
  // Only the hall asks for messages, with the same request that the message board uses for
  // reading.
  void OnClickTab(int tab) {
    show(objHall, tab == 0);
    show(cards, tab != 0);
    if (tab != 0) return cards->load(tab - 1);
    api(this, "Guild.guildMessage", {{"type", 0}, {"front", 1}},
        [this](const Json& reply) { showList<GuildNotice_MessageCell>(talk, messagesIn(reply)); });
  }
  // The button passes the name of the view, so one handler serves many buttons.
  void OnClick_OpenUI(const std::string& viewName) { GuildMain::OnClickFloorBtn(viewName); }
  void OnClickNeiBu() { GuildMain::OnClickFloorBtn("GuildInformation"); }
  void OnClickTown() { GuildMain::OnClickFloorBtn("GuildTownUI"); }
  void OnClickBoard() { GuildMain::OpenUI("GuildMessage"); }
  void OnClickChat() { GuildMain::OnClickFloorBtn("Chat"); }
  void OnClickRank() { GuildMain::OpenUI("GuildRank"); }
  void OnClickOut() { guilds()->OnClickExitGuild(); }
};
DESCRIBE("zelq.ui.guild.Guild_Notice", Guild_Notice, ViewController, emblem, txtGuildName, txtNumber, txtLv, txtRank, txtGuildPeople,
         txtContentNeiBu, slide, btnEditNeiBu, tabs, objHall, ways, talk, cards, posting, answering, finished, OnClickTab, OnClick_OpenUI,
         OnClickNeiBu, OnClickTown, OnClickBoard, OnClickChat, OnClickRank, OnClickOut);

}  // namespace
}  // namespace guild
