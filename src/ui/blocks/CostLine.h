// What something costs: each amount behind its picture, red while the player lacks it. It follows his purse by itself.
//   cost->set("gold:500,i_1101:2");   …   if (!cost->canPay()) return;
#pragma once
#include "engine/interface/blocks.h"
#include "services/Language.h"

class CostLine : public Box {
 public:
  std::string caption;
  bool owned = false;  // also what he has: 12/5

  void set(const std::string& costs, int times = 1);  // nothing: it is hidden
  bool canPay(bool tell = true) const;
  std::string inWords() const;  // "gold 500, i_1101 2", for whoever can't see the pictures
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

// What he has of something, in the words of a text; it follows his purse too:
//   sayOwned(txtHas, "Purse/youHave", "i_1218");   "Owned: 4"
void sayOwned(const Ref<Text>& label, TextId words, const std::string& code);

// A price that is written as a text: the amount behind an icon is red while he lacks it.
//   sayPrice(txtCost, "spar:60");
//   sayPrice(txtCost, "spar:60", say("Week/makeUp", Func::MoneyItem2Icon("spar") + "60"));
void sayPrice(const Ref<Text>& label, const std::string& costs);
void sayPrice(const Ref<Text>& label, const std::string& costs, const std::string& words);

bool holdsAll(const std::string& costs);                  // he has as much of each
bool canPay(const std::string& costs, bool tell = true);  // tell: of a press, and a tip names what he lacks; else whether its button is lit
