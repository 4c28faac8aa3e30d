// The materials in the furnace, and those that can be added: heroes' shards to combine, or items and equipment to break down.
#pragma once
#include "data/equipment/Base_equip.h"

namespace bag {

class Crucible : public Object {
 public:
  using Material = Ref<Object>;  // a hero means one of the hero's shards, a stack one of its items
  explicit Crucible(bool composes) : composes(composes) {}
  const bool composes;
  std::vector<Material> chosen;

  std::vector<Material> candidates() const;  // what the player can still put in
  int left(const Material& material) const;
  bool matches(const Material& material) const;  // all shards must have the same quality
  Ref<Base_composite> rule() const;              // the row for the chosen shards; null: none are chosen
  int room() const;
  bool add(const Material& material);
  void takeOut(size_t slot);
  void fillUp();
  bool takesMore() const;  // fillUp() would add something
  bool isReady() const;
  std::vector<std::string> precious() const;  // names of chosen equipment and valuables, so that the player can confirm their loss
  std::string request() const;

  static Any subjectOf(const Material& material, int count);  // what a cell shows for the material

 private:
  enum Need { none, nextStar, joining, crews };
  Need needOfNext(const Material& shards) const;
};

}  // namespace bag
