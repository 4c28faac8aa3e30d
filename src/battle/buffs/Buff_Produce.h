// Makes buffs by the number of their kind. Each kind registers its class: static const BuffKind<Buff_1003> chaos(1003);
#pragma once
#include "battle/buffs/BaseBuff.h"

namespace Buff_Produce {
Ref<BaseBuff> CreateBuff(int kind, const BuffController& holder);  // null for an unknown kind
std::vector<int> kinds();
void add(int kind, Ref<BaseBuff> (*make)());
}  // namespace Buff_Produce

template <class T> struct BuffKind {
  explicit BuffKind(int kind) {
    Buff_Produce::add(kind, []() -> Ref<BaseBuff> { return make<T>(); });
  }
};
