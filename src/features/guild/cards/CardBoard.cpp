/*
 * Shows the requests for shards posted in the guild and carries out a tap on one: collecting or
 * withdrawing an own request, giving a shard, or choosing what to take in exchange. Replies that
 * carry the board pass through CardBoard::show, which tells the posting panel which requests of
 * the player still stand and then rebuilds the list. An exchange takes a detour through the
 * answering panel, which hands the chosen hero back to the board. join has to come before the
 * first load, because show, act and OnClickPost use the panels it sets.
 */
#include "features/guild/cards/CardBoard.h"

#include "data/heroes/PetPort.h"
#include "net/refusal.h"

namespace guild {

// A pair gives the key in the server's data where it differs from the field's name: num fills
// needCard, and got fills getNum.
DESCRIBE("GuildNotice_ExchangeCellVo", GuildNotice_ExchangeCellVo, void, id, uid, type, (petId, "pid"), (needCard, "num"), (getNum, "got"),
         collected, (nameOther, "name"), (arrPetId_other, "expend_pid"));
DESCRIBE("zelq.ui.guild.GuildNotice_ChooseChangeCard", GuildNotice_ChooseChangeCard, void, given, taken, txtNum, offered,
         OnClick_ChooseCard, OnClick_MakeSure);
DESCRIBE("zelq.ui.guild.GuildNotice_FinshExchange", GuildNotice_FinshExchange, void, given, taken, txtName, txtNum_out, txtNum_in);
DESCRIBE("zelq.ui.guild.CardBoard", CardBoard, void, list, OnClickPost);

static Ref<User_pet> heroOf(int pid) { return port<PetPort>()->GetUserPetPID(pid); }
// 0 means either that the player lacks the hero or that there are no shards for it. Where the
// difference matters, the code asks heroOf.
int cardsOf(int pid) { return heroOf(pid) ? heroOf(pid)->card : 0; }

// Returns how many shards the hero's next level takes. 0: none.
static int cardsToRise(const Base_pet& row, const User_pet& hero) {
  // With lvup_type 0 the cost depends on level and quality, otherwise on the level alone. At the
  // top level there is no row for the next one, and the cost is 0.
  if (row.lvup_type == 0) {
    const Ref<Base_exp> next = PetPort::GetBaseExp(hero.lv + 1, row.quality);
    return next ? next->cost_card : 0;
  }
  const Ref<Base_exp_part> next = PetPort::GetBaseExpPart(hero.lv + 1);
  return next ? next->cost_card : 0;
}

void showCard(const Ref<Cell>& cell, int pid) {
  const Ref<Base_pet> row = PetPort::GetBasePetByID(pid);
  cell->picture = row ? "icon/head/" + pieceOf(row->urlPic, 0) : "";
  // Qualities count from 1 in the table and from 0 in the theme.
  cell->quality = row ? theme::Quality(row->quality - 1) : theme::Quality::none;
  cell->state = row ? Cell::normal : Cell::empty;
  // Cleared before the early return, or a cell used again for a hero the player lacks would keep
  // its old number.
  cell->count.clear();
  if (!row || !heroOf(pid)) return;
  const int needed = cardsToRise(*row, *heroOf(pid));
  // With 12 shards and 30 needed this reads 12/30. At the top level it is just 12.
  cell->count = text(cardsOf(pid)) + (needed ? "/" + text(needed) : "");
}

// Shows the offered shards. If the player doesn't have the hero, they are dark and can't be taken.
static void showOffered(const std::vector<Ref<Cell>>& cells, const GuildNotice_ExchangeCellVo& request) {
  for (size_t i = 0; i < cells.size(); ++i) {
    // Gifts offer nothing in return, and an exchange may offer fewer kinds than there are cells.
    // The cells left over are hidden.
    const bool there = request.type == request.exchange && i < request.arrPetId_other.size();
    show(cells[i], there);
    if (!there) continue;
    showCard(cells[i], request.arrPetId_other[i]);
    // Has to follow showCard, which sets the state to normal. The player's own request isn't
    // darkened.
    if (request.uid != ownId() && !heroOf(request.arrPetId_other[i])) cells[i]->state = Cell::missing;
  }
}

namespace {

class GuildNotice_ExchangeCell : public UIDataController<GuildNotice_ExchangeCellVo> {
 public:
  Ref<Cell> wanted;
  Ref<Text> txtName_Other, txtGet_num;
  std::vector<Ref<Cell>> offered;
  Ref<Button> btnExchange, btnDonate, btnOwn;
  Callback<> act;

