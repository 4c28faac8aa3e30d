// A piece of equipment that isn't his yet, and a hero who has just come.
#include "data/equipment/User_equip.h"
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "net/ports.h"
#include "services/Number2String.h"
#include "stage/persons/HeroModel.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace bag {
namespace {

class DrawCardInfo : public UIViewController<Any> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> text_item_name, text_putLv, text_item_type, text_stronger_lv, text_base, txtInfo, text_skill_name, text_skill_info;
  Ref<Image> img_skill_head;
  Ref<SceneObject> g_skill_info;

  void UpdateUI() override {
    const Ref<Base_equip> row = Data().as<User_equip>() ? Data().as<User_equip>()->BaseEquip() : Data().as<Base_equip>();
    if (!row) return;
    showSubject(cell, row);
    showName(text_item_name, row->name, row->quality);
    setText(text_putLv, say(41504, row->putLv));
    setText(text_item_type, Number2String::CAREER_NAME(row->career));
    setText(text_stronger_lv, say(41523, "1/" + text(row->maxlv)));
    std::vector<std::string> stats = Property(row->property).GetFirstProBuyEquip(": ", false, "F8EAC0FF");
    std::erase(stats, "");
    setText(text_base, join(stats, "\n"));
    setText(txtInfo, row->info);
    showSkill(row->ListSkillID().empty() ? nullptr : row->ListSkillID()[0]);
  }
  void OnClickClose() { CloseUI("EquipInfo", true); }

 private:
  void showSkill(const Ref<Base_skill>& skill) {
    show(g_skill_info, bool(skill));
    if (!skill) return;
    setPicture(img_skill_head, skill->urlPic.empty() ? "" : "icon/skill/" + skill->urlPic);
    setText(text_skill_name, skill->name);
    setText(text_skill_info, make<User_skill>(1, loadedPlayer()->roleId, skill->id, 0)->Info());
  }
};
DESCRIBE("zelq.ui.card.DrawCardInfo", DrawCardInfo, ViewController, cell, text_item_name, text_putLv, text_item_type, text_stronger_lv,
         text_base, txtInfo, text_skill_name, text_skill_info, img_skill_head, g_skill_info, OnClickClose);

class CallHero : public UIViewController<int> {
 public:
  Ref<HeroModel> heroModel;
  Ref<HeroCard> card;
  Ref<Text> txt_name, txt_info;

  void UpdateUI() override {
    const auto hero = make<User_pet>();
    hero->SetEmptyData(Data());
    hero->grow = hero->BasePet()->grow, hero->lv = 1;
    showName(txt_name, hero->BasePet()->name, hero->BasePet()->quality);
    setText(txt_info, hero->BasePet()->info);
    showHero(card, hero);
    heroModel->Data(hero);
  }
  void OnAfterHide() override { tellPort("Port_TitleRecevie.Open"), tellPort("Port_TitleRecevie.NextStep"); }  // the bag held them back
  void OnClickCloseUI() { CloseUI("CallHero", true); }
};
DESCRIBE("zelq.ui.card.CallHero", CallHero, ViewController, heroModel, card, txt_name, txt_info, OnClickCloseUI);

}  // namespace
}  // namespace bag
