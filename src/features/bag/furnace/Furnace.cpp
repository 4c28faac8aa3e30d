// The furnace turns shards into rarer ones, and breaks down spare items and equipment.
#include "data/columns.h"
#include "data/equipment/User_equip.h"
#include "features/bag/furnace/CompositeBLL.h"
#include "features/bag/furnace/Crucible.h"
#include "services/Language.h"
#include "services/Number2String.h"
#include "services/listed.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace bag {
namespace {

class Furnace_Material : public Component {
 public:
  Ref<CommonCell> itemcell;
};
DESCRIBE("zelq.ui.common.Furnace_Material", Furnace_Material, void, itemcell);

// The town's brazier. Its animated picture includes lit grass, so it is cut to the bowl and the flames. The stand is another picture.
class Flame : public Image {
 public:
  // Draws the stand, then the current frame twice through two clips, so that only its bowl and
  // flames show.
  void paint(Painter& to) override {
    constexpr float size = 1.2f;
    const Pictures::Frame now = pictures().frame(picture, pictures().frameAt(picture, "stand", loop.realTime), size);
    // Turns a rectangle in the picture's own units into one on the screen. The picture's top lies
    // 190 * 1.2 = 228 above the bottom of the cell.
    const auto part = [&, corner = Vec2{at.middle().x - now.anchor.x, at.bottom() - 190 * size}](Rect in) {
      return Rect{corner.x + in.x * size, corner.y + in.y * size, in.w * size, in.h * size};
    };
    paintPicture(to, "items/brazier", part({16, 51, 136, 136}));
    // The two openings meet at y = 100, so no strip is drawn twice. The saved state ends each
    // clip, which would otherwise also apply to what is painted next.
    for (const Rect seen : {Rect{44, 0, 84, 100}, Rect{58, 100, 54, 18}}) {
      const Painter::State before = to.now;
      to.clip(part(seen));
      to.draw(now.sprite, {part({}).x, part({}).y, now.size.x, now.size.y});
      to.now = before;
    }
  }
};
DESCRIBE("bag.Flame", Flame, Image);

std::string rulesOfComposing(int kind) {
  const bool ofShards = kind == CompositeBLL::soulStones;
  std::string all = say("Furnace/shardsRise") + "\n";
  for (const Ref<Base_composite> rule : CompositeBLL::getBaseByType(kind)) {
    const std::string colour = Number2String::GetData(ENumber2String::QUALITY_CH, rule->need_q);
    all += say("Furnace/rate", rule->materialNum, text(rule->rate) + "%",
               ofShards ? say("Furnace/shards", colour) : say("Furnace/books", colour)) +
           "\n";
  }
  return all + (ofShards ? say("Furnace/shardsLost") : say("Furnace/booksLost"));
}

std::string becoming(const Base_composite& rule) {
  const auto colour = [](int quality) { return Number2String::GetData(ENumber2String::QUALITY_CH, quality); };
  return say("Furnace/becoming", rule.materialNum, colour(rule.need_q), colour(numberOf(rule.generate_q, 0)));
}

class Furnace : public UIViewController<> {
 public:
  Ref<TabController> tabs;
  Ref<TableView> materials;
  std::vector<Ref<CommonCell>> topMaterialList;
  Ref<CommonCell> result;
  Ref<Flame> fire;
  Ref<Text> txt_cost, txt_suc, Txt_instructions;
  Ref<CostLine> txt_gold;
  Ref<Button> btn_oneKeyAdd, btn_composite;

  void OnBeforeShow() override {
    needs(btn_composite, this, [this](bool tell) {
      // Without a rule there is no price to check. The price comes before the materials, so a
      // player short of both is told of the price only.
      return (!crucible->rule() || txt_gold->canPay(tell)) && (crucible->isReady() || unmet(tell, "Equipment/addMaterials"));
    });
    port<CompositeBLL>()->GetCompositeBase({this, &Furnace::redraw});
    // Must come before Init(), which does nothing while this is set, as it may still be after a
    // burning that was cut short.
    isOperating = false;
    const int tab = GetPinelineData().json == "decompose" ? 1 : 0;
    tabs->OnSwitchTab(tab);
    Init(tab);
  }
  // Starts afresh with an empty crucible: tab 0 composes, any other breaks down. A change of tabs
  // during a burning is ignored here and made up for at the end of burn().
  void Init(int tab) {
    if (isOperating) return;
    crucible = make<Crucible>(tab == 0);
    redraw();
  }
  void oneKeyAdd() {
    change([&] { crucible->fillUp(); });
  }
  void showRule() {
    const auto rules = make<TipDialogVo>();
    rules->title = crucible->composes ? say("Furnace/composing") : say("Furnace/breakingDown");
    rules->align = 0;
    rules->content = crucible->composes ? rulesOfComposing(CompositeBLL::soulStones) : say("Furnace/rulesBreakDown");
    tip()->ViewDialog(rules);
  }
  void composite() {
    if (isOperating) return;
    const std::vector<std::string> precious = crucible->precious();
    if (precious.empty()) return burnChosen();
    tip()->ViewAnswer(say("Furnace/ask", listed(precious)), {this, &Furnace::burnChosen});
  }

