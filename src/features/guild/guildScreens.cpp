/*
 * Opens the guild's pages and holds the small helpers they share. OpenUI chooses between replacing
 * the page and covering it, and OnClickFloorBtn goes through it after fetching what some pages
 * need. Entering the guild asks the server first, and the reply decides between the town, the
 * front page and the list of guilds. The rest turns table rows into pictures, bars and limits, and
 * keeps the sort arrows on column heads.
 */
#include "features/guild/guildScreens.h"

#include <algorithm>

#include "engine/core/answer.h"
#include "features/guild/badges.h"
#include "features/guild/popups.h"
#include "shell/MainController.h"
#include "stage/sound/SoundManager.h"
#include "ui/views/openings.h"
#include "ui/views/renewal.h"

namespace guild {

DESCRIBE("TitledPrize", TitledPrize, void, cell, txt_title);

void TitledPrize::SetData(const std::string& award, const std::string& title) {
  cell->Data(make<CommonCellData>(Any(award)));
  setText(txt_title, title);
}

// An empty name means that the page isn't open yet, and only a notice appears. The guild's town
// relies on this for closed buildings.
void GuildMain::OpenUI(const std::string& uiName, const Any& data) {
  if (uiName.empty()) return tip()->ViewSys(say("Open/notYet"));
  // Marks the page as looked at before the red dots are worked out again, so that the update takes
  // it into account.
  if (uiName == "GuildDevoteList") {
    guildLookDevote.looked();
    updateRed("root/guild");
  }
  // The exchange gets its own data here, and what the caller passed is dropped. The names in
  // popups cover the current page; all others go to the normal layer.
  if (uiName == "ExchangeTab") ::OpenUI(uiName, {.data = make<ExchangeOpenVO>("guild")});
  else if (std::ranges::count(popups, uiName)) ::OpenUI(uiName, {.parent = container(Layer::Top), .data = data, .isAdd = true});
  else ::OpenUI(uiName, {.parent = container(Layer::Normal), .data = data});
}

// Opens the member screen. First drops all other members' records, so that nobody who has left stays listed.
static void openMembers(int tab) {
  if (!guilds()->GetMyMember()) return tip()->ViewSys(say("Guild/noMembership"));
  // Must come before the request, since the reply fills the records again. The player's own record
  // is kept, which is why its presence is checked first.
  guilds()->DeleteMenberOther();
  api(guilds().get(), "Guild.guildMember", ownGid(), [tab] { GuildMain::OpenUI("GuildMember", tab); });
}

void GuildMain::OnClickFloorBtn(const std::string& viewName) {
  constexpr int manageTab = 1, guildChannel = 2;
  if (viewName == "GuildMember") openMembers(manageTab);
  else if (viewName == "GuildInformation") api(guilds().get(), "Guild.openSign", {}, [] { OpenUI("GuildInformation"); });
  else if (viewName == "Chat") ::OpenUI("Chat", {.data = guildChannel, .isAdd = true});
  else if (viewName == "GuildTownUI") ::OpenUI("GuildTownUI", {.data = make<GuildJumpVo>()});
  else OpenUI(viewName);
}

// Opens the guild, or without one the list of guilds. A jump leads through the guild's town, anything else to the front page.
static bool enter(const Any& data) {
  // The request belongs to the guild's port and not to a page, because no guild page need be open
  // yet. The data is copied into the callback for use when the reply comes.
  api(guilds().get(), "Guild.openMain", {}, [data](const Json& reply) {
    if (reply.has("rank")) guilds()->rankMyGuild = as<int>(reply["rank"]);
    // The cast gives null for anything but a jump, which leads to the front page.
    const char* home = data.as<GuildJumpVo>() ? "GuildTownUI" : "GuildNotice";
    if (reply.has("user_guild")) MainController::directOpen(home, {.parent = container(Layer::Normal), .data = data});
    else if (reply.has("guildlist")) ::OpenUI("GuildList");
  });
  return false;
}
static const Answer leadsIn{showGuild, enter};

void renewAsFellowsAct(Component& page) {
  for (const char* push : {"GuildNews", "Guild.guildMember"}) renewAt(page, push);
}
void renewAsFellowsAct(Component& part, Callback<> ask) {
  renewBy(part, std::move(ask));
  renewAsFellowsAct(part);
}

int ownId() { return loadedPlayer()->uid; }
Json ownGid() { return {{"gid", loadedPlayer()->gid}}; }

// A level without a row in the table gives 0.
int memberCap(int lv) {
  const Ref<Base_guild> level = Port_Guild::GetBaseGuild(lv);
  return level ? level->max : 0;
}

std::string emblemOf(int iconid) {
  const std::string name = Port_Guild::GetGuildIcon(iconid);
  // An unknown icon stays an empty name, so the folder alone is never passed on as a picture.
  return name.empty() ? "" : "icon/guild/" + name;
}

void showHead(const Ref<Cell>& cell, int avatar) {
  cell->picture = headOf(avatar);
  cell->quality = theme::Quality::none;
}

void showExperience(const Ref<Slider>& bar, const User_guild& of) {
  const Ref<Base_guild> level = Port_Guild::GetBaseGuild(of.lv);
  // No row, or a row that needs no experience, counts as the highest level. This also keeps the
  // division below from dividing by zero. With 150 of 200 the bar stands at 0.75; with 250 of 200
  // it stays at 1, while the text still says 250/200.
  if (!level || !level->exp) return setPart(bar, 1, say("Guild/highestLevel"));
  setPart(bar, std::min(1.f, float(of.exp) / float(level->exp)), say("Guild/experience", format("{0}/{1}", of.exp, level->exp)));
}

static void dropArrows(const std::vector<Ref<Button>>& heads) {
  // The arrows live in the label's own text, so they are cut out again with their leading space,
  // which must match what mark adds.
  for (const Ref<Button>& head : heads) head->label->text = replaced(replaced(head->label->text, " ↓", ""), " ↑", "");
}

void ColumnOrder::mark(const std::vector<Ref<Button>>& heads, int column, bool ascending) {
  // Clearing all heads first leaves at most one arrow in the row.
  dropArrows(heads);
  heads[size_t(column)]->label->text += ascending ? " ↑" : " ↓";
}

bool ColumnOrder::press(const std::vector<Ref<Button>>& heads, int column) {
  // erase gives the number removed: 0 on a column's first press, so it sorts downwards and is
  // noted; 1 on the second, so it sorts upwards and the note is gone; the third is like the first.
  // Each column keeps its own turn.
  const bool ascending = ascendNext.erase(column);
  if (!ascending) ascendNext.insert(column);
  mark(heads, column, ascending);
  return ascending;
}

void ColumnOrder::reset(const std::vector<Ref<Button>>& heads) {
  // Forgets the turns too, so that the next press of any column sorts downwards again.
  ascendNext.clear();
  dropArrows(heads);
}

// Both arguments travel in the page's data: the page marks one emblem and reports the choice
// through the callback.
void chooseEmblem(Ref<Base_guildIcon> marked, Callback<Ref<Base_guildIcon>> chosen) {
  const Ref<GuildCreate_ChangIconVo> vo = make<GuildCreate_ChangIconVo>();
  vo->baseData = std::move(marked);
  vo->_acOk = std::move(chosen);
  GuildMain::OpenUI("GuildChangeIcon", vo);
}

}  // namespace guild
