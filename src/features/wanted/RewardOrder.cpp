// The wanted orders: a board of posters, and the up to three that the player has chosen to hunt.
#include <set>

#include "battle/session/launch.h"
#include "data/columns.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "features/stages/enemies.h"
#include "features/stages/trials/attempts.h"
#include "features/stages/trials/hub.h"
#include "features/town/map/LocalRoleCreater.h"
#include "features/wanted/Port_RewardOrder.h"
#include "net/api.h"
#include "services/Language.h"
#include "stage/persons/HeroModel.h"
#include "ui/blocks/needs.h"
#include "ui/func/GameConstData.h"
#include "ui/screens.h"

using namespace wanted;

namespace {

using Poster = RewardOrder_type_cellVo;
constexpr size_t mostChosen = 3;

bool isAtLarge(const Ref<Poster>& poster) { return poster->status == Poster::atLarge; }

// One poster in the list on the selection page. It holds no selection state itself: a click only
// hands the poster to onToggle, and drawBoard sets the marks from outside.
class RewardOrder_type_cell : public UIDataController<Poster> {
 public:
  Ref<CommonCell> icon;
  Ref<Image> img_career;
  Ref<Text> txt_job, txt_hero_number, txt_icon_number;
  Ref<SceneObject> obj_select, obj_caught, obj_fled;
  Callback<Ref<Poster>> onToggle;

  void UpdateUI() override;
  void OnClickToggle() { onToggle(Data()); }
};

// A frame for one chosen poster.
class RewardOrder_frame : public UIDataController<Poster> {
 public:
  Ref<SceneObject> obj_selected, obj_unselected;
  Ref<HeroModelEnemy> heroModelEnemy;
  Ref<Image> img_career;
  Ref<Text> txtName, txt_frame_number;
  Ref<CellItemList> bounty;

  void UpdateUI() override;
  void UpdateUINull() override;
  // An empty frame keeps its model hidden even when asked to show it.
  void SetRoleActive(bool visible) { show(heroModelEnemy, visible && Data()); }
};

// The screen has two pages: the main page with the chosen posters in frames, and the selection
// page with the whole board. board holds the posters last dealt, choice the confirmed ones, and
// workingChoice the copy that toggle edits. Only ToEnter turns the working copy into the choice;
// every change of page overwrites the copy with the choice.
class RewardOrder : public ViewController {
 public:
  Ref<SceneObject> mainPage, selectPage, mainButtons, selectButtons, obj_win, Format_tip, tipChoose, tipSpent, tipChosen;
  std::vector<Ref<RewardOrder_frame>> rewardOrder_Frames;
  Ref<RewardOrder_type_cell> posters;
  Ref<Text> txtHave, txt_SelectInfo, txt_multiple_number, txt_mul, txt_recommend_fight, txt_fight;
  Ref<CommonCell> icon_hero;

  void onStart() override;
  void OnBeforeShow() override;
  void renew() override { api(this, "RewardOrder.init", {}, &RewardOrder::CallBackData); }

  void OnClickFrame();
  void OnClickConfirm();
  // Going back without confirming drops the edits, since showBoard resets the working copy.
  void ReturnMain() { showBoard(false); }
  void OnClickFight();
  void OnClickReset();
  void OnClickAddNum() {
    // The offer reads buy_num from the record, so it can't be made before the first reply.
    if (port<Port_RewardOrder>()->user_Rewardorder) story::offerAttempts(boardsOnSale());
  }
  void OnClickHelp() { tip()->ViewExplain(40); }

 private:
  // An empty board doesn't count as spent, so no such message shows while the first reply is
  // awaited.
  bool isSpent() const { return !board.empty() && std::ranges::none_of(board, isAtLarge); }
  void showBoard(bool isShown);
  void drawBoard();
  void toggle(const Ref<Poster>& poster);
  void ToEnter();
  void drawChoice();
  void ChangeHeroHandle(int advised);
  void ResetNumberHandle() { setText(txtHave, say("Wanted/resetsLeft", port<Port_RewardOrder>()->freeResetsLeft())); }
  story::AttemptOffer boardsOnSale();
  void CallBackData();

