// Shows what something costs: pictures with amounts, red if the player has too little. It updates itself when the player's money or items
// change.
//   cost->set("gold:500,i_1101:2");   …   if (!cost->canPay()) return;
#pragma once
#include "engine/interface/blocks.h"
#include "services/Language.h"

class CostLine : public Box {
 public:
  std::string caption;
  bool owned = false;  // also shows how many the player has: 12/5

  void set(const std::string& costs, int times = 1);  // empty: hides it
  bool canPay(bool tell = true) const;
  std::string inWords() const;  // "gold 500, i_1101 2"
  Vec2 want(float width) override;
  void paint(Painter& to) override;
  bool blank() const override { return entries.empty(); }
  bool changed() override { return std::exchange(fresh, false); }
  void onEnable() override;

  void recount();

 private:
  struct Entry {
    std::string code, picture, shown;
    int64_t need = 0;
    bool enough = true;
    Writing writing;
  };
  std::vector<Entry> entries;
  Writing caption_;
  bool fresh = false;
};

// Shows how much of something the player has, within a text. It updates itself, too:
//   sayOwned(txtHas, "Purse/youHave", "i_1218");   "Owned: 4"
void sayOwned(const Ref<Text>& label, TextId words, const std::string& code);

// Shows a price as part of a text. The amount behind an icon is red if the player has too little:
//   sayPrice(txtCost, "spar:60");
//   sayPrice(txtCost, "spar:60", say("Week/makeUp", Func::MoneyItem2Icon("spar") + "60"));
void sayPrice(const Ref<Text>& label, const std::string& costs);
void sayPrice(const Ref<Text>& label, const std::string& costs, const std::string& words);

bool holdsAll(const std::string& costs);  // the player has enough of each
// tell: says what is missing, after a press. Without it, missing rubies don't count, as a press leads to the store, which sells them.
bool canPay(const std::string& costs, bool tell = true);