 private:
  void burnChosen() {
    const Reply then{tip().get(), [furnace = Ref<Furnace>(this)](const Json& reply) {  // shown even if the player has left the page
                       if (isDone(reply)) tip()->ViewTipUp(reply["addWards"].text());
                       if (furnace) furnace->answered(reply);
                     }};
    crucible->composes ? CompositeBLL::Composite(CompositeBLL::soulStones, crucible->request(), then)
                       : CompositeBLL::Decomposite(crucible->request(), then);
    holdUntilAnswered(btn_composite);  // a refusal or a time-out ends this, too
  }

  // The message in burnChosen() and the path in answered() both read addWards, so a reply without
  // it doesn't count as done, even with reason 1.
  static bool isDone(const Json& reply) { return reply["reason"] == 1 && reply.has("addWards"); }

  // The way in for every edit by the player. Edits are dropped during a burning, since burn() then
  // clears all chosen materials and would take a newly added one along.
  template <class Change> void change(Change change) {
    if (!isOperating) {
      change();
      redraw();
    }
  }

  // Shows the whole page anew from the crucible. It also hides the result and lights the fire, so
  // a result must be shown after this call, as burn() does.
  void redraw() {
    showSlots();
    showList<Furnace_Material>(materials, crucible->candidates(), [this](Furnace_Material& cell, const Crucible::Material& material, int) {
      showSubject(cell.itemcell, Crucible::subjectOf(material, crucible->left(material)), true);
      cell.itemcell->setGrey(!crucible->matches(material));
      cell.itemcell->onPointerClick = {this, [this, material] { change([&] { crucible->add(material); }); }};
    });
    const Ref<Base_composite> rule = crucible->rule();
    // With 3 chosen and room for 5 this reads 3/5, in the bad colour if a rule applies, and in the
    // good one at 5/5. Without a rule the colour is neutral.
    setText(txt_cost, text(crucible->chosen.size()) + "/" + text(crucible->room()));
    txt_cost->look.colour = !rule ? theme::vellum : int(crucible->chosen.size()) == crucible->room() ? theme::good : theme::bad;
    setText(txt_suc, rule ? text(rule->rate) + "%" : "");
    txt_gold->set(rule ? "gold:" + text(rule->need_gold) : "");
    setText(Txt_instructions, rule                 ? becoming(*rule)
                              : crucible->composes ? say("Furnace/oneQuality")
                                                   : say("Furnace/luck") + text(port<CompositeBLL>()->LuckTotal(crucible->chosen)));
    setText(btn_composite->label, crucible->composes ? say("Furnace/compose") : say("Furnace/decompose"));
    btn_composite->kind = crucible->composes ? "gold" : "red";
    allow(btn_oneKeyAdd, crucible->takesMore());
    show(result, false);
    show(fire, true);
  }

  void showSlots() {
    for (size_t i = 0; i < topMaterialList.size(); ++i) {
      const Ref<CommonCell>& slot = topMaterialList[i];
      // Slot i stands for chosen[i]. Slots beyond the room are hidden, and those without a
      // material are emptied, as they may still show one from before.
      show(slot, int(i) < crucible->room());
      if (i < crucible->chosen.size()) showSubject(slot, Crucible::subjectOf(crucible->chosen[i], 1));
      else slot->setNormal();
      slot->onPointerClick = {this, [this, i] { change([&] { crucible->takeOut(i); }); }};
    }
  }

  // After a success the chosen materials stay for burn() to animate. Otherwise composing clears
  // them and reports a failure, while breaking down keeps them.
  void answered(const Json& reply) {
    if (isDone(reply)) return run(burn(reply["addWards"].text()));
    if (crucible->composes) {
      crucible->chosen.clear();
      tip()->ViewSys(say("Furnace/failed"));
    }
    redraw();
  }

  // Takes the award by value, since the text must outlive the reply across the pause.
  Routine burn(std::string award) {
    isOperating = true;
    for (size_t i = 0; i < crucible->chosen.size(); ++i) burst(topMaterialList[i]);
    co_await seconds(.5);
    crucible->chosen.clear();
    // Comes before the result is shown, because redraw() hides it. With an empty award the fire
    // just burns on; with several gains, only the first shows in the cell.
    redraw();
    if (const std::vector<std::string> gained = split(award); !gained.empty()) {
      show(fire, false);
      show(result, true);
      showSubject(result, gained[0], true);
      burst(result);
    }
    isOperating = false;
    // If tab 1 was tapped while composing, curIndex == 0 is false but composes is true, so Init(1)
    // runs now. It needs isOperating to be off by then.
    if ((tabs->curIndex == 0) != crucible->composes) Init(tabs->curIndex);  // the player has changed tabs meanwhile
  }

  Ref<Crucible> crucible;
  bool isOperating = false;  // the chosen materials are burning
};
DESCRIBE("zelq.ui.common.Furnace", Furnace, ViewController, tabs, materials, topMaterialList, result, fire, txt_cost, txt_suc,
         Txt_instructions, txt_gold, btn_oneKeyAdd, btn_composite, Init, oneKeyAdd, showRule, composite);

}  // namespace
}  // namespace bag
