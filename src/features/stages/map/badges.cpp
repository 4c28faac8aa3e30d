#include "features/stages/map/badges.h"

#include "data/stages/Port_copy.h"
#include "data/stages/StarBoxPort.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace {
std::string nameOfKind(int copyType) {
  return copyType == Base_copy::TYPE_MAIN ? "normal" : copyType == Base_copy::TYPE_ELITE ? "elite" : "hard";
}

struct Node_CopyPrize : Node_Red {
  Node_CopyPrize(std::string name, int chapter, int copyType) : Node_Red(std::move(name)), chapter(chapter), copyType(copyType) {}
  bool GetSelfRed() override { return port<StarBoxPort>()->HasGetStarBox(chapter, copyType); }
  int chapter, copyType;
};

const RedBranch storyDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  const Ref<Node_Red> story = root.add("copy");
  for (const Ref<Base_copy> row : Port_copy::ListCopyChapterData())
    story->add(nameOfKind(row->type))->add("copy_" + text(row->part))->add<Node_CopyPrize>("prize", row->part, row->type);
  port<StarBoxPort>()->onValueChange.add(&reds, [] { updateRed("root/copy"); });
}};
}  // namespace

std::string story::redOfKind(int copyType) { return "root/copy/" + nameOfKind(copyType); }
