// Screens made of nothing but declared fields: laid out, drawn and pressed.
#include "tests/stage.h"

#include "engine/interface/list.h"
#include "engine/interface/maker.h"
#include "engine/io/authored.h"
#include "framework/EventSystemManager.h"
#include "framework/Util.h"
#include "tests/screens.h"

namespace test {

DESCRIBE("test.GuessedGuild_ListCell", Guild_ListCell, void, txt_id, txt_name, txt_num, txt_info, txt_ephor, txt_lv, btn_Apply, txt_btn,
         select, imgGuildIcon, OnClickApply, OnClickThis);
DESCRIBE("test.GuessedGuild_ApplyInfo", Guild_ApplyInfo, void, txtName, txtLv, txtID, txtInfo, txtSlide, slide, btnApply, txtApply,
         imgGuildIcon, OnClickApply);
DESCRIBE("test.GuessedGuild_Create", Guild_Create, void, txtName, txtInfo, imgIcon, txtLv, tickAutio, tickHand, txtCreateCost,
         OnClickCreate, OnClickClose, OnClickNeedLv_Up, OnClickNeedLv_Down, OnClickAutoJoin, OnClickHandJoin, OnClick_Browse,
         OnClickChangeIco);
DESCRIBE("test.GuessedGuild_List", Guild_List, void, txtID, btnSearchClear, contList, contSearch, viewSearch, guildInfo, _Guild_Create,
         txt_ColdTime, timeObj, OnClickClose, OnClickCreate, OnClickAllApply, OnClickSearch, onClickSearchClear, OnClickBtnIdSort);
DESCRIBE("test.GuessedEItemCell", EItemCell, void, txtName, txtMoney, txtRank, rankObj, hot, isBuy, payIcon, selectObj, line, cell,
         OnClick);
DESCRIBE("test.GuessedExchange", Exchange, void, list, refreshCont, tabCont, RefreshTime, RefreshMoney, RefreshNumTxt, txt_guildSale,
         txtAsk, txtMoney, moneyType, btn_refresh, btnAD, objAD, onClickBuy, OnBack);
DESCRIBE("test.GuessedLetter", MailItem, void, txt_Time, txt_Title, imgNormal, imgSelect, img_ReadOver, img_ReadCan, img_overdue, objTime,
         red, onClick);
DESCRIBE("test.GuessedLetterDetail", MailDetail, void, mail, txt_Content, txt_Title, txt_Time, Btn_GetMail, Btn_Del, Btn_DelOneKey,
         Btn_Jump, imgIsGet, itemCells, OnclickGetBtn, onClickRead, Del, OnClickUrl);
DESCRIBE("test.GuessedLetters", Mail, void, list, noMailTip, obj_btn, btn_AllGet, btn_AllDelect, m_MailDetail, OnClickBack, OneKeyGet,
         OnClickOneKeyDelete);
DESCRIBE("test.GuessedHeroPanel_PropertyCell", HeroPanel_PropertyCell, void, img, txtName, txtValue);
DESCRIBE("test.GuessedHeroPanelPropertyCTRL", HeroPanelPropertyCTRL, void, cellRes, rectCont);
DESCRIBE("test.GuessedHeroPanel", HeroPanel, void, txt_name, heroModel, txtSSR, txtcurLV, propertyCtrl, txtSlide, slideCard_blue, txtTitle1,
         txtSkillName, imgSkillIcon, txtSkillType, txtInfo, txtLvCard, txtLvGold, btnReset, OnClickLeft, OnClickRight, OnClickLvUP,
         OnClickGradeUP, OnClickReset, OnClickBook, OnClickFetter, OnClickMutual);
DESCRIBE("test.GuessedBagCell", BagCell, void, cell, select, OnClick);
DESCRIBE("test.GuessedBagInfo", BagInfo, void, cell, txtName, txtType, txtNum, txtPrice, txtInfo, OnClickUse, OnClickSell);
DESCRIBE("test.GuessedKnapsack", Knapsack, void, list, tabCont, txtCount, bagInfo, OnClickSort);
DESCRIBE("test.GuessedTaskCell", TaskCell, void, imgIcon, txtName, txtGot, slider, btnGet, btnGo, OnClickGet, OnClickGo);
DESCRIBE("test.GuessedTasks", Tasks, void, list, tabCont, txtTime, txtDone, OnClickAllGet);
DESCRIBE("test.GuessedQuestion", Question_, void, txt_title, txt_content, toggle, btn_cancel, btn_enter, OnClickCancel, OnClickEnter);

}  // namespace test

