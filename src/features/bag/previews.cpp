// Details of a kind of equipment, as it is before any strengthening.
#include "data/equipment/User_equip.h"
#include "data/equipment/naming.h"
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "ui/FuncPort.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace bag {
namespace {

// Fills a popup about one kind of equipment from its row in the tables. UpdateUI first settles
// which row to show, then writes the texts from it and hands its first skill, or null, to
// showSkill, which fills or hides the skill block. Closing goes through OnClickClose, and
// onDestroy tells FuncPort.
class DrawCardInfo : public UIViewController<Any> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> text_item_name, text_putLv, text_item_type, text_stronger_lv, text_base, txtInfo, text_skill_name, text_skill_info;
  Ref<Image> img_skill_head;
  Ref<SceneObject> g_skill_info;

  void UpdateUI() override {
    // A piece that the player owns is reduced to its row, so its own strengthening doesn't show.
    // Data of another type gives null and leaves the popup untouched.
    const Ref<Base_equip> row = Data().as<User_equip>() ? Data().as<User_equip>()->BaseEquip() : Data().as<Base_equip>();
    if (!row) return;
    showSubject(cell, row);
    showName(text_item_name, row->name, row->quality);
    setText(text_putLv, say("Equipment/wornFrom", row->putLv));
    setText(text_item_type, careerOf(*row));
    setText(text_stronger_lv, say("Equipment/strengthened", "1/" + text(row->maxlv)));
    std::vector<std::string> stats = Property(row->property).GetFirstProBuyEquip(say("Number/colon"), false, "F8EAC0FF");
    // An empty stat would leave a blank line in the joined text.
    std::erase(stats, "");
    setText(text_base, join(stats, "\n"));
    setText(txtInfo, row->info);
    showSkill(row->ListSkillID().empty() ? nullptr : row->ListSkillID()[0]);
  }
  void OnClickClose() { CloseUI("EquipInfo", true); }
  void onDestroy() override { FuncPort::OnBeforeCloseUI(); }

 private:
  void showSkill(const Ref<Base_skill>& skill) {
    show(g_skill_info, bool(skill));
    if (!skill) return;
    setPicture(img_skill_head, skill->urlPic.empty() ? "" : "icon/skill/" + skill->urlPic);
    setText(text_skill_name, skill->name);
    // This User_skill exists only to compose the description through Info().
    setText(text_skill_info, make<User_skill>(1, loadedPlayer()->roleId, skill->id, 0)->Info());
  }
};
DESCRIBE("zelq.ui.card.DrawCardInfo", DrawCardInfo, ViewController, cell, text_item_name, text_putLv, text_item_type, text_stronger_lv,
         text_base, txtInfo, text_skill_name, text_skill_info, img_skill_head, g_skill_info, OnClickClose);

}  // namespace
}  // namespace bag
