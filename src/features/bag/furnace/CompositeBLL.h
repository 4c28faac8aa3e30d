// The furnace's rules and requests.
#pragma once
#include "data/equipment/Base_equip.h"
#include "framework/port.h"
#include "net/api.h"

namespace bag {

class CompositeBLL : public Port {
 public:
  enum Kind { soulStones, bibles };
  static Ref<Base_composite> getBaseByQualityAndType(int type, int quality) { return rules.first("type=? AND need_q=?", {type, quality}); }
  static List<Base_composite> getBaseByType(int type) { return rules.where("type=?", {type}); }

  // Luck in the furnace: for an item's quality (C_Q), a piece of equipment's quality (E_Q) and its level (E_L).
  int C_Q = 0, C_Q_M = 0, E_Q = 0, E_QM = 0, E_L = 0, E_LM = 0, E_S = 0, E_SM = 0;
  int LuckTotal(const std::vector<Ref<Object>>& materials) const;
  void GetCompositeBase(Callback<> then = {});

  static void Composite(int type, const std::string& sub, Reply then);
  static void Decomposite(const std::string& sub, Reply then);

 private:
  static inline const Table<Base_composite> rules{"base_composite", "need_q"};
};

}  // namespace bag
