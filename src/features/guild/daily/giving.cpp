// Signing in, once a day, and giving devotion, a few times a day. The player chooses between ways to give.
#include "features/guild/guildScreens.h"
#include "ui/popups/awards.h"
#include "ui/popups/buying.h"

namespace guild {
namespace {

// One way to give: what it costs, and what it brings.
class GuildDevoteCell : public Component {
 public:
  // These fields and OnClickBtn are bound by name in DESCRIBE below, so a rename has to be made in
  // both places.
  Ref<Image> imgKind;
  Ref<CellItemList> content;
  Ref<CostLine> txtCost;
  Ref<Button> btn;
  // The owning page sets this anew each time it calls SetData, with its own index captured, so the
  // cell need not know which way it stands for.
  Callback<> give;

  // refusal: why the player can't give any more today; 0: they can.
  void SetData(const char* picture, const std::string& cost, const std::string& award, TextId refusal) {
    setPicture(imgKind, picture);
    content->setData(award);
    // With a refusal the price is blanked. That doesn't upset the check below, which tests the
    // refusal first and then never asks txtCost whether it can be paid.
    txtCost->set(refusal ? "" : cost);
    needs(btn, this, [this, refusal](bool tell) { return refusal ? unmet(tell, refusal) : txtCost->canPay(tell); });
  }
  void OnClickBtn() { give(); }
};
DESCRIBE("zelq.ui.guild.GuildDevoteCell", GuildDevoteCell, void, imgKind, content, txtCost, btn, OnClickBtn);

class GuildSign : public UIViewController<> {
 public:
  std::vector<Ref<GuildDevoteCell>> ways;  // the common way and the sumptuous one
  Ref<ChestBar> sliderBoxsController;
  Ref<Text> txtCount;

  // Draws what is already known at once, then asks the server and draws again on the reply. The
  // event covers later changes to the guild.
  void renew() override {
    guilds()->onChangedUserGuild.addOnce(this, &GuildSign::UpdateUI);
    UpdateUI();
    api(this, "Guild.init", {}, &GuildSign::UpdateUI);
  }
  void UpdateUI() {
    // Both records are read below without further checks: the guild for signNum, the member for
    // signAward.
    if (!ownGuild() || !guilds()->GetMyMember()) return;
    // One flag serves both ways, so signing in by either closes the other for the day.
    const bool signedIn = guilds()->IsChectSignComplete();
    for (const int way : {0, 1}) {
      GuildDevoteCell& cell = *ways[size_t(way)];
      cell.SetData(way ? "items/book5" : "items/book1", pieceOf(row()->cost, way, '|'), prizeOf(way),
                   signedIn ? "Popups/signedInToday" : 0);
      // The lambda copies way, since the loop variable is gone by the time of the click.
      cell.give = {this, [this, way] { OnClickGuildSign(way); }};
      setText(cell.btn->label, signedIn ? say("Week/signedToday") : say("Guild/signIn"));
    }
    std::vector<ChestBar::Step> boxes;
    // While the arguments are worked out the new box isn't in the list yet, so boxes.size() is its
    // own index: 0 for the first. A 1 at that index in signAward marks the box as already taken.
    for (const int needed : listOf<int>(row()->signNum))
      boxes.push_back({double(needed), numberOf(guilds()->GetMyMember()->signAward, int(boxes.size())) == 1});
    sliderBoxsController->set(ownGuild()->signNum, boxes);
    setText(txtCount, text(ownGuild()->signNum));
  }
  // A box that isn't ready only shows its contents and sends nothing. Otherwise its index, counted
  // from 0, goes to the server.
  void OnClickSlideCB(int index) {
    if (!sliderBoxsController->ready(index)) return showBoxContents(pieceOf(row()->award, index, '|'), "");
    api(this, "Guild.AddAward", {{"index", index}}, &GuildSign::answered);
  }
  // Shared by the sign-in and the boxes: both replies may carry prizes, and both change the counts
  // shown.
  void answered(const Json& reply) {
    showGained(reply);
    UpdateUI();
  }

 private:
  static Ref<Base_guild_sign> row() { return Base_guild_sign::table.first("1"); }
  // The prize, with the bonus from the guild's research.
  static std::string prizeOf(int way) {
    const Ref<User_guild_science> rollCall = ownGuild()->GetUserGuildScience(GuildScienceType::ATTEND);
    // The research count is a percentage, and without the research the share is 1. The 100. keeps
    // the division from being cut to a whole number: a count of 50 gives 1.5, so an entry of 200
    // is shown as 300.
    const double share = 1 + (rollCall ? rollCall->Count() : 0) / 100.;
    std::vector<std::string> prizes;
    for (const std::string& entry : split(pieceOf(row()->signAward, way, '|')))
      prizes.push_back(kindOfEntry(entry) + ":" + text(toInt(countOfEntry(entry) * share)));
    return join(prizes);
  }
  void OnClickGuildSign(int way) {
    Json parameters = ownGid();
    // The common way sends no type at all; only the sumptuous one adds it.
    if (way == 1) parameters.set("type", 1);
    api(this, "Guild.sign", parameters, &GuildSign::answered);
  }
};
DESCRIBE("zelq.ui.guild.GuildSign", GuildSign, ViewController, ways, sliderBoxsController, txtCount, OnClickSlideCB);

// Unlike GuildSign, this page doesn't redraw itself after its own request. The count and the cells
// change when the members' event runs Init again.
class GuildDevoteController : public UIViewController<> {
 public:
  Ref<Text> txt_devote_number;
  std::vector<Ref<GuildDevoteCell>> guildDevoteCells;

  void renew() override {
    guilds()->onValueChangedMemberAll.addOnce(this, &GuildDevoteController::Init);
    Init();
  }
  void Init() {
    static constexpr const char* pictures[] = {"items/gold-coins-medium", "items/chest-plain-open", "items/chest-open"};
    const Ref<Base_guild_devote> row = Base_guild_devote::table.first("1");
    // Without a member record nothing is left, so every cell refuses. With 5 allowed and 2 used
    // the text ends in (3/5).
    const int left = guilds()->GetMyMember() ? row->num - guilds()->GetMyMember()->devotenum : 0;
    setText(txt_devote_number, say("Guild/leftToday") + format("({0}/{1})", left, row->num));
    // The cells are bound from outside, and each needs an entry in pictures and a piece of cost
    // and award at its index.
    for (int kind = 0; kind < int(guildDevoteCells.size()); ++kind) {
      GuildDevoteCell& cell = *guildDevoteCells[size_t(kind)];
      cell.SetData(pictures[kind], pieceOf(row->cost, kind, '|'), pieceOf(row->award, kind, '|'), left > 0 ? 0 : "Popups/noneLeftToday");
      cell.give = {this, [this, kind] { devote(kind); }};
    }
  }

 private:
  // Takes the price from the same piece of the row that the cell shows, and passes the request on
  // as the callback for askIfDear.
  void devote(int kind) {
    const std::string price = pieceOf(Base_guild_devote::table.first("1")->cost, kind, '|');
    askIfDear(say("Guild/askGive", Func::MoneyItemToIcon(price, 35)), price, {this, [this, kind] { give(kind); }});
  }
  void give(int kind) {
    api(this, "Guild.devote", {{"type", kind}}, [](const Json& reply) {
      tip()->ViewSys(say("Guild/thanks"));
      showGained(reply);
    });
  }
};
DESCRIBE("zelq.ui.guild.GuildDevoteController", GuildDevoteController, ViewController, txt_devote_number, guildDevoteCells);

}  // namespace
}  // namespace guild
