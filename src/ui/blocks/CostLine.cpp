/*
 * Turns cost texts such as "gold:500,i_1101:2" into amounts, compares them with what the player
 * holds, and shows them as a row of pictures, as coloured words or as an owned count. Each of
 * these pieces has a recount(), which followPurse ties to the ports that report changes in the
 * player's holdings. Setting new costs also recounts, so a piece is right at once and stays right
 * while it is enabled. The answers at the end tell the engine about rubies and ruby prices.
 */
#include "ui/blocks/CostLine.h"

#include <algorithm>

#include "data/equipment/Port_gem.h"
#include "data/heroes/PetPort.h"
#include "data/items/ItemPort.h"
#include "data/items/holdings.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "engine/draw/markup.h"
#include "engine/interface/thumb.h"
#include "engine/io/localisation.h"
#include "services/Language.h"
#include "ui/cells/CommonCellData.h"
#include "ui/func/Func.h"
#include "ui/tips/TipPort.h"
#include "ui/top/MainTop.h"

DESCRIBE("CostLine", CostLine, Box, caption, owned, inWords);

using Amounts = std::vector<std::pair<std::string, int64_t>>;

// Returns each code once, with the sum of its amounts.
static Amounts amountsOf(const std::string& costs) {
  // Equal codes must be added up, as each sum is compared with the holdings once: with 500 gold
  // held, "gold:300,gold:300" would otherwise pass twice. Entries without a colon are skipped, and
  // the order of first appearance is kept.
  Amounts all;
  for (const std::string& entry : split(costs)) {
    const std::vector<std::string> halves = split(entry, ':');
    if (halves.size() < 2) continue;
    const auto known = std::ranges::find(all, halves[0], &Amounts::value_type::first);
    (known == all.end() ? all.emplace_back(halves[0], 0) : *known).second += toLong(as<double>(Json(halves[1])));
  }
  return all;
}

static std::vector<std::string> lackingOf(const std::string& costs) {
  std::vector<std::string> codes;
  for (const auto& [code, need] : amountsOf(costs))
    if (heldOf(code) < need) codes.push_back(code);
  return codes;
}
// Unlike canPay(costs, false), this counts missing rubies as missing.
bool holdsAll(const std::string& costs) { return lackingOf(costs).empty(); }

// A button isn't grey just because rubies are missing: a press then leads to the store, which sells them.
static bool pays(const std::string& code, int64_t need, bool tell) {
  if (heldOf(code) >= need || (!tell && code == "spar")) return true;
  if (tell) tellShortfall(code + ":" + text(need));
  return false;
}

bool canPay(const std::string& costs, bool tell) {
  // all_of stops at the first amount that fails, so a press tells of one shortfall and not of
  // several at once.
  return std::ranges::all_of(amountsOf(costs), [tell](const auto& amount) { return pays(amount.first, amount.second, tell); });
}
bool CostLine::canPay(bool tell) const {
  return std::ranges::all_of(entries, [tell](const Entry& entry) { return pays(entry.code, entry.need, tell); });
}

std::string CostLine::inWords() const {
  std::vector<std::string> all;
  for (const Entry& entry : entries) all.push_back(entry.code + " " + text(entry.need));
  return join(all, ", ");
}

void CostLine::set(const std::string& costs, int times) {
  entries.clear();
  for (const auto& [code, need] : amountsOf(costs)) {
    Entry& entry = entries.emplace_back();
    entry.code = code;
    entry.picture = code.starts_with("pf_") ? "symbols/puzzle" : MainTop::pictureFor(code);  // a portrait would mean whole heroes
    // `times` is for buying several at once: "gold:500" with times 3 needs 1500, and canPay() and
    // inWords() use that total.
    entry.need = need * times;
  }
  recount();
}

void CostLine::recount() {
  for (Entry& entry : entries) {
    const int64_t has = heldOf(entry.code);
    entry.enough = has >= entry.need;
    entry.shown = (owned ? shortNumber(double(has)) + "/" : "") + shortNumber(double(entry.need));
  }
  // changed() hands this on once and clears it, so each recount is reported a single time.
  fresh = true;
}

template <class C> static void followPurse(C* piece) {
  // A port that doesn't exist yet is passed over, and the piece doesn't follow it until it is
  // enabled again.
  if (port<UserPort>()) port<UserPort>()->onValueChanged.addOnce(piece, &C::recount);
  if (port<ItemPort>()) port<ItemPort>()->onValueChanged.addOnce(piece, &C::recount);
  if (port<PetPort>()) port<PetPort>()->onValueChanged.addOnce(piece, &C::recount);
  if (port<Port_gem>()) port<Port_gem>()->onValueChanged.addOnce(piece, &C::recount);
  // The holdings may have changed while the piece was disabled, so it catches up here.
  piece->recount();
}
void CostLine::onEnable() { followPurse(this); }

namespace {
class OwnedWords : public Component {
 public:
  TextId words;
  std::string code;
  void onEnable() override { followPurse(this); }
  void recount() { setText(object().get<Text>(), say(words, shortNumber(double(heldOf(code))))); }
};
}  // namespace
DESCRIBE("OwnedWords", OwnedWords, void);

void sayOwned(const Ref<Text>& label, TextId words, const std::string& code) {
  if (!label) return;
  const Ref<OwnedWords> owned = label->object().getOrAdd<OwnedWords>();
  owned->words = words;
  owned->code = code;
  // onEnable doesn't run again for a component that is already there and enabled, so new words
  // would not show without this.
  owned->recount();
}

static constexpr Look costCaption = theme::text(24, 32, theme::ash);

