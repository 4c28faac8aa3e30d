// Popups to choose a book to study, and to confirm forgetting.
#include "data/Base_init.h"
#include "data/heroes/User_skill.h"
#include "data/items/ItemPort.h"
#include "features/skills/awakening/awakening.h"
#include "features/skills/raising.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"

namespace skills {
namespace {

// One book in the list. It doesn't know whether it is chosen: it passes the tap on, and the
// controller shows or hides obj_select.
class HeroSkillAwakeStudyCell : public UIDataController<User_item> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtName;
  Ref<SceneObject> obj_select;
  Callback<> OnClickCell;

  void UpdateUI() override {
    cell->Data(make<CommonCellData>(Any(Data())));
    // The item cell takes taps itself, so they are led to the same handler as taps on the row.
    cell->onPointerClick = {this, &HeroSkillAwakeStudyCell::OnClickBtnCell};
    setText(txtName, Data()->BaseItem()->name);
  }
  void OnClickBtnCell() { OnClickCell(); }
};
DESCRIBE("zelq.ui.hero.HeroSkillAwakeStudyCell", HeroSkillAwakeStudyCell, void, cell, txtName, obj_select, OnClickBtnCell);

// Lets the player pick a book for one slot. choose() is the single place where the choice changes,
// so the description and the highlight can't drift apart.
class HeroSkillAwakeStudyController : public UIViewController<HeroSkillAwakeStudyOpenVo> {
 public:
  Ref<TableView> tbView;
  Ref<Text> txt_info;

  void UpdateUI() override {
    const std::vector<SkillAwakeVo> slots = awakeSlotsOf(*Data()->up);
    books.clear();
    // Listed are books that the player still holds and whose skill is in none of the hero's slots:
    // if a slot already has skill 7, the books that teach 7 are left out.
    for (const Ref<User_item> stack : port<ItemPort>()->GetAllUserBag())
      if (stack->IsSkillBook() && stack->num > 0 && !std::ranges::count(slots, stack->AwakeSkillID(), &SkillAwakeVo::skillid))
        books.push_back(stack);
    std::ranges::stable_sort(books, {}, [](const Ref<User_item>& stack) { return stack->id; });
    // The list is rebuilt on each update, so the choice returns to the first book, or to none when
    // the list is empty.
    choose(books.empty() ? nullptr : books[0]);
    // OnClickStudy reads chosen without testing it and relies on this condition.
    needs("OnClickStudy", this, [this](bool tell) { return chosen || unmet(tell, "Skills/chooseBook"); });
  }

  void OnClickStudy() {
    // The request names the stack by its iid, not by the id that the list is sorted by.
    api(this, "Skill.setSkillAwake", {{"item_id", chosen->iid}, {"index", Data()->index}, {"pid", Data()->up->pid}}, [this] {
      playKeySound("SkillUp");
      view->Close();
    });
  }

  void OnClickGoTo() {
    view->Close();
    OpenUI("RewardOrder");
  }

 private:
  void choose(const Ref<User_item>& book) {
    // The choice must be stored before the list is drawn, since each row compares itself with it.
    // Without a book the text tells where books come from.
    chosen = book;
    setText(txt_info, book ? book->BaseItem()->info : say("Skills/whenceBooks"));
    showList<HeroSkillAwakeStudyCell>(tbView, books, [this](HeroSkillAwakeStudyCell& cell, const Ref<User_item>& stack, int) {
      cell.Data(stack);
      cell.OnClickCell = {this, [this, stack] { choose(stack); }};
      show(cell.obj_select, stack == chosen);
    });
  }

  std::vector<Ref<User_item>> books;
  Ref<User_item> chosen;
};
DESCRIBE("zelq.ui.hero.HeroSkillAwakeStudyController", HeroSkillAwakeStudyController, ViewController, tbView, txt_info, OnClickStudy,
         OnClickGoTo);

// Adds up what forgetting and keeping cost, then sends the request. UpdateUI fills kept, and
// OnClickBtnForget sends it as it stands.
class HeroSkillAwakeForgetController : public UIViewController<HeroSkillAwakeForgetVo> {
 public:
  Ref<Text> txt_content, txt_tip;
  Ref<CostLine> cost;

  void UpdateUI() override {
    std::vector<std::string> costs;
    kept.clear();
    size_t position = 0;
    for (const SkillAwakeVo& slot : awakeSlotsOf(*Data()->up)) {
      const bool locked = position < Data()->curLockSkill.size() && Data()->curLockSkill[position];
      // Locks go by slot, so empty slots must be counted too, before they are skipped. With skills
      // in slots 0 and 2 and a lock on 2, the second skill is found at position 2 and kept.
      ++position;
      if (!slot.USkill()) continue;
      if (locked) kept.push_back(text(slot.skillid));
      // Each filled slot costs something, whether its skill is kept or forgotten. A level without
      // terms adds nothing.
      if (const Ref<Base_skill_awake_back> terms = forgetTermsOf(slot.lv)) costs.push_back(locked ? terms->cost_lock : terms->cost_back);
    }
    cost->set(join(costs));
    needs("OnClickBtnForget", this, [this](bool tell) { return cost->canPay(tell); });
    setText(txt_content, say("Skills/forgetsUnkept"));
    // The share is a fraction: 0.5 is shown as 50.
    setText(txt_tip, say("Skills/shareReturns", toInt(port<Base_init>()->GetSkillAwakeBack(1) * 100)));
  }

  void OnClickBtnForget() {
    Json ask{{"pid", Data()->up->pid}};
    // The field holds skill ids, not slots, and is left out when nothing is kept.
    if (!kept.empty()) ask.set("lock_skill", join(kept));
    api(this, "Skill.forgotten", ask, [this](const Json& reply) {
      view->Close();
      // A reply may bring nothing back; then closing the popup is all there is to do.
      if (!reply.has("addWards")) return;
      const auto back = make<TipAwardNewVo>();
      back->award = reply["addWards"].text();
      back->title = say("Skills/youGetBack");
      tip()->ViewAwardList_VO(back);
    });
  }

 private:
  std::vector<std::string> kept;
};
DESCRIBE("zelq.ui.hero.HeroSkillAwakeForgetController", HeroSkillAwakeForgetController, ViewController, txt_content, txt_tip, cost,
         OnClickBtnForget);

}  // namespace
}  // namespace skills
