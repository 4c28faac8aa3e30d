/*
 * Builds the story's branch of red dots, by kind and then by chapter, and refreshes it when the
 * star boxes change.
 */
#include "features/stages/map/badges.h"

#include "data/stages/Port_copy.h"
#include "data/stages/StarBoxPort.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace {
std::string nameOfKind(int copyType) {
  // Kinds other than main and elite fall under hard.
  return copyType == Base_copy::TYPE_MAIN ? "normal" : copyType == Base_copy::TYPE_ELITE ? "elite" : "hard";
}

const RedBranch storyDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  const Ref<Node_Red> story = root.add("copy");
  for (const Ref<Base_copy> row : Port_copy::ListCopyChapterData())
    story->add(nameOfKind(row->type))->add("copy_" + text(row->part))->add<story::Node_CopyPrizeGet>("prize", row->part, row->type);
  port<StarBoxPort>()->onValueChange.add(&reds, [] { updateRed("root/copy"); });
}};
}  // namespace

// Must use the same names as the tree above, or the path leads to no node.
std::string story::redOfKind(int copyType) { return "root/copy/" + nameOfKind(copyType); }

bool story::Node_CopyPrizeGet::GetSelfRed() { return port<StarBoxPort>()->HasGetStarBox(partID, copyType); }
