// What has been put into the furnace, and what else could be: heroes' shards to compose, or items and equipment to break down.
#pragma once
#include "data/equipment/Base_equip.h"

namespace bag {

class Crucible : public Object {
 public:
  using Material = Ref<Object>;  // a hero stands for one of his shards, a stack for one of its items
  explicit Crucible(bool composes) : composes(composes) {}
  const bool composes;
  std::vector<Material> chosen;

  std::vector<Material> candidates() const;  // of which something is left
  int left(const Material& material) const;
  bool matches(const Material& material) const;  // shards are all of one quality
  Ref<Base_composite> rule() const;              // of what is chosen
  int room() const;
  bool add(const Material& material);
  void takeOut(size_t slot);
  void fillUp();
  bool takesMore() const;  // if it were filled up
  bool isReady() const;
  std::vector<std::string> precious() const;  // gear and what is dear, as a question names it before it is gone
  std::string request() const;

  static Any subjectOf(const Material& material, int count);  // for a cell

 private:
  enum Need { none, hisStar, hisComing, crews };
  Need needOfNext(const Material& shards) const;
};

}  // namespace bag