  void UpdateUI() override {
    const GuildNotice_ExchangeCellVo& request = *Data();
    const bool own = request.uid == ownId(), gift = request.type == request.gift;
    showCard(wanted, request.petId);
    showOffered(offered, request);
    setName(txtName_Other, request.nameOther);
    const std::string count =
        gift ? format("<color=#00ACEE>{0}</color>/{1}", request.getNum, request.needCard) : "×" + text(request.needCard);
    setText(txtGet_num, PetPort::GetBasePetByID(request.petId)->name + "  " + count);
    // Just one of the three buttons shows: btnOwn on the player's own request, otherwise the one
    // that suits the type.
    show(btnExchange, !own && !gift);
    show(btnDonate, !own && gift);
    show(btnOwn, own);
    // With 5 shards received and 3 collected, 2 are waiting and the button collects. When the
    // numbers are equal it withdraws the request.
    const bool waits = request.getNum > request.collected;
    setText(btnOwn->label, waits ? say("Guild/collect") : say("Guild/withdraw"));
    btnOwn->kind = waits ? "gold" : "plain";
  }
  void onCreate() override {
    needs(btnDonate, this, [this](bool tell) { return !Data() || cardsOf(Data()->petId) > 0 || unmet(tell, "Guild/fewCards"); });
  }
  void OnClickBtn() { act(); }
};
DESCRIBE("zelq.ui.guild.GuildNotice_ExchangeCell", GuildNotice_ExchangeCell, void, wanted, txtName_Other, txtGet_num, offered, btnExchange,
         btnDonate, btnOwn, OnClickBtn);

}  // namespace

// --- the board

void CardBoard::join(Ref<GuildNotice_ExChoosePanel> toPost, Ref<GuildNotice_ChooseChangeCard> toAnswer,
                     Ref<GuildNotice_FinshExchange> done) {
  posting = std::move(toPost);
  answering = std::move(toAnswer);
  finished = std::move(done);
}

void CardBoard::load(int kind) {
  exShowType = kind;
  api(this, "ExchangeCard.list", {}, &CardBoard::show);
}

void CardBoard::show(const Json& reply) {
  showGained(reply);
  posting->hear(reply);
  std::vector<CardRequest> requests;
  // Tabs count from 0 and types from 1: tab 1 shows type 2, the gifts.
  for (const Json& request : reply["guild_cards_board"].items())
    if (request["type"] == exShowType + 1) fill(*requests.emplace_back(make<GuildNotice_ExchangeCellVo>()), request);
  showList<GuildNotice_ExchangeCell>(list, requests, [this](GuildNotice_ExchangeCell& cell, const CardRequest& request, int) {
    cell.Data(request);
    // Holds its own reference to the request, which therefore outlives the local list.
    cell.act = {this, [this, request] { act(request); }};
  });
}

void CardBoard::OnClickPost() { posting->ShowUI({this, &CardBoard::show}, exShowType); }

// After a refusal the list is loaded again, as another member may have been faster.
void CardBoard::act(const CardRequest& request) {
  const OrElse again{this, [this] { load(exShowType); }};
  // Collecting and withdrawing are the same call. The button differs just in its label.
  if (request->uid == ownId()) return api(this, "ExchangeCard.getCardAward", {{"id", request->id}}, &CardBoard::show);
  if (request->type == request->exchange)
    return answering->SetData(request, {this, [this, request](int taken) { exchange(request, taken); }});
  api(this, "ExchangeCard.donateCard", {{"id", request->id}, {"num", 1}}, &CardBoard::show);
}

void CardBoard::exchange(const CardRequest& request, int taken) {
  // The fallback made in act is gone by the time the player has chosen, so the exchange needs its
  // own.
  const OrElse again{this, [this] { load(exShowType); }};
  // needCard counts both ways: the player gives that many shards of petId and takes as many of the
  // chosen kind.
  const Json answer{{"id", request->id}, {"pid", taken}, {"num", request->needCard}};
  api(this, "ExchangeCard.exchangeCard", answer, [this, request, taken](const Json& reply) {
    show(reply);
    finished->SetData(request->petId, taken, request->needCard, request->nameOther);
  });
}

// --- answering a request

void GuildNotice_ChooseChangeCard::SetData(CardRequest request, Callback<int> takes) {
  _vo = std::move(request);
  _acOk = std::move(takes);
  // The last choice must go before UpdateUI runs, since it would index the offers of the new
  // request.
  cardPos = -1;
  needs("OnClick_MakeSure", this, [this](bool tell) {
    if (cardPos < 0) return unmet(tell, "Guild/chooseTaken");
    // The player pays with the wanted shards, so it is petId that must be in stock, not the kind
    // taken.
    return cardsOf(_vo->petId) >= _vo->needCard || unmet(tell, "Guild/tooFew");
  });
  object().setActive(true);
  UpdateUI();
}

void GuildNotice_ChooseChangeCard::UpdateUI() {
  showCard(given, _vo->petId);
  // While nothing is chosen, pid 0 shows an empty place.
  showCard(taken, cardPos < 0 ? 0 : _vo->arrPetId_other[size_t(cardPos)]);
  setText(txtNum, "-" + text(_vo->needCard));
  showOffered(offered, *_vo);
  // Comes after showOffered, which sets the states of the visible cells anew.
  if (cardPos >= 0) offered[size_t(cardPos)]->state = Cell::chosen;
}

void GuildNotice_ChooseChangeCard::OnClick_ChooseCard(int pos) {
  if (!heroOf(_vo->arrPetId_other[size_t(pos)])) return tip()->ViewSys(say("Guild/lacksHero"));
  cardPos = pos;
  UpdateUI();
}

void GuildNotice_ChooseChangeCard::OnClick_MakeSure() {
  // Relies on the condition registered in SetData: with cardPos at -1 there would be no offer to
  // read.
  _acOk(_vo->arrPetId_other[size_t(cardPos)]);
  object().setActive(false);
}

void GuildNotice_FinshExchange::SetData(int pid_out, int pid_in, int num, const std::string& name) {
  object().setActive(true);
  setName(txtName, name);
  showCard(given, pid_out);
  showCard(taken, pid_in);
  setText(txtNum_out, "-" + text(num));
  setText(txtNum_in, "+" + text(num));
}

}  // namespace guild