  Posters board, choice, workingChoice;
};

List<User_pet> hunters() { return port<PetPort>()->GetUserPetsInPosition(FormationType::REWARD); }
// Types count from 1 and pictures from 0, so type 1 takes picture 0.
std::string careerOf(const Poster& poster) { return GameConstData::picture("cardCareer", poster.base_->type - 1); }

}  // namespace

DESCRIBE("zelq.ui.rewardorder.RewardOrder_type_cell", RewardOrder_type_cell, UIDataController<Poster>, icon, img_career, txt_job,
         txt_hero_number, txt_icon_number, obj_select, obj_caught, obj_fled, OnClickToggle);
DESCRIBE("zelq.ui.rewardorder.RewardOrder_frame", RewardOrder_frame, UIDataController<Poster>, obj_selected, obj_unselected, heroModelEnemy,
         img_career, txtName, txt_frame_number, bounty, SetRoleActive);
DESCRIBE("zelq.ui.rewardorder.RewardOrder", RewardOrder, ViewController, mainPage, rewardOrder_Frames, tipChoose, tipSpent, tipChosen,
         txt_mul, txt_multiple_number, obj_win, txt_recommend_fight, txt_fight, icon_hero, Format_tip, selectPage, txt_SelectInfo, posters,
         txtHave, mainButtons, selectButtons, OnClickFrame, OnClickConfirm, ReturnMain, OnClickFight, OnClickReset, OnClickAddNum,
         OnClickHelp);

// --- posters and frames

void RewardOrder_type_cell::UpdateUI() {
  const Base_rewardorder_enemy& order = *Data()->base_;
  const auto grade = Base_rewardorder_enemy_quality::table.first("quality=?", {order.quality});
  story::showEnemy(icon, story::firstEnemy(order.eid));
  // A click on the icon toggles the poster, just as a click on the cell does.
  icon->onPointerClick = {this, [this] { OnClickToggle(); }};
  setPicture(img_career, careerOf(*Data()));
  setText(txt_job, grade ? grade->GetNameWithColor() : "");
  setText(txt_hero_number, "X" + text(order.num));
  setText(txt_icon_number, say("Wanted/souls", countOfEntry(Data()->award)));
}

void RewardOrder_frame::UpdateUI() {
  const Ref<Base_enemy> enemy = story::firstEnemy(Data()->base_->eid);
  show(obj_selected, true);
  show(obj_unselected, false);
  heroModelEnemy->Data(enemy);
  setPicture(img_career, careerOf(*Data()));
  // The table may lack the enemy; the name is then empty.
  setText(txtName, enemy ? enemy->name : "");
  setText(txt_frame_number, say("Wanted/gang", Data()->base_->num));
  bounty->setData(Data()->award);
}

void RewardOrder_frame::UpdateUINull() {
  show(obj_selected, false);
  show(obj_unselected, true);
  heroModelEnemy->Data(nullptr);
}

// --- the screen

void RewardOrder::onStart() {
  // The conditions are checked in this order, and only the first unmet one is told: a spent board,
  // no chosen poster, no hero in the line-up.
  needs("OnClickFight", this, [this](bool tell) {
    if (isSpent()) return unmet(tell, "Wanted/spent");
    return choice.empty() ? unmet(tell, "Wanted/chooseTarget") : !hunters().empty() || unmet(tell, "Lineup/heroFirst");
  });
  needs("OnClickConfirm", this, [this](bool tell) { return !isSpent() || unmet(tell, "Wanted/spent"); });
  // Before the first reply this counts as met, because boardsOnSale can't be used yet.
  // OnClickAddNum then does nothing, as it checks for the record itself.
  const auto mayHaveMore = [this](bool tell) {
    return !port<Port_RewardOrder>()->user_Rewardorder || story::sellsAttempts(boardsOnSale(), tell);
  };
  needs("OnClickAddNum", this, mayHaveMore);
  // A free reset is enough; without one it depends on whether more can be bought. OnClickReset
  // takes the two ways in the same order.
  needs("OnClickReset", this, [mayHaveMore](bool tell) { return port<Port_RewardOrder>()->freeResetsLeft() > 0 || mayHaveMore(tell); });
  weakNext("AwakeOrder");
  setText(txt_SelectInfo, say("Wanted/classesPay", 3, 2, 1));
  port<UserPort>()->onValueChanged.add(this, &RewardOrder::ResetNumberHandle);  // the VIP level may have risen
  story::backLeadsToHome("Manor");
  story::SetBackName(*this);
}

