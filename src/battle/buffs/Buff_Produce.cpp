/*
 * Keeps a map from kind numbers to maker functions, filled by registration, and creates buffs from
 * it.
 */
#include "battle/buffs/Buff_Produce.h"

static std::map<int, Ref<BaseBuff> (*)()>& buffMakers() {
  // Built on first use, since BuffKind objects in other files may register before this file's own
  // statics exist.
  static std::map<int, Ref<BaseBuff> (*)()> all;
  return all;
}

void Buff_Produce::add(int kind, Ref<BaseBuff> (*make)()) { buffMakers()[kind] = make; }

std::vector<int> Buff_Produce::kinds() {
  std::vector<int> all;
  for (const auto& [kind, maker] : buffMakers()) all.push_back(kind);
  return all;
}

Ref<BaseBuff> Buff_Produce::CreateBuff(int kind, const BuffController& holder) {
  constexpr int lifeSpan = 1000;  // a unit has only one, which is renewed
  if (const Ref<BaseBuff> running = kind == lifeSpan ? holder.FindBaseBuff(lifeSpan) : nullptr) return running;
  const auto maker = buffMakers().find(kind);
  return maker == buffMakers().end() ? nullptr : maker->second();
}
