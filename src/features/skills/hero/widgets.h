// Small parts of the skill pages: cells for skills and skill points, and the bubble of a tactic.
#pragma once
#include "data/heroes/User_skill.h"
#include "data/stats/Property.h"
#include "features/skills/records.h"
#include "ui/screens.h"

namespace skills {

inline std::string pointIcon(const Ref<Base_skill_point>& kind) { return kind ? "icon/skillpoint/" + kind->urlPic : ""; }

class SkillPointCell : public UIDataController<User_skill_pointData> {
 public:
  Ref<Image> img_icon;
  Ref<Text> txt_num;
  void UpdateUI() override;
};

// Reports touches, for a tip that is shown while the cell is held.
class SkillDisplayerCell : public UIDataController<User_skill> {
 public:
  enum Pointer : int { pressed, released, left };
  Ref<Image> img_skill;
  Ref<Text> txt_name;
  Callback<int, Ref<User_skill>, Vec2> OnPointerHandler;
  void UpdateUI() override;
  void onCreate() override;
};

class HeroSpiritSkillCell : public Component {
 public:
  Ref<Image> icon;
  Ref<Text> txtName, txtInfo;
  void setData(const Base_skill& data);
};

class HeroPetSkillCell : public UIDataController<Base_pet_skill> {
 public:
  Ref<Text> txtName, txtInfo;
  void UpdateUI() override {
    setText(txtName, Data()->name);
    setText(txtInfo, Data()->info);
  }
};

class HeroPetSkillController : public TableViewList<HeroPetSkillCell> {
 public:
  void SetData(const Ref<User_pet>& userPet, bool isShow);
};

struct TipTacticsInfoVo : Object {
  Vec2 position;  // on the screen
  Ref<User_pet> up;
  Ref<Base_skill_tactics> bst;
  int tacticsIndex = 0;
};

// A bubble that explains one of a leader's tactics.
class TipTacticsInfo : public UIDataController<TipTacticsInfoVo> {
 public:
  Ref<Text> txtSkillName, txtContent, txtMainCD, txtNextInfo;
  void Show(const Ref<TipTacticsInfoVo>& vo) { Data(vo); }
  void Hide() { object().setActive(false); }
  void UpdateUI() override;
};

}  // namespace skills
