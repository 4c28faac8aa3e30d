/*
 * Puts together lessons from presses, talks and waits, and returns them for the caller to start. A
 * target is either a path or a function that looks for the object and yields null if it isn't
 * there. Where a lesson has a second list, that one opens with a talk or a step back and then
 * joins in steps of the first. Actions attached to a step can move the lesson on through
 * Teach::StepNext.
 */
#include "spare/guides/lessons.h"

#include "data/Base_init.h"
#include "features/equipment/forge/sides.h"
#include "features/guides/Teach.h"
#include "features/stages/map/CopyPassPointCell.h"
#include "features/stages/trials/hub.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/popups/awards.h"
#include "ui/tips/TipPort.h"

namespace guides {
using namespace lesson;

// Opens the box on the server and shows what was in it; the lesson goes on from the callback of
// the award window, not from here.
static void openFirstBox(int index) {
  const std::vector<std::string>& boxes = port<Base_init>()->first_box;
  // The cast also catches negative numbers: -1 becomes the largest size_t, which is beyond the
  // list. With no such box the step is passed at once, so the lesson doesn't stand still.
  if (size_t(index) >= boxes.size()) return Teach::StepNext();
  api(tip().get(), "Item.oneClick", {{"iid", boxes[size_t(index)]}, {"num", 1}}, [](const Json& reply) {
    if (!reply.has("addWards")) return;
    const Ref<TipAwardShopVo> box = make<TipAwardShopVo>();
    box->isChange = false;
    box->isShowCloseBtn = true;
    // The next step comes when the window is closed; moving on right after the reply would put it
    // over the awards.
    box->closeCB = {tip().get(), [] { Teach::StepNext(); }};
    box->listVo = drawnCards(reply["addWards"].text());
    for (const Ref<TipAwardShopCellVo>& card : box->listVo) {
      card->isPlayCardAnim = false;
      card->isNew = true;
    }
    tip()->ViewAwardListShop(Any(box));
  });
}

Teach_Step Teach_Step_GetBoxItem(int index) {
  Steps start;
  // Index 0 begins with "Guide/moreInStores" and 1 with "Guide/heroesGrow"; for another index the
  // lesson is just the opening of the box.
  if (index == 0 || index == 1) start.push_back(talk(index ? "Guide/heroesGrow" : "Guide/moreInStores"));
  start.push_back(freely("可操作性").doing([index] { openFirstBox(index); }));
  return {start};
}

// --- what they point at

Ref<SceneObject> findHeadFinger() {
  // Cells of another kind and cells that have no data yet are passed over, so isHead() is asked
  // only of a filled cell.
  return cellIn("bg/cont/VerticalTableView/Content", [](const SceneObject& cell) {
    const auto head = cell.get<equipment::Equip_Cell_HeroBag>();
    return head && head->Data() && head->Data()->isHead();
  });
}

Ref<SceneObject> findEquipFinger() { return cellIn("EquipBagSelectPanel/container"); }

// Null if the first hero's card isn't found or holds no "btnEnter". The lesson on heroes reads
// this as a card that didn't unfold.
static Ref<SceneObject> enterButton() {
  const Ref<SceneObject> card = heroCard(firstHero);
  if (!card) return nullptr;
  for (const Ref<Button>& button : card->allBelow<Button>(false))
    if (button->object().name == "btnEnter") return &button->object();
  return nullptr;
}

// The ladder lies behind its card in the hub of trials.
static Ref<SceneObject> wayToDuel() {
  // The button inside the ladder wins when it can be found; otherwise the finger goes to the card
  // that leads there.
  const Ref<SceneObject> button = targetAt("Ladder/cont/btns/BtnFindPK");
  return button ? button : story::cardInHub("Ladder");
}

// --- stages and heroes

Teach_Step Teach_Step_GetCopyAward(int chapter, int pass) {
  // The award is searched for when the step asks, since the map may not be open while the lesson
  // is built. Chapter and pass are captured by value because the lambda outlives this call.
  const auto award = [chapter, pass] {
    const Ref<SceneObject> point = findPassFunc(chapter, pass);
    return point ? point->get<story::CopyPassPointCell>()->CurrAwardObj() : nullptr;
  };
  return {{press("冒险按钮", "btnRight/Contfight/contAnim/Copy_Click"), talk("Guide/twoVictories").after("2"),
           press("关卡奖励", award).round()}};
}

// Only a card that has more to offer unfolds its buttons; any other opens at once.
Teach_Step Teach_Step_LvUpHero() {
  // The hero's id is part of the name, so the click on another hero's card isn't taken for this
  // one.
  const std::string opened = "ClickPetCard" + text(firstHero);
  // Belongs to the third step below. A card with unfolded buttons has an enterButton to press; if
  // there is none, the step is skipped and the lesson goes straight to the level-up button.
  const auto passUnlessUnfolded = [] {
    if (!enterButton()) Teach::StepNext();
  };
  const Steps start{press("主角按钮", "barDown/btnLeft/Cont3/contAnim/Hero_Click").after("MainTopBack"),
                    press("选卡牌", [] { return heroCard(firstHero); }).after("OpenHeroPetList"),
                    press("详细信息按钮", enterButton).after("HeroCardShowLvUpBtn").after(opened).doing(passUnlessUnfolded),
                    press("升级", "HeroPanel/cont/contRight/objBtn/btnLvUp").after(opened)};
  return {start, joined({talk("Guide/heroesGrow"), goBack()}, start)};
}

// Returned by value, so one manor lesson can add after("OpenManor") to its step without changing
// the other's.
static SLGTutorialStep manorButton() { return press("家园按钮", "barDown/btnLeft/Cont5/contAnim/Manor_Click"); }

Teach_Step Teach_Step_ManorGetGold() {
  const Steps start{manorButton().after("OpenManor"), talk("Guide/warehouse"),
                    press("仓库按钮", "cont/buildings/buildingWarehouse").after("OpenWareHouse").round(),
                    press("收获按钮", "WareHouse/cont/item0/btnUpgrade2").after("OpenWareHouse"),
                    press("一键收取按钮", "CityFightProfit/btnGet").after("OpenCityFightProfit")};
  return {start, joined({talk("Guide/minersBusy"), goBack()}, start, 1)};
}

Teach_Step Teach_Step_ManorLvUpGold() {
  const Steps start{manorButton(), talk("Guide/yourManor"),
                    press("金矿按钮", "cont/buildings/buildingCoinHouse").after("OpenCoinHouse").round(), talk("Guide/deeperMine"),
                    press("升级", "CoinHouse/cont/btnUpgrade2").after("ClickLvUp")};
  // Two steps back here, where the lesson on collecting gold has a talk and one step back.
  return {start, joined({goBack(), goBack().after("OpenHeroPetList")}, start)};
}

Teach_Step Teach_Step_Mission() {
  // The closing step has nothing to press; its action is EndTeachApi.
  const Steps start{talk("Guide/alwaysWork"), press("任务按钮", "barRight/btnRight/Cont2/contAnim/BtnMission_Click"), talk("Guide/bePaid"),
                    wait("过度").last().doing(TeachStepManage::EndTeachApi)};
  return {start, joined({goBack(), goBack()}, start, 1)};
}

Teach_Step Teach_Step_ToPVP(int num) {
  // Any other number gives a lesson without steps.
  if (num != 1 && num != 2) return {};
  SLGTutorialStep search = wait("前往过程").after("FindPK");
  search.isShowSkipBtn = false;
  // Number 1 gives four steps: the talk, two presses and the search. Number 2 leaves out the talk
  // and has three.
  const Steps start = joined(num == 1 ? Steps{talk("Guide/crewAboard")} : Steps(),
                             {press("对战按钮", "btnRight/Contarena/contAnim/Copy_Click"), press("寻找对局", wayToDuel), search});
  return {start, joined({goBack()}, start)};
}

}  // namespace guides
