// Rows of buttons that behave like tabs, for looks that the kit's tabs don't have.
#pragma once
#include "engine/interface/widgets.h"
#include "services/ids.h"
#include "spare/services/ids.h"

// Each button has a twin that stands in its place while it is chosen.
class BtnManager : public Component {
 public:
  std::vector<Ref<Button>> btns, btnDisables;
  void OnClick(int index);
  void selectIndex(int index);  // the others keep their looks
  void Reset();
  int CurrIndex() const { return currindex; }
  void onCreate() override;

 private:
  void setLook(size_t index, bool chosen);
  int currindex = 0;
};

// Each button has the children "enabled" and "disabled", and an action. Filtered ones, counted from 1, act without being chosen.
class BtnArrSwitch : public Object {
 public:
  BtnArrSwitch(std::vector<Ref<Button>> btnArr, std::vector<Callback<>> actionArr, std::vector<int> filterIDs = {});
  void initSelect(int selectID) { onClickBtn(std::clamp(selectID, 1, std::max(1, int(btnArr.size()))) - 1); }
  void onClickBtn(int id);
  void selectAgain();
  void ClearFilterIDs(const std::vector<int>& ids);
  void onRemove();
  int currID() const { return cID; }

 private:
  void showLooks();
  std::vector<Ref<Button>> btnArr;
  std::vector<Callback<>> actionArr;
  std::vector<int> filterIDs;
  int cID = -1;
};

// Between the furnace's two panels. Their owner begins each when it is told.
class FurnaceSys : public Component {
 public:
  static inline bool isOperating = false;  // a request of theirs runs
  Ref<SceneObject> interface_composite, interface_decomposition;
  Callback<EnumType::DisplayType> initComposite, initDecomposition;

  void displayInterface(EnumType::InterfaceType type, EnumType::DisplayType dtype);
  void OnClickSoulStone();
  void OnClickDecompose();
  void ToBack() { destroy(Ref<SceneObject>(&object())); }

 private:
  EnumType::DisplayType currentDisplayType = EnumType::None;
};
