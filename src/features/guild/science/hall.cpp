// The hall of research, and the guild's own research.
#include "features/guild/science/pages.h"

namespace guild {

DESCRIBE("zelq.ui.guild.GuildScienceListController", GuildScienceListController, void, tbView, OnClickBtnOpenLog);

namespace {

// Returns a list's entry for a level, or the last one if the list is shorter.
int atLevel(const std::string& list, int lv) { return numberOf(list, std::min(lv, int(split(list).size()) - 1)); }

// A science that the guild has no record of gets a fresh one, so callers can read level and
// experience without a test for null. The fresh record isn't stored in the guild.
Ref<User_guild_science> stateOf(const Base_guild_science& row) {
  const Ref<User_guild_science> known = ownGuild() ? ownGuild()->GetUserGuildScience(row.id) : nullptr;
  return known ? known : make<User_guild_science>(row.id);
}
// The list has one entry per level, counted from 0. With 5 entries the top is level 4: 4 + 1 >= 5
// holds, while level 3 still has a next one.
bool isAtTop(const Base_guild_science& row) { return stateOf(row)->lv + 1 >= int(row.ListExp().size()); }
// Looks up the entry for the next level, not for the present one. At the top, atLevel falls back
// to the last entry.
int guildLevelNeeded(const Base_guild_science& row) { return atLevel(row.guildLv, stateOf(row)->lv + 1); }
int guildLevel() { return ownGuild() ? ownGuild()->lv : 0; }

// One science of the guild with its progress. It reads the state afresh with each update and
// leaves the contribution itself to the list through OnClickAddContribute.
class GuildScienceCell : public UIDataController<Base_guild_science> {
 public:
  Ref<Cell> icon;
  Ref<Text> txtTitle, txtLv, txtInfo, txtNextInfo, txtCondition, txtFull;
  Ref<Slider> slider;
  Ref<CostLine> cost;
  Ref<Button> btnContribute;
  Callback<> OnClickAddContribute;

  void UpdateUI() override {
    const Base_guild_science& row = *Data();
    const Ref<User_guild_science> state = stateOf(row);
    const bool top = isAtTop(row), allowed = guildLevel() >= guildLevelNeeded(row);
    // At least 1, because the slider's part is divided by it.
    const int need = std::max(1, atLevel(row.exp, state->lv + 1));
    icon->picture = "icon/science/" + row.urlPic;
    icon->quality = theme::Quality(atLevel(row.quality, state->lv));
    setText(txtTitle, row.name);
    setText(txtLv, say("Number/level", state->lv));
    setText(txtInfo, say("Guild/effect", effectAt(state->lv)));
    setText(txtNextInfo, top ? "" : say("Popups/next", effectAt(state->lv + 1)));
    // Appears only if the guild's level is what holds the science back, so not at the top.
    setText(txtCondition, top || allowed ? "" : say("Guild/needsLevel", "#FF6400FF", guildLevelNeeded(row)));
    // Experience can exceed the need: 150 of 100 fills the slider just to its end, while the text
    // still says 150/100.
    setPart(slider, std::min(1.f, float(state->exp) / float(need)), format("{0}/{1}", state->exp, need));
    cost->set(top ? "" : row.cost);
    show(slider, !top);
    show(txtFull, top);
    // Hidden at the top or when the guild's level is too low. Whether the player can pay is a
    // separate condition, set in onCreate.
    show(btnContribute, !top && allowed);
  }
  void onCreate() override { needs(btnContribute, cost.get(), &CostLine::canPay); }
  void OnClickBtnAddContribute() { OnClickAddContribute(); }

