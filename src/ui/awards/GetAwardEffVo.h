// The data of the view "GetAwardEff", which celebrates a new mount, beast or piece of equipment.
#pragma once
#include "data/equipment/Base_equip.h"
#include "data/mounts/Base_mount.h"

struct GetAwardEffVo : Object {
  enum { equipIcon, equipModel, mountModel };
  int type = equipIcon;
  Ref<MountRow> base_Ride;  // a mount or a beast
  Ref<Base_equip> base_Equip;
};