void RewardOrder::OnBeforeShow() {
  // Shows the main page with the choice kept from the last visit, then asks the server. The reply
  // redraws the posters only if the board has changed.
  showBoard(false);
  drawChoice();
  renew();
}

// The choice stays while the board is the same.
void RewardOrder::CallBackData() {
  // Two posters count as the same when enemy and status agree; a change in advised power or award
  // alone doesn't deal a new board.
  const auto order = [](const Ref<Poster>& poster) { return std::pair(poster->base_, poster->status); };
  Posters dealt = port<Port_RewardOrder>()->board();
  ResetNumberHandle();
  // Leaving here also keeps the old poster objects. choice and workingChoice hold these same
  // objects, and drawBoard looks up each poster of the board among them.
  if (std::ranges::equal(dealt, board, {}, order, order)) return;
  board = std::move(dealt);
  // The chosen posters belong to the old board, so both lists have to be emptied before anything
  // is drawn.
  choice.clear();
  workingChoice.clear();
  drawChoice();
  drawBoard();
}

// --- choosing

void RewardOrder::showBoard(bool isShown) {
  // This runs on the way in and on the way out. Opening starts the edit from the confirmed choice,
  // and closing discards what wasn't confirmed.
  workingChoice = choice;
  show(selectPage, isShown);
  show(selectButtons, isShown);
  show(mainPage, !isShown);
  show(mainButtons, !isShown);
}

void RewardOrder::OnClickFrame() {
  // showBoard has to come first, because drawBoard takes the selection marks from workingChoice.
  showBoard(true);
  drawBoard();
  weakNext("RewardSelect");
}

void RewardOrder::drawBoard() {
  showCopies(posters, board, [this](RewardOrder_type_cell& cell, const Ref<Poster>& poster, int) {
    const bool isChosen = std::ranges::count(workingChoice, poster) > 0;
    cell.onToggle = {this, &RewardOrder::toggle};
    cell.Data(poster);
    // At most one of the three marks shows, and the selection mark goes before the other two. A
    // poster at large that isn't chosen has none.
    show(cell.obj_select, isChosen);
    show(cell.obj_caught, !isChosen && poster->status == Poster::caught);
    show(cell.obj_fled, !isChosen && poster->status == Poster::fled);
  });
}

void RewardOrder::toggle(const Ref<Poster>& poster) {
  if (!isAtLarge(poster)) return tip()->ViewSys(say("Wanted/spent"));
  // Erasing doubles as the test: a count above 0 means that the poster was chosen and has now been
  // taken out. The limit therefore concerns additions only. With three chosen, a click on one of
  // them leaves two, while a click on a fourth is refused and changes nothing.
  const bool wasChosen = std::erase(workingChoice, poster) > 0;
  if (!wasChosen && workingChoice.size() >= mostChosen) return tip()->ViewSys(say("Wanted/threeAtMost"));
  if (!wasChosen) workingChoice.push_back(poster);
  drawBoard();
}

void RewardOrder::OnClickConfirm() {
  // Three posters are taken at once. With fewer, and that includes none, the player is asked
  // first, and ToEnter is handed over as the answer's callback.
  if (workingChoice.size() == mostChosen) return ToEnter();
  tip()->ViewAnswer(say("Wanted/askFewer"), {this, &RewardOrder::ToEnter});
}

void RewardOrder::ToEnter() {
  // The copy has to be saved before showBoard, which would otherwise overwrite it with the old
  // choice.
  choice = workingChoice;
  drawChoice();
  showBoard(false);
}

// --- the hunt

