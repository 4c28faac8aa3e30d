// The buffs of one fighter as a row of icons, which shrink where they are many; a tap on one tells what it does and how long it lasts.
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
  int mostLines = 1;
  std::vector<Ref<BuffUIItem>> useItemList, spareItemList;

  void SetData(const Ref<BuffController>& buffs);  // whenever they are to be shown anew; null: none
  void ShowTip(const Ref<BuffUIItem>& item);
  Ref<BuffUIItem> ContainsItem(int buffId) const;
  void CleanAll() { SetData(nullptr); }
  void onCreate() override;
  Vec2 want(float width) override;
  void place(Rect rect) override;

 private:
  int inLine(float width) const;  // so many signs
  Ref<BuffUIItem> CreateItem(const BaseBuff& buff);
  void RemoveItem(const Ref<BuffUIItem>& item);
  void showTip(const BaseBuff& buff);
  Ref<BuffUITip> tip;
  Ref<BuffUIItem> tipItem;
  double tipStartTime = 0;
};
