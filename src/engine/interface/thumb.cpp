#include "engine/interface/thumb.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/interface/screen.h"
#include "engine/scene/loop.h"

Thumb thumb;
Question<std::string(const Box&)> rubiesOn;
Question<int64_t()> rubiesLeft;

static Ref<Box> takerAt(Vec2 at) {
  const std::vector<Ref<Box>> chain = screen.hits(at);
  if (!std::ranges::all_of(chain, [](const Ref<Box>& box) { return box->interactable; })) return nullptr;
  const auto taker = std::ranges::find_if(chain, [](const Ref<Box>& box) { return listens(*box, Touch::click); });
  return taker == chain.end() ? nullptr : *taker;
}

// --- taps beside a button

static bool isSmall(const Box& box) { return std::min(box.at.w, box.at.h) < 80; }
static constexpr float widest = 23;

float reachOfThumb(const Box& box) { return isSmall(box) ? widest : 8; }

// Returns null for a tap in the world, where the exact point counts, and for a tap on a disabled button.
Ref<Box> Thumb::beside(Vec2 at) const {
  const std::vector<Ref<Box>> chain = screen.hits(at);
  if (chain.empty() || std::ranges::any_of(chain, [](const Ref<Box>& box) { return !box->interactable || listens(*box, Touch::click); }))
    return nullptr;
  constexpr int rings = 3, ways = 16;
  for (int ring = 1; ring <= rings; ++ring)
    for (int way = 0; way < ways; ++way) {
      const float angle = 2 * std::numbers::pi_v<float> * float(way) / ways, far = widest * float(ring) / rings;
      if (const Ref<Box> box = takerAt(at + Vec2{std::cos(angle), std::sin(angle)} * far); box && isSmall(*box)) return box;
    }
  return nullptr;
}

// --- two taps in the same place

static void addWords(const SceneObject& in, std::string& to) {
  if (!in.active()) return;
  if (const Text* text = dynamic_cast<const Text*>(in.box)) to += text->text + " ";
  if (const Symbol* symbol = dynamic_cast<const Symbol*>(in.box)) to += symbol->symbol + " ";
  for (const SceneObject* child : in.children()) addWords(*child, to);
}
// Returns what a press means: the box's name, and its words without digits. Buttons with the same name do the same in all rows and pages.
// Buttons with the same words but another name may not.
static std::string meaningOf(const Box& box) {
  std::string words = box.object().name + " ";
  addWords(box.object(), words);
  std::erase_if(words, [](char c) { return c >= '0' && c <= '9'; });
  return words;
}

void Thumb::pressed(Vec2 at, const Ref<Box>& box) {
  last = {};
  last.at = at;
  last.box = last.there = box;
  last.purse = rubiesLeft();
  if (!box) return;
  last.meaning = meaningOf(*box);
  last.price = last.priceThere = rubiesOn(*box);
}

// Notes when the player first saw a change. That is after the frame has been drawn, which can take long.
static void note(bool isNew, bool& before, double& seen) {
  if (isNew || before) seen = loop.realTime;
  before = isNew;
}

void Thumb::watch() {
  if (!last.at) return;
  const int64_t purse = rubiesLeft();
  note(purse < std::exchange(last.purse, purse), last.pays, last.paid);
  note(hasChanged(), last.comes, last.came);
}

// A new page is a change, too: a tap on it can press a button nearby.
bool Thumb::hasChanged() {
  const Ref<Box> taker = takerAt(*last.at), now = taker ? taker : screen.hit(*last.at);
  if (!now) return false;
  const std::string price = taker ? rubiesOn(*taker) : "";
  if (now == last.there && price == last.priceThere) return false;
  last.there = now;
  last.priceThere = price;
  return true;
}

bool Thumb::isAhead(Vec2 at, const Ref<Box>& box) const {
  constexpr float samePlace = 40;
  const auto isNews = [](double since) { return since >= 0 && loop.realTime - since < .5; };
  if (!box || !last.at || (at - *last.at).length() > samePlace) return false;
  if (isNews(last.paid)) return true;
  return isNews(last.came) && (rubiesOn(*box) != last.price || (box != last.box && meaningOf(*box) != last.meaning));
}
