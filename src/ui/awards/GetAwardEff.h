// A short celebration of a notable piece of equipment or a mount: light first, then the thing itself.
#pragma once
#include "ui/cells/CommonCell.h"
#include "ui/views/UIViewController.h"

struct Base_equip;
struct MountRow;

struct GetAwardEffVo : Object {
  enum { equipIcon, equipModel, mountModel };
  int type = equipIcon;
  Ref<MountRow> base_Ride;  // a mount or a beast
  Ref<Base_equip> base_Equip;
};

class GetAwardEff : public UIViewController<GetAwardEffVo> {
 public:
  Ref<Ground> obj_eff;  // the glow of its quality
  Ref<Beams> fx_SpecialAdd_Weaspon;
  Ref<Box> icon;
  Ref<Image> model;
  Ref<Text> txtName;

  void OnClickClose();
  void UpdateUI() override;
  void UpdateUINull() override;
  void onCreate() override;
  void onDestroy() override;

 private:
  void DelayHandle(int quality, const std::string& name);
  void reveal();
  Ref<CommonCell> cell;
};
