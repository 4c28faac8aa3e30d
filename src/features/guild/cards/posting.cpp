// Writing a request for shards. Those that fit the marked slot are listed below the slots. A tap puts them into it.
#include "data/heroes/PetPort.h"
#include "features/guild/cards/CardBoard.h"

namespace guild {

DESCRIBE("zelq.ui.guild.GuildNotice_ExChoosePanel", GuildNotice_ExChoosePanel, void, tabs, goEx, slots, txtAmount, _tableView, OnChangeType,
         OnClick_SelectCard_Ex, OnClick_MakeSure);

namespace {

class GuildNotice_MyCardCell : public Component {
 public:
  Ref<Cell> card;
  Callback<> acSelect;
  // Runs a copy, because take redraws the list, and that assigns a new acSelect to the cells while
  // the old one is still running.
  void OnClick_Select() { Callback<>{acSelect}(); }
};
DESCRIBE("zelq.ui.guild.GuildNotice_MyCardCell", GuildNotice_MyCardCell, void, card, OnClick_Select);

}  // namespace

void GuildNotice_ExChoosePanel::ShowUI(Reply posted, int tab) {
  acMakeSure = std::move(posted);
  needs("OnClick_MakeSure", this, [this](bool tell) { return mayPost(tell); });
  object().setActive(true);
  tabs->OnSwitchTab(tab);
  OnChangeType(tab);
}

void GuildNotice_ExChoosePanel::hear(const Json& board) {
  // Starts from nothing, so a request that has left the board no longer blocks a new one.
  stands = {};
  for (const Json& request : board["guild_cards_board"].items())
    if (request["uid"] == ownId()) stands[request["type"] == GuildNotice_ExchangeCellVo::gift ? 1 : 0] = true;
  askedAt = as<int>(board["guild_cards_asked"]);
}

bool GuildNotice_ExChoosePanel::mayPost(bool tell) const {
  const bool isPlea = showType == 1;
  // The flag serves as index: false reads the exchange at 0, true the gift at 1.
  if (stands[isPlea]) return unmet(tell, "Guild/askedAlready");
  // Has to precede the next check, because bracketOf looks up the hero's row and needs a real pid.
  if (!pids[0]) return unmet(tell, isPlea ? say("Guild/noneChosen") : say("Guild/chooseWanted"));
  // Asked at 1000 with a cooling time of 600, the player may ask again from 1600 on.
  if (isPlea) return askedAt + bracketOf(pids[0])->cooling_time <= Singleton::curServerTime() || unmet(tell, "Guild/askedLately");
  // Skips the first slot, which holds the wanted shards and is no offer.
  const bool offers = std::any_of(pids.begin() + 1, pids.end(), [](int pid) { return pid != 0; });
  return offers || unmet(tell, "Guild/offerSomething");
}

void GuildNotice_ExChoosePanel::OnChangeType(int tab) {
  showType = tab;
  curPos = 0;
  pids = {};
  show(goEx, tab == 0);
  UpdateUI();
}

// Returns the row for the hero's quality, at the highest level in the table that the player has reached.
Ref<Base_guild_exchange_card> GuildNotice_ExChoosePanel::bracketOf(int pid) const {
  int reached = 0;
  Base_guild_exchange_card::table.each([&](const Base_guild_exchange_card& row) {
    // With rows for levels 1, 20 and 40, a player at level 35 reaches 20.
    if (row.lv <= loadedPlayer()->lv) reached = std::max(reached, row.lv);
  });
  const int quality = PetPort::GetBasePetByID(pid)->quality;
  return Base_guild_exchange_card::table.first(
      [&](const Base_guild_exchange_card& row) { return row.lv == reached && row.quality == quality; });
}

// An offer must share the bracket of the wanted shards. As the player's level is the same for
// both, that means equal quality. No kind may be used twice, and the player must own the full
// number asked for.
bool GuildNotice_ExChoosePanel::fits(int pid) const {
  const Ref<Base_guild_exchange_card> bracket = bracketOf(pid);
  if (!bracket || curPos == 0) return bool(bracket);  // wanted shards needn't be owned
  return bracket == bracketOf(pids[0]) && !std::ranges::count(pids, pid) && cardsOf(pid) >= bracket->num;
}

void GuildNotice_ExChoosePanel::UpdateUI() {
  for (size_t i = 0; i < slots.size(); ++i) {
    showCard(slots[i], pids[i]);
    sparkle(slots[i], int(i) == curPos);
  }
  // pids[0] was let in by fits, so its bracket exists.
  setText(txtAmount, pids[0] ? say("Guild/cardsAsked", bracketOf(pids[0])->num) : "");
  // Worked out anew on each redraw, since the marked slot and the kinds already placed decide what
  // fits.
  std::vector<int> candidates;
  for (const HeroPetCardSort& hero : port<PetPort>()->GetPetSort(0, 0, false, false, FormationType::Null))
    if (hero.userPet && hero.basePet->card_type == 1 && fits(hero.basePet->id)) candidates.push_back(hero.basePet->id);
  showList<GuildNotice_MyCardCell>(_tableView, candidates, [this](GuildNotice_MyCardCell& cell, int pid, int) {
    showCard(cell.card, pid);
    // Can apply just while the first slot is marked: for the others, fits rejects a kind that is
    // already placed.
    if (pid == pids[0]) cell.card->state = Cell::chosen;
    cell.acSelect = {this, [this, pid] { take(pid); }};
  });
}

void GuildNotice_ExChoosePanel::OnClick_SelectCard_Ex(int slot) {
  if (slot != 0 && !pids[0]) return tip()->ViewSys(say("Guild/wantedFirst"));
  // The offers depend on the bracket of the wanted shards, so going back to the first slot empties
  // them too.
  if (slot == 0) pids = {};
  curPos = slot;
  UpdateUI();
}

void GuildNotice_ExChoosePanel::take(int pid) {
  pids[size_t(curPos)] = pid;
  // An exchange moves on to the next slot and stays on the last, index 4. A gift has just the
  // first slot, so another tap replaces the choice.
  if (showType == 0) curPos = std::min(curPos + 1, int(pids.size()) - 1);
  UpdateUI();
}

void GuildNotice_ExChoosePanel::OnClick_MakeSure() {
  Json request{{"type", showType + 1}, {"pid", pids[0]}, {"num", bracketOf(pids[0])->num}};
  std::vector<std::string> offered;
  // Empty slots are skipped, so the offers are sent without gaps wherever the player placed them.
  for (size_t i = 1; i < pids.size(); ++i)
    if (pids[i]) offered.push_back(text(pids[i]));
  if (showType == 0) request.set("expend_pid", join(offered));
  api(this, "ExchangeCard.requestCard", request, [this](const Json& reply) {
    object().setActive(false);
    Reply{acMakeSure}(reply);
  });
}

}  // namespace guild