using namespace test;

// Screens without a controller's floor: made of the fields alone.
struct Made : Stage {
  Made(int width = 1280) : Stage(width), top(create("top", nullptr, false)->add<Canvas>()) {}
  Ref<SceneObject> open(const char* name, const Type& type, std::string_view yaml) {
    const Ref<SceneObject> view = makeView(name, type, parseYaml(yaml), &top->object());
    view->setActive(true);
    top->object().setActive(true);
    return view;
  }
  // Whatever can be seen and pressed is reached by a finger on its middle.
  void pressAll() {
    int count = 0;
    for (const Ref<Button>& button : top->object().allBelow<Button>()) {
      const Vec2 middle = button->at.middle();
      if (!button->reallyShown() || !button->interactable || button->alpha == 0 || middle.y > 720) continue;
      if ((button->object().getAbove<Row>() && middle.y > 600) || (cast<Row>(button) && !button->onClick.count()))
        continue;  // behind the wall
      INFO(button->object().path());
      const std::vector<Ref<Box>> under = screen.hits(middle);
      CHECK(std::ranges::find(under, Ref<Box>(button)) != under.end());
      pressed.clear();
      screen.down(middle);
      screen.up(middle);
      if (button->onClick.templateCount()) CHECK((pressed != "" || button->object().name == "more"));
      ++count;
      settle();
    }
    CHECK(count > 1);
  }
  Ref<Canvas> top;
};

TEST_CASE("a finger that is down when another scene comes presses nothing in it") {
  Made game;
  int clicks = 0;
  const Ref<Button> button = create("button", &game.top->object())->add<Button>();
  button->wish.w = button->wish.h = 60;
  game.top->object().setActive(true);
  button->onClick.add(forever(), [&] { ++clicks; });
  game.settle();
  for (const bool cleared : {true, false}) {
    screen.down(button->at.middle());
    if (cleared) EventSystemManager::Clear();
    screen.up(button->at.middle());
    CHECK(clicks == !cleared);
  }
  CHECK(Util::IsOverDownUI(button->at.middle(), Ref<SceneObject>(&button->object())));
  CHECK_FALSE(Util::IsOverDownUI(button->at.middle(), std::vector<Ref<SceneObject>>{&game.top->object()}));
}

TEST_CASE("a mailbox that nobody has drawn") {
  Made stage;
  const auto view = stage.open("Mail", *Described<Mail>::type, "{list: {cell: GuessedLetter}}");
  const Ref<Mail> mail = view->get<Mail>();
  struct Item {
    const char *title, *time;
    bool chosen, unread;
  };
  static const Item items[] = {{"Siege of Hollow Ford", "2 h", true, true},
                               {"Daily muster pay", "9 h", false, true},
                               {"A word from Ysolde", "1 d", false, true},
                               {"Guild: walls are up", "2 d", false, false},
                               {"Maintenance done", "3 d", false, false},
                               {"Harvest", "3 d", false, false},
                               {"Old news", "5 d", false, false}};
  mail->list->rows = 7;
  mail->list->fill = {mail.get(), [](Ref<SceneObject> cell, int i) {
                        const Ref<MailItem> item = cell->get<MailItem>();
                        item->txt_Title->text = items[i].title;
                        item->txt_Time->text = items[i].time;
                        item->imgSelect->object().local.scale.x = items[i].chosen;
                        show(item->img_ReadOver, !items[i].unread);
                        show(item->img_overdue, false);
                        item->red->news = items[i].unread;
                        item->imgNormal->picture = items[i].unread ? "items/chest" : "symbols/envelope";
                      }};
  mail->m_MailDetail->txt_Title->text = "Siege of Hollow Ford";
  mail->m_MailDetail->txt_Time->text = "Kept for 6d 04:12";
  mail->m_MailDetail->txt_Content->text =
      "My lord,<br>the ford is ours again. Your wagon broke their line at dawn and the north road is open to our carts.<br>"
      "Take your share of the spoils, and rest the horses.";
  show(mail->m_MailDetail->Btn_DelOneKey, false);
  show(mail->m_MailDetail->Btn_Jump, false);
  stage.shot("mail");
  std::vector<std::string> complaints;
  for (const Complaint& complaint : takeComplaints()) complaints.push_back(complaint.text);
  CHECK(join(complaints, "\n") == "GuessedLetterDetail.Btn_DelOneKey has no operation\nGuessedLetterDetail.Btn_Jump has no operation");
  stage.pressAll();
  show(mail->m_MailDetail, false);  // what stands on the wall for the detail goes with it
  stage.settle();
  CHECK(!mail->m_MailDetail->Btn_GetMail->reallyShown());
  CHECK(mail->btn_AllGet->reallyShown());
  CHECK(mail->m_MailDetail->mail == mail);
}

