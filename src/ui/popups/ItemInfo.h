// What a thing is, how much of it the player has, and what he can do with it: in its own popup, or beside the bag's list.
#pragma once
#include "ui/cells/CellItemList.h"
#include "ui/views/UIViewController.h"

struct Base_item;
struct Base_pet;

// All that is told of one thing.
struct ItemFacts {
  std::string name = {}, count = {}, kind = {}, info = {};
  Ref<Base_pet> hero = {};  // he is shown on his card
  Ref<Base_item> box = {};  // its choices are shown
  bool uses = false, composes = false, composesAll = false;
};
ItemFacts factsOf(const Any& thing, const CommonCellData& shown);                // without a name: nothing is known of its kind
std::string afterQuality(const CommonCellData& shown, const std::string& fact);  // "Green · Material", for who doesn't see its colour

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
  virtual void usedUp() = 0;  // the thing was used, or its shards are too few now

 private:
  std::string sourceCode() const;  // empty: none is offered for its kind
  void showSources(bool byItself);
  void composeEquipment(bool all);
  Ref<CommonCellData> shown;
};

// As a part of another screen: panel->Data(stack).
class TipBagItemInfoBase : public ItemInfo {
 public:
  Event<> onUsedUp;
  void onCreate() override {}  // the view that it stands in isn't its own

 protected:
  void usedUp() override { onUsedUp(); }
};
