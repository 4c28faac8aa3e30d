// Shows a thing, how much of it the player has, and what can be done with it: in a popup, or beside the bag's list.
#pragma once
#include "ui/cells/CellItemList.h"
#include "ui/views/UIViewController.h"

struct Base_item;
struct Base_pet;

// All that is shown of one thing.
struct ItemFacts {
  std::string name = {}, count = {}, kind = {}, info = {};
  Ref<Base_pet> hero = {};  // not null: shows the hero's card
  Ref<Base_item> box = {};  // not null: shows the box's choices
  bool uses = false, composes = false, composesAll = false;
};
ItemFacts factsOf(const Any& thing, const CommonCellData& shown);                // empty name: an unknown kind of thing
std::string afterQuality(const CommonCellData& shown, const std::string& fact);  // "Green · Material", for players who can't see the colour

class ItemInfo : public UIViewController<Any> {
 public:
  Ref<CommonCell> comCell;
  Ref<HeroCard> heroCard;
  Ref<Text> txtName, txtNum, txtInfo1, txtInfoItem, txtSource;
  Ref<CellItemList> tipOptionalBox;
  Ref<Button> btn_getWay, btn_oneKeyHeCheng, btn_HeCheng;

  void UpdateUI() override;
  void OnClickBtnGet() { showSources(false); }
  void onClickHeCheng();
  void OnClickOneKeyHeCheng() { composeEquipment(true); }
  void ClickGemUse();

 protected:
  virtual void usedUp() = 0;  // called when the thing was used, or too few shards are left

 private:
  std::string sourceCode() const;  // empty: this kind of thing has no sources
  void showSources(bool byItself);
  void composeEquipment(bool all);
  Ref<CommonCellData> shown;
};

// An ItemInfo inside another screen: panel->Data(stack).
class TipBagItemInfoBase : public ItemInfo {
 public:
  Event<> onUsedUp;
  void onCreate() override {}  // the view around it isn't its own

 protected:
  void usedUp() override { onUsedUp(); }
};
