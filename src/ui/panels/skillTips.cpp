#include "ui/panels/skillTips.h"

#include "data/heroes/PetPort.h"
#include "engine/interface/blocks.h"
#include "services/Language.h"
#include "ui/lists/showList.h"

DESCRIBE("SimpleSkillTip", SimpleSkillTip, void, txt_title, txt_content, txt_content2, hidden);
DESCRIBE("Tip_Skill", Tip_Skill, SimpleSkillTip);
DESCRIBE("SkillInfoController", SkillInfoController, SimpleSkillTip);
DESCRIBE("TipSkillInfo", TipSkillInfo, SimpleSkillTip);
DESCRIBE("TipPetHeroSkillCell", TipPetHeroSkillCell, void, img_skillIcon, txt_name, txt_info);
DESCRIBE("TipPetSkillInfo", TipPetSkillInfo, void, tableView);

void hangAbove(const Ref<Box>& bubble, Vec2 point) {
  constexpr float margin = 10, gap = 40;
  const Vec2 whole = display->painter.screen, size = bubble->size(whole.x);
  const Rect around = bubble->parentBox()->at;
  const float x = std::clamp(point.x - size.x / 2, margin, std::max(margin, whole.x - size.x - margin));
  const float y = std::clamp(point.y - gap - size.y, margin, std::max(margin, whole.y - size.y - margin));
  hang(bubble, hangAt(0, 0, x - around.x, y - around.y));
}

void SimpleSkillTip::setInfo(std::string title, std::string content, std::string content2) {
  object().setActive(true);
  setText(txt_title, std::move(title));
  setText(txt_content, std::move(content));
  setText(txt_content2, std::move(content2));
}

void SkillInfoController::Show(const User_skill& us, Vec2 above) {
  setInfo(us.BSkill()->name, us.Info());
  hangAbove(object().box, above);
}

static std::string infoAt(const User_skill& skill, int lv) { return User_skill(lv, skill.pid, skill.skillid, skill.equip).Info(); }

void TipSkillInfo::Show(const User_skill& uSkill, Vec2 above) {
  constexpr int highestLv = 20;
  const int sort = uSkill.BSkill()->sort, lv = uSkill.lv;
  const std::string title = uSkill.BSkill()->name + "  L" + text(lv);
  const auto opens = PetPort::ListBaseSkillOpen.first([&](const Base_skill_open& row) { return row.sort == sort && row.type == 0; });
  const auto next = PetPort::ListBaseSkillLv.first([&](const Base_skill_lv& row) { return row.sort == sort && row.lv == lv + 1; });
  if (lv == 0) setInfo(title, infoAt(uSkill, 1), opens ? "(" + say(1052, opens->lv) + ")" : "");
  else if (lv >= highestLv || !next) setInfo(title, uSkill.Info(), say(1053));
  else setInfo(title, say(1055, uSkill.Info(), infoAt(uSkill, lv + 1)), "(" + say(1054, next->pet_lv) + ")");
  hangAbove(object().box, above);
}

void TipPetHeroSkillCell::UpdateUI() {
  const Ref<User_skill> own = Data().as<User_skill>();
  const Ref<Base_skill> row = own ? own->BSkill() : Data().as<Base_skill>();
  if (!row) return;
  setText(txt_name, row->name);
  setText(txt_info, own ? own->Info() : "");
  setPicture(img_skillIcon, "icon/skill/" + row->urlPic);
}

void TipPetSkillInfo::UpdateUI() {
  constexpr int previewLv = 60;
  std::vector<Any> skills;
  if (const Ref<Base_pet> hero = Data())
    for (const Ref<Base_skill> skill : hero->GetListSkills(hero->career))
      skills.emplace_back(make<User_skill>(previewLv, hero->id, skill->id, 0));
  showList<TipPetHeroSkillCell>(tableView, skills);
}
