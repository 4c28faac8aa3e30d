// A fighter's buffs as a row of icons, which shrink if there are many. A tap on one shows what it does and how long it lasts.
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
  float signSize = 34;
  int mostLines = 1;
  std::vector<Ref<BuffUIItem>> useItemList, spareItemList;

  void SetData(const Ref<BuffController>& buffs);  // call it whenever the icons may have changed; null: no buffs
  void ShowTip(const Ref<BuffUIItem>& item);
  Ref<BuffUIItem> ContainsItem(int buffId) const;
  void CleanAll() { SetData(nullptr); }
  void onCreate() override;
  Vec2 want(float width) override;
  void place(Rect rect) override;

 private:
  int inLine(float width) const;  // number of icons in a line
  Ref<BuffUIItem> CreateItem(const BaseBuff& buff);
  void RemoveItem(const Ref<BuffUIItem>& item);
  void showTip(const BaseBuff& buff);
  Ref<BuffUITip> tip;
  Ref<BuffUIItem> tipItem;
  double tipStartTime = 0;
};
