// The fitting room: the player tries on single clothes or whole suits. The outfit is sent only when they save it.
#pragma once
#include "features/dress/wardrobe.h"
#include "stage/persons/HeroModel.h"

namespace dress {

// The data that opens "DressUpSave": an outfit, and what to do afterwards.
struct Scheme : Object {
  std::vector<int> dresses, mounts;  // ids of their rows
  Callback<> CB;
  bool staysOn = false;  // closing the popup doesn't run CB
};

// The dresses for one part of the body.
class DressController : public Component {
 public:
  Ref<TableView> tbView;
  int currentPage = 1;
  void Reload(bool toTop = false);
};

class DressSingleListCell;

class DressUpController : public ViewController {
 public:
  static inline Ref<DressUpController> Instance;  // the open fitting room; null: none is open
  Ref<HeroModel> modelRole;
  Ref<DressController> dressController;
  Ref<DressSingleListCell> suitCell;
  Ref<TabController> tabController;
  std::vector<Ref<Text>> txtProperty;

  void OnBeforeShow() override;
  void OnAfterHide() override;
  static bool isChanged();
  void OpenDressUpSaveController(Callback<> then);  // if nothing has changed, only runs `then`
  bool IsDressEquiped(int did) const;
  bool IsDressSuitEquip(int dsid) const;
  void OnClickDressComCell(const Ref<Base_dress>& row);  // puts it on, or takes it off
  void OnClickOneKeyDressSuit(const List<Base_dress>& rows);
  void OnClickOneKeyUndressSuit(const List<Base_dress>& rows);
  void OnClickBtnReset();
  void OnClickSave();
  void ChangePage(int page);
  void UpdateUIData();

 private:
  using Outfit = std::map<int, Ref<Base_dress>>;  // dresses by part of the body
  void UpdateUIDress();
  void dressModel();
  Outfit lsEquipedDressOri, lsEquipedDress;  // worn, and tried on
};

}  // namespace dress
