// The buffs of one fighter as a row of icons; a tap on one tells what it does and how long it lasts.
#pragma once
#include "engine/interface/blocks.h"

class BaseBuff;
class BuffController;
struct Base_skill_buff;
struct Base_skill_bufftype;

class BuffUIItem : public Cell {
 public:
  Ref<Base_skill_buff> buff;
  int BuffId() const;
  void SetData(const Ref<Base_skill_buff>& row, const Base_skill_bufftype& type);
  Vec2 want(float width) override { return Vec2(1, 1) * std::min(side, width); }  // many share the width
};

class BuffUITip : public Flow {
 public:
  void SetData(const BaseBuff& buff);
  void onCreate() override;

 private:
  Ref<BuffUIItem> icon;
  Ref<Text> buffName, buffInfo;
};

class BuffUIController : public Flow {
 public:
  float tipDuration = 5;
  float signSize = 34;  // where they have room
  std::vector<Ref<BuffUIItem>> useItemList, spareItemList;

  void SetData(const Ref<BuffController>& buffs);  // whenever they are to be shown anew; null: none
  void ShowTip(const Ref<BuffUIItem>& item);
  Ref<BuffUIItem> ContainsItem(int buffId) const;
  void CleanAll() { SetData(nullptr); }
  void onCreate() override;

 private:
  Ref<BuffUIItem> CreateItem(const BaseBuff& buff);
  void RemoveItem(const Ref<BuffUIItem>& item);
  void showTip(const BaseBuff& buff);
  Ref<BuffUITip> tip;
  Ref<BuffUIItem> tipItem;
  double tipStartTime = 0;
};
