// The red dot for new titles that the player can wear.
#include <algorithm>

#include "features/record/titles/entries.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/badges/looks.h"

namespace record {

static SeenMap titleLook{"titleLook", "title_"};
static constexpr const char* newTitles = "root/title";

bool isNewTitle(int id) { return titleLook.isNew(id); }
// Records the title as gained before the branch is refreshed, because the refresh asks isNewTitle
// again.
void titleGained(int id) {
  titleLook.gain({id});
  updateRed(newTitles);
}
// Goes through the whole title table rather than the player's own titles, so no id needs to be
// known here.
void titlesSeen() {
  for (const Ref<Base_title> row : Port_Title::GetBaseTitle()) titleLook.click(row->id);
  updateRed(newTitles);
}

namespace {

struct Node_Title : Node_Red {
  using Node_Red::Node_Red;
  bool GetSelfRed() override {
    // One title that is still new is enough for the dot.
    return std::ranges::any_of(titles()->user_title_manager.ListUserTitleData,
                               [](const Ref<User_title>& title) { return isNewTitle(title->tid); });
  }
};

const RedBranch titleDots{[](Port_RedMessageV2&, Node_Red& root) {
  // The look is set up from the SPECIAL titles alone, each id mapped to itself, with those already
  // earned listed apart. This comes before the node is added, since its GetSelfRed relies on
  // titleLook.
  std::map<int, int> ids;
  std::vector<int> owned;
  for (const Ref<Base_title> row : Port_Title::GetBaseTitle()) {
    if (row->type != TitleType::SPECIAL) continue;
    ids[row->id] = row->id;
    if (const Ref<User_title> title = titles()->GetUserTitleByTitleID(row->id); title && title->status == 1) owned.push_back(row->id);
  }
  titleLook.begin(ids, owned);
  root.add<Node_Title>("title");
}};

}  // namespace
}  // namespace record