TEST_CASE("a guild list with a detail, a form in a popup, a shop and a question") {
  Made stage;
  SUBCASE("guilds") {
    const auto view =
        stage.open("Guild_List", *Described<Guild_List>::type, "{viewSearch: {cell: GuessedGuild_ListCell}, btnSearchClear: {as: none}}");
    const Ref<Guild_List> guilds = view->get<Guild_List>();
    guilds->txt_ColdTime->text = "You may join again in 03:12";
    guilds->viewSearch->rows = 6;
    guilds->viewSearch->fill = {guilds.get(), [](Ref<SceneObject> cell, int i) {
                                  static const char* const names[] = {"Wardens of Hollow Ford", "Northroad Carters",
                                                                      "The Last Lantern",       "Ironwood",
                                                                      "Salt and Rope",          "Fifth Tower"};
                                  const Ref<Guild_ListCell> item = cell->get<Guild_ListCell>();
                                  item->txt_name->text = names[i];
                                  item->txt_ephor->text = "Oda";
                                  item->txt_lv->text = text(12 - i);

                                  item->txt_num->text = "28/30";
                                  item->txt_id->text = text(10024 + i);
                                  item->txt_btn->text = "Apply";
                                  item->imgGuildIcon->picture = "items/buckler";
                                  show(item->select, i == 0);
                                  item->txt_info->text = "Level 30<br>Power 120,000";
                                }};
    const Ref<Guild_ApplyInfo> info = guilds->guildInfo;
    info->txtName->text = "Wardens of Hollow Ford";
    info->txtLv->text = "Level 12";
    info->txtID->text = "No. 10024";

    info->txtSlide->text = "Experience 84,200/120,000";
    info->txtInfo->text = "We hold the wall from dusk to dawn. New banners are welcome; bring bread.";
    info->slide->value = .7f;

    info->imgGuildIcon->picture = "items/buckler";
    stage.shot("guilds");
  }
  SUBCASE("a new guild") {
    const auto view = stage.open("Guild_Create", *Described<Guild_Create>::type,
                                 "{kind: popup, title: New guild, OnClickChangeIco: {as: none}, OnClick_Browse: {text: Choose icon}}");
    const Ref<Guild_Create> form = view->get<Guild_Create>();
    form->txtName->text = "Wardens of Hollow Ford";
    form->imgIcon->picture = "items/buckler";
    form->txtLv->text = "30";

    form->txtCreateCost->text = "50,000";
    form->tickAutio->set(true);
    stage.shot("new-guild");
  }
  SUBCASE("a shop") {
    const auto view = stage.open(
        "Exchange", *Described<Exchange>::type,
        "{grid: true, spends: [gold, spar], title: Market, list: {cell: GuessedEItemCell}, tabCont: {tabs: [Market, Ladder, Guild, Ranking, Hunt, Team]}}");
    const Ref<Exchange> shop = view->get<Exchange>();
    shop->RefreshTime->text = "New goods at 18:00";
    shop->RefreshMoney->text = "50";
    shop->RefreshNumTxt->text = "Refreshes left 3/5";

    shop->txtAsk->text = "Staff of frost";
    shop->txtMoney->text = "12,000";
    shop->moneyType->picture = "items/gold-coins-small";
    shop->list->rows = 11;
    shop->list->fill = {shop.get(), [](Ref<SceneObject> cell, int i) {
                          const Ref<EItemCell> item = cell->get<EItemCell>();
                          item->txtName->text = i % 2 ? "Frostlight staff" : "Healing draught";
                          item->txtMoney->text = "1,200";

                          item->payIcon->picture = "items/gold-coins-small";
                          item->cell->picture = i % 2 ? "items/staff-magic-2" : "items/potion-red";

                          item->cell->quality = theme::Quality(i % 6);
                          item->cell->count = text(i);
                          show(item->selectObj, i == 1);
                          show(item->hot, i == 1);
                          show(item->isBuy, i == 4);
                        }};
    stage.shot("shop");
  }
  SUBCASE("a hero") {
    const auto view = stage.open("HeroPanel", *Described<HeroPanel>::type, "{}");
    const Ref<HeroPanel> hero = view->get<HeroPanel>();
    hero->txt_name->text = "Sir Aldwin";
    hero->txtSSR->text = "SSR";
    hero->txtcurLV->text = "Level 62/70";

    hero->txtSlide->text = "Shards 34/50";
    hero->slideCard_blue->value = .68f;
    hero->txtTitle1->text = "Main skill";
    hero->txtSkillName->text = "Oath of the wall";
    hero->txtSkillType->text = "Guard";

    hero->imgSkillIcon->picture = "skills/heater-shield";
    hero->txtInfo->text = "He held the north gate for nine days with forty men and a broken portcullis.";
    hero->txtLvCard->text = "50";
    hero->txtLvGold->text = "12,400";
    hero->heroModel->who = "icon/head/1002";
    struct Value {
      const char *picture, *name, *value;
    };
    for (const auto& [picture, name, value] :
         {Value{"symbols/crossed-swords", "Attack", "8,412"}, {"symbols/hearts", "Health", "61,300"}, {"symbols/sprint", "Speed", "118"}}) {
      const Ref<SceneObject> line =
          instantiate(Ref<SceneObject>(&hero->propertyCtrl->cellRes->object()), Ref<SceneObject>(&hero->propertyCtrl->rectCont->object()));
      const Ref<HeroPanel_PropertyCell> cell = line->get<HeroPanel_PropertyCell>();
      cell->img->picture = picture;
      cell->txtName->text = name;
      cell->txtValue->text = value;
      line->setActive(true);
    }
    stage.shot("hero");
  }
  SUBCASE("a bag") {
    const auto view =
        stage.open("Knapsack", *Described<Knapsack>::type,
                   "{title: Bag, grid: true, list: {cell: GuessedBagCell}, tabCont: {tabs: [All, Gear, Supplies, Books, Chests]}}");
    const Ref<Knapsack> bag = view->get<Knapsack>();
    bag->txtCount->text = "43 / 120";
    const Ref<BagInfo> info = bag->bagInfo;
    info->txtName->text = "Frostlight staff";
    info->txtType->text = "Staff";
    info->txtNum->text = "2";
    info->txtPrice->text = "1,200";

    info->txtInfo->text = "It hums in the cold, and the cold hums back.";
    info->cell->picture = "items/staff-magic-2";
    info->cell->quality = theme::Quality::purple;
    bag->list->rows = 43;
    bag->list->fill = {bag.get(), [](Ref<SceneObject> cell, int i) {
                         const Ref<BagCell> item = cell->get<BagCell>();
                         item->cell->picture = i % 3 ? "items/potion-red" : "items/staff-magic-2";

                         item->cell->quality = theme::Quality(i % 6);
                         item->cell->count = text(i % 9 + 1);
                         show(item->select, i == 3);
                       }};
    stage.shot("bag");
  }
  SUBCASE("tasks") {
    const auto view = stage.open("Tasks", *Described<Tasks>::type,
                                 "{list: {cell: GuessedTaskCell}, spends: [gold, spar], tabCont: {tabs: [Today, This week, Deeds]}}");
    const Ref<Tasks> tasks = view->get<Tasks>();
    tasks->txtTime->text = "New tasks in 07:41:20";
    tasks->txtDone->text = "Done today 6/9";
    tasks->list->rows = 7;
    tasks->list->fill = {tasks.get(), [](Ref<SceneObject> cell, int i) {
                           const Ref<TaskCell> task = cell->get<TaskCell>();
                           task->txtName->text = i % 2 ? "Temper any weapon" : "Win two sieges";

                           task->imgIcon->picture = i % 2 ? "symbols/anvil" : "symbols/siege-tower";
                           setPart(task->slider, i % 2 ? 1.f / 3 : 1, i % 2 ? "1/3" : "2/2");
                           show(task->btnGet, i % 2 == 0);
                           show(task->btnGo, i % 2 == 1);
                         }};
    stage.shot("tasks");
  }
  SUBCASE("a question") {
    const auto view =
        stage.open("Question", *Described<Question_>::type, "{kind: popup, btn_cancel: {text: Stay}, btn_enter: {text: Leave, kind: red}}");
    const Ref<Question_> question = view->get<Question_>();
    question->txt_title->text = "Leave the siege?";

    question->txt_content->text =
        "Your wagon will turn back and the camp at Hollow Ford is lost. You keep the spoils you have already taken.";
    question->toggle->label->text = "Do not ask again today";
    stage.shot("question");
  }
  stage.pressAll();
  takeComplaints();
}