// Inside a button, the price is written like the button's label.
static Ref<Button> buttonAround(const Component& line) {
  const Ref<Button> button = line.object().getAbove<Button>();
  return button && !button->bare && button->label ? button : nullptr;
}
static bool standsOnGold(const Ref<Button>& button) { return button && button->kind == "gold" && !button->grey; }

static Look costFigure(const Ref<Button>& button, bool enough) {
  if (!button) return theme::outlined(theme::number(26, 32, enough ? theme::vellum : theme::bad), 2);
  // Keeps the size and style of the button's label and changes only the colour, with a different
  // red on gold.
  Look look = button->label->look;
  if (!enough) look.colour = standsOnGold(button) ? Colour(0xA3200F) : Colour(theme::bad);
  return look;
}

namespace {
class PriceWords : public Component {
 public:
  std::string costs, words;
  void onEnable() override { followPurse(this); }
  void onLate() override {  // its button may have turned grey
    // recount() updates onGold, so the text is written again only when the background has changed,
    // not on each pass.
    if (onGold != standsOnGold(buttonAround(*object().get<Text>()))) recount();
  }
  void recount();

 private:
  bool onGold = false;
};
}  // namespace
DESCRIBE("PriceWords", PriceWords, void);

// Colours missing amounts red: the text behind an icon or, if there are no icons, all of it.
static std::string withRed(std::string words, const std::vector<std::string>& lacking, const char* red) {
  std::string shown;
  const std::vector<Run> runs = readMarkup(words, {}, false, shown);
  const bool hasIcons = std::ranges::any_of(runs, [](const Run& run) { return !run.sprite.empty(); });
  // Goes from the last run to the first, and puts in the closing tag before the opening one, so
  // that an insertion never shifts a position that is still needed.
  for (size_t i = runs.size(); i-- > 0;) {
    // Icons themselves are left alone. If there are any, a text turns red only when the run right
    // before it is the icon of a lacking code: in a price of gold and rubies with too few rubies,
    // only the text behind the ruby icon is wrapped.
    if (!runs[i].sprite.empty() || (hasIcons && (i == 0 || std::ranges::count(lacking, runs[i - 1].sprite) == 0))) continue;
    words.insert(runs[i].source + runs[i].to - runs[i].from, "</color>");
    words.insert(runs[i].source, format("<color={0}>", red));
  }
  return words;
}

void PriceWords::recount() {
  const Ref<Text> label = object().get<Text>();
  onGold = standsOnGold(buttonAround(*label));
  const std::vector<std::string> lacking = lackingOf(costs);
  // Starts from the plain words each time and not from what the label shows, so colour tags don't
  // pile up and vanish once the player has enough.
  setText(label, lacking.empty() ? words : withRed(words, lacking, onGold ? "#A3200F" : "red"));
}

void sayPrice(const Ref<Text>& label, const std::string& costs, const std::string& words) {
  if (!label) return;
  const Ref<PriceWords> price = label->object().getOrAdd<PriceWords>();
  price->costs = costs;
  price->words = words;
  price->recount();
}
void sayPrice(const Ref<Text>& label, const std::string& costs) { sayPrice(label, costs, Func::MoneyItemToIcon(costs, 30)); }

Vec2 CostLine::want(float) {
  const Ref<Button> button = buttonAround(*this);
  float wide = caption.empty() ? 0 : caption_.size(caption, costCaption).x + 12;
  // The constants must match paint(): picture and gap take 30 + 8 inside a button and 36 + 6
  // elsewhere, and 20 separates entries. Two figures 40 and 50 wide, without caption or button,
  // need 102 + 112 - 20 = 194.
  for (Entry& entry : entries) wide += (button ? 38 : 42) + entry.writing.size(entry.shown, costFigure(button, entry.enough)).x + 20;
  return {std::ceil(wide - 20), 36};
}

void CostLine::paint(Painter& to) {
  // The huge width leaves each text all the room it asks for, as want() has measured it.
  Rect next{at.x, at.y, 1e6, at.h};
  caption_.draw(caption, costCaption, next, 0, .5f);
  if (!caption.empty()) next.x += caption_.size(caption, costCaption).x + 12;
  const Ref<Button> button = buttonAround(*this);
  const float side = button ? 30 : 36;
  for (Entry& entry : entries) {
    const Look look = costFigure(button, entry.enough);
    paintPicture(to, entry.picture, {next.x, at.middle().y - side / 2, side, side});
    next.x += side + (button ? 8 : 6);
    entry.writing.draw(entry.shown, look, next, 0, .5f);
    next.x += entry.writing.size(entry.shown, look).x + 20;
  }
  paintChildren(to);
}

// With these answers, the engine ignores a careless second tap that would spend rubies.
static const Answer tellsRubies{rubiesLeft, [] { return loadedPlayer() ? int64_t(loadedPlayer()->spar) : 0; }};
// Collects the ruby prices from labels with a ruby icon and from cost lines, so a changed price
// gives a different answer. Cost lines add their full words, "gold 500, spar 60", with exact
// amounts instead of shortened ones. Without a ruby price the result is empty.
static const Answer tellsPrice{rubiesOn, [](const Box& pressed) {
                                 std::string rubies;
                                 for (const Ref<Text>& text : pressed.object().allBelow<Text>(false))
                                   if (text->text.find("<sprite name=spar") != std::string::npos) rubies += text->text;
                                 for (const Ref<CostLine>& line : pressed.object().allBelow<CostLine>(false))
                                   if (const std::string all = line->inWords(); all.find("spar ") != std::string::npos) rubies += all;
                                 return rubies;
                               }};