 private:
  std::string effectAt(int lv) const {
    // The science for more members shows the resulting limit instead of the gain: with a limit of
    // 30 and an entry of 5, the text says 35. For the others the entry stands alone.
    const int base = Data()->id == int(GuildScienceType::MEMBER) ? memberCap(guildLevel()) : 0;
    return replaced(Data()->info, "#i", text(base + atLevel(Data()->count, lv)));
  }
};
DESCRIBE("zelq.ui.guild.GuildScienceCell", GuildScienceCell, void, icon, txtTitle, txtLv, txtInfo, txtNextInfo, txtCondition, txtFull,
         slider, cost, btnContribute, OnClickBtnAddContribute);

class GuildScienceLogCell : public Component {
 public:
  Ref<Text> txt_info;
  // Writes the time with two digits for each part after the year, so 7:05:09 becomes 07:05:09. The
  // content is a list, of which the entries 1 to 3, counted from 0, go into the line.
  void Data(const Json& entry) {
    const DateTime at = Func::GetTime(as<int64_t>(entry["time"]));
    const std::string when = format("{0}-{1}-{2} {3}:{4}:{5}", at.year, padded(at.month, 2), padded(at.day, 2), padded(at.hour, 2),
                                    padded(at.minute, 2), padded(at.second, 2)),
                      content = entry["content"].text();
    setName(txt_info, say("Guild/researchLine", when, pieceOf(content, 1), pieceOf(content, 2), numberOf(content, 3)));
  }
};
DESCRIBE("zelq.ui.guild.GuildScienceLogCell", GuildScienceLogCell, void, txt_info);

class GuildScienceLogListController : public UIViewController<> {
 public:
  Ref<TableView> tbView;
  void renew() override {
    api(this, "Guild.scienceLog", ownGid(),
        [this](const Json& reply) { showList<GuildScienceLogCell>(tbView, reply["sciencelogs"].items()); });
  }
};
DESCRIBE("zelq.ui.guild.GuildScienceLogListController", GuildScienceLogListController, ViewController, tbView);

// Opens the hall at its core, if `type` isn't 0. To open a list instead, pass its Page as a number.
struct GuildS_A_OpenTypeVo : Object {
  int type = 0;
};
DESCRIBE("GuildS_A_OpenTypeVo", GuildS_A_OpenTypeVo, void, type);

// The page around the three panels, of which SwitchPage shows one at a time.
class GuildScienceAddition : public UIViewController<> {
 public:
  enum Page { Guild, Personal, Addition };
  Ref<Text> txtTitle;
  Ref<TabController> tab;
  Ref<GuildScienceListController> scienceListController;
  Ref<GuildSciencePersonalController> personListController;
  Ref<GuildAdditionController> panelAddition;

  void OnBeforeShow() override {
    const Any given = GetPinelineData();
    const Ref<GuildS_A_OpenTypeVo> asked = given.as<GuildS_A_OpenTypeVo>();
    // A type other than 0 comes first and leads to the core. Otherwise the number 1 opens the
    // personal list, and anything else, including no data, the guild's list.
    const Page page = asked && asked->type != 0 ? Addition : given.json == int(Personal) ? Personal : Guild;
    tab->OnSwitchTab(page);
    // Called here as well, so that the right panel shows even if setting the tab doesn't report a
    // change.
    SwitchPage(page);
  }
  void SwitchPage(int page) {
    setText(txtTitle, page == Addition ? say("Guild/core") : say("Guild/research"));
    show(scienceListController, page == Guild);
    show(personListController, page == Personal);
    show(panelAddition, page == Addition);
  }
};
DESCRIBE("zelq.ui.guild.GuildScienceAddition", GuildScienceAddition, ViewController, txtTitle, tab, scienceListController,
         personListController, panelAddition, SwitchPage);

}  // namespace

// Runs each time the list is enabled, hence addOnce, which keeps a single subscription. The
// request then brings the guild up to date, and its reply draws the list.
void GuildScienceListController::onEnable() {
  guilds()->onChangedUserGuild.addOnce(this, &GuildScienceListController::SetUserData);
  api(this, "Guild.open", {{"idstr", ""}}, &GuildScienceListController::SetUserData);
}

// Draws the rows from the table of sciences, so those the guild hasn't begun appear too. The
// callback holds its own reference to the row, as it runs long after this loop.
void GuildScienceListController::SetUserData() {
  showList<GuildScienceCell>(tbView, Base_guild_science::table.all(),
                             [this](GuildScienceCell& cell, const Ref<Base_guild_science>& row, int) {
                               cell.Data(row);
                               cell.OnClickAddContribute = {this, [this, row] { OnClickBtnContribute(*row); }};
                             });
}

void GuildScienceListController::OnClickBtnContribute(const Base_guild_science& row) {
  // Sound, new figures and thanks wait for the reply, so a click alone changes nothing on the
  // page.
  api(this, "Guild.donation", {{"id", row.id}, {"gid", loadedPlayer()->gid}}, [this] {
    playKeySound("GuildGive");
    SetUserData();
    tip()->ViewSys(say("Guild/scholarsThank"));
  });
}

}  // namespace guild