void RewardOrder::drawChoice() {
  // A set, so that each career counts once: posters of types 1, 1 and 3 give "X2".
  std::set<int> careers;
  int advised = 0, bounty = 0, allBooks = 0;
  for (const Ref<Poster>& poster : choice) {
    careers.insert(poster->base_->type);
    advised += poster->fight;
    bounty += countOfEntry(poster->award);
    // award2 is a list of entries in the enemy's table row, whereas award is a single entry that
    // came with the board.
    for (const std::string& entry : split(poster->base_->award2)) allBooks += countOfEntry(entry);
  }
  // Frames beyond the choice get null, so that they let go of an earlier poster. With two chosen,
  // the third frame is emptied.
  for (size_t i = 0; i < rewardOrder_Frames.size(); ++i) rewardOrder_Frames[i]->Data(i < choice.size() ? choice[i] : nullptr);
  // Asks for a choice only while a poster can still be hunted; a spent board has its own tip.
  show(tipChoose, choice.empty() && !isSpent());
  show(tipSpent, isSpent());
  show(tipChosen, !choice.empty());
  for (const Ref<Text>& sum : {txt_multiple_number, txt_mul, txt_recommend_fight}) show(sum, !choice.empty());
  setText(txt_recommend_fight, say("Wanted/advisedPower") + shortNumber(advised));
  setText(txt_mul, "X" + text(careers.size()));
  // The books are mentioned only if there are some.
  setText(txt_multiple_number, allBooks != 0 ? say("Wanted/bountyWithBooks", bounty, allBooks) : say("Wanted/bounty", bounty));
  ChangeHeroHandle(advised);
}

// Shows the line-up's total power beside the advised power of the chosen posters. Without heroes
// it asks for a line-up instead, but only once a poster is chosen.
void RewardOrder::ChangeHeroHandle(int advised) {
  const List<User_pet> lineup = hunters();
  show(obj_win, !lineup.empty());
  show(Format_tip, lineup.empty() && !choice.empty());
  // lineup[0] below needs at least one hero.
  if (lineup.empty()) return;
  int power = 0;
  for (const Ref<User_pet> hero : lineup) power += hero->FightPower();
  // Equal power is enough for green: against an advised 900, 900 is green and 899 is red.
  setText(txt_fight,
          format("{0}<color={1}>{2}</color>", say("Wanted/yourPower"), power < advised ? "#FF000A" : "#07FF00", shortNumber(power)));
  icon_hero->Data(make<CommonCellData>(lineup[0]));
  icon_hero->onPointerClick = {this, [] {}};
}

void RewardOrder::OnClickFight() {
  // The battle is put together at the click and kept in the callback. A choice or line-up that
  // changes before the reply doesn't alter who fights.
  api(this, "RewardOrder.startFight", {}, [battle = Port_RewardOrder::battleAgainst(choice, hunters())](const Json& reply) {
    town::LocalRoleCreater::SavePos(false);
    BattleLaunch::LoadBattleScene(battle, as<int>(reply["FT"]));
  });
}

// --- a new board

void RewardOrder::OnClickReset() {
  // Without a free reset the click leads to the offer for more, and nothing is reset yet.
  if (port<Port_RewardOrder>()->freeResetsLeft() < 1) return OnClickAddNum();
  // CallBackData clears the choice if the reset has brought a different board.
  api(this, "RewardOrder.resetData", {}, &RewardOrder::CallBackData);
  holdUntilAnswered(buttonOf(*this, "OnClickReset"), .5);
}

// The offer is made anew for each use because hasAttempts is fixed at this moment, while bought
// reads the count whenever it is called. Callers make sure first that user_Rewardorder isn't null,
// since bought doesn't check it.
story::AttemptOffer RewardOrder::boardsOnSale() {
  return {.costType = 13,
          .bought = [] { return port<Port_RewardOrder>()->user_Rewardorder->buy_num; },
          .hasAttempts = port<Port_RewardOrder>()->freeResetsLeft() > 0,
          .onSuccess = {this, &RewardOrder::CallBackData},
          .title = "Purse/moreRefreshes"};
}
