// The jeweller's bench, and its page for composing.
#include "engine/core/sorting.h"
#include "features/gems/pickers.h"

namespace gems {
namespace {

// Shows one of two pages, chosen by openType. Both pages hand their outcome to the same tipStone,
// so the result looks alike whichever page made it.
class EquipStonesComposeController : public UIViewController<EquipStonesComposeListVo> {
 public:
  Ref<TabController> tabController;
  Ref<EquipStoneComposeSelectController> compose;
  Ref<EquipStoneFushionSelectController> fusion;
  Ref<TipStoneComposeGetController> tipStone;

  void onCreate() override {
    UIViewController::onCreate();
    compose->onResult = fusion->onResult = {tipStone.get(), &TipStoneComposeGetController::SetData};
  }
  // Each update takes one request off the list, so requests that were queued together are opened
  // one after another.
  void UpdateUI() override { open(Data()->GetCurrentData()); }
  void UpdateUINull() override { open({}); }
  void OnClickSwitchPage(int page) {
    // A tap on the current page is ignored, as opening it again would call its SetData() without a
    // request.
    if (page != curPage) open({page, nullptr});
  }
  void OnClickOpenQuestion() { tip()->ViewExplain(gemHelp); }

 private:
  void open(const EquipStonesComposeVo& request) {
    curPage = request.openType;
    show(compose, curPage == COMPOSE);
    show(fusion, curPage == FUSHION);
    curPage == FUSHION ? fusion->SetData(request.data) : compose->SetData(request.data);
    tabController->OnSwitchTab(curPage);
  }
  int curPage = COMPOSE;
};

}  // namespace

DESCRIBE("zelq.ui.equip.EquipStoneComposeOpenVo", EquipStoneComposeOpenVo, void, listID, gid, ue);
DESCRIBE("zelq.ui.equip.EquipStonesComposeListVo", EquipStonesComposeListVo, void);
DESCRIBE("zelq.ui.equip.EquipStonesComposeController", EquipStonesComposeController, ViewController, tabController, compose, fusion,
         tipStone, OnClickSwitchPage, OnClickOpenQuestion);
DESCRIBE("zelq.ui.equip.EquipStoneCell", EquipStoneCell, void, cell);
DESCRIBE("zelq.ui.equip.GemUpCell", GemUpCell, void, cell, txtName, txtPro);
DESCRIBE("zelq.ui.equip.EquipStoneComposeAnimation", EquipStoneComposeAnimation, void, imgN, imgNP, imgNPP);
DESCRIBE("zelq.ui.equip.TipStoneComposeGetController", TipStoneComposeGetController, void, cell, txtSuccess, txtFail, OnClickBtnClose);
DESCRIBE("zelq.ui.equip.EquipStoneComposeSelectController", EquipStoneComposeSelectController, void, tbView, objGems, cellFrom, cellTo,
         goProperty, imgProperty, txtProperty, txtHeNum, btnCompose, btnOneKey, animation, OnClickCompose, OnClickBtnOneKeyCompose);

EquipStonesComposeVo EquipStonesComposeListVo::GetCurrentData() {
  if (listData.empty()) return {};
  // Copied before the erase, which would leave a reference to the front pointing at another
  // element or at none.
  const EquipStonesComposeVo first = listData.front();
  listData.erase(listData.begin());
  return first;
}

// --- cells

static Ref<CommonCellData> cellOfStack(const EquipStoneCellVo& stack) {
  // Builds the text form of an item: gid 12 with num 3 becomes "g_12:3".
  return make<CommonCellData>(Any(format("g_{0}:{1}", stack.gid, stack.num)));
}

void EquipStoneCell::UpdateUI() {
  cell->Data(cellOfStack(Data()));
  cell->object().get<Cell>()->state = Data().isSelect ? Cell::chosen : Cell::normal;
}

void showStacks(const Ref<TableView>& grid, const std::vector<EquipStoneCellVo>& stacks, Callback<int> tapped) {
  showList<EquipStoneCell>(grid, stacks, [tapped](EquipStoneCell& cell, const EquipStoneCellVo& stack, int) {
    cell.Data(stack);
    // The tap reports the gid, copied here, and not the index, so the receiver doesn't depend on
    // the order of the grid.
    cell.cell->onPointerClick = {&cell, [tapped, gid = stack.gid] { tapped(gid); }};
  });
}

// A gid without a row, such as the 0 that stands for no next gem, empties the cell and both texts,
// so nothing of the gem shown before remains.
void GemUpCell::SetData(const EquipStoneCellVo& data) {
  const Ref<Base_gem> gem = gemRow(data.gid);
  gem ? cell->Data(GetCellData = cellOfStack(data)) : cell->setNormal();
  setText(txtName, gem ? gem->name : "");
  setText(txtPro, gem ? statsOf(*gem) : "");
}

// --- the outcome

void EquipStoneComposeAnimation::Play(const EquipStoneComposeAnimationVo& outcome) {
  const Base_gem& got = *outcome.GetGem;
  // The two merging pictures show the gem one step below the result. If that has no row, the gem
  // of level 1 of the same type takes its place. GetGem must not be null.
  Ref<Base_gem> before = gemRow(got.prevStoneID);
  if (!before) before = Port_gem::ListBaseGem.first([&](const Base_gem& row) { return row.type == got.type && row.lv == 1; });
  setPicture(imgNP, gemPicture(outcome.GetGem));
  setPicture(imgN, gemPicture(before));
  setPicture(imgNPP, gemPicture(before));
  object().setActive(true);
  playKeySound(outcome.result == outcome.success ? "GemUp" : "GemCrack");
  Data = outcome;
  run(merge());
}

Routine EquipStoneComposeAnimation::merge() {
  constexpr float duration = .6f, apart = 160;
  imgNP->alpha = 0;
  for (float passed = 0; passed < duration; passed += float(loop.delta)) {
    // The pictures start slowly and speed up towards the middle: they are 160 away at the start,
    // 160 * (1 - 0.25) = 120 after 0.3 and close to 0 at 0.6.
    const float away = apart * (1 - passed * passed / (duration * duration));
    hang(imgN, hangAt(.5f, .5f, -away));
    hang(imgNPP, hangAt(.5f, .5f, away));
    imgN->alpha = imgNPP->alpha = 1;
    co_await frame();
  }
  // Both pictures vanish whatever the outcome, and only a success reveals the new gem.
  // OnAnimationComplete follows after a pause, so the player can see the end before the page
  // returns.
  imgN->alpha = imgNPP->alpha = 0;
  if (Data.result == Data.success) {
    imgNP->alpha = 1;
    popIn(imgNP);
    burst(imgNP);
  }
  co_await seconds(.5);
  OnAnimationComplete(Data);
}

void TipStoneComposeGetController::SetData(const EquipStoneComposeAnimationVo& outcome) {
  constexpr std::string_view gemDust = "i_1221:";
  const bool succeeded = outcome.result == outcome.success;
  object().setActive(true);
  show(cell, succeeded);
  show(txtSuccess, succeeded);
  show(txtFail, !succeeded);
  if (succeeded) {
    cell->Data(cellOfStack({outcome.GetGem->id, outcome.num}));
    setText(txtSuccess, outcome.isEquipGem || outcome.isPetGem ? say("Gem/risen") : say("Gem/made", outcome.GetGem->name, outcome.num));
  }
  // Picks the entry with the gemDust prefix out of the award: "i_1221:5" puts 5 into the message.
  // After a success txtFail is hidden, so the text isn't seen.
  for (const std::string& entry : split(outcome.award))
    if (entry.starts_with(gemDust)) setText(txtFail, say("Gem/crumbled", entry.substr(gemDust.size())));
}

// --- the page for composing

void EquipStoneComposeSelectController::onCreate() {
  // Only sets a flag, which onLate() acts on. Several changes before that cause a single redraw,
  // and changes during the animation wait for its end.
  pouch()->onValueChanged.add(this, [this] { gemsChanged = true; });
  needs(btnCompose, this, [this](bool tell) {
    return currSelect.num >= Port_gem::HeChengNum() || unmet(tell, say("Gem/takesSame", Port_gem::HeChengNum()));
  });
  animation->OnAnimationComplete = {this, [this](const EquipStoneComposeAnimationVo& outcome) {
                                      // The animation is ended first, so the page is visible and
                                      // unblocked before the result appears. redraw() then selects
                                      // the gem just made, or the first stack if that gem isn't
                                      // listed because it has no next level.
                                      endAnimation();
                                      onResult(outcome);
                                      redraw(outcome.GetGem->id);
                                    }};
}

// Redraws after a change, but only once the animation is over.
void EquipStoneComposeSelectController::onLate() {
  if (gemsChanged && !isPlayAnim) redraw(-1);
}

void EquipStoneComposeSelectController::endAnimation() {
  // Clearing the flag in the test makes a second call harmless: ViewUnblock() runs once for each
  // animation started.
  if (!std::exchange(isPlayAnim, false)) return;
  animation->Stop();
  show(objGems, true);
  TipPort::ViewUnblock();
}

void EquipStoneComposeSelectController::redraw(int gid) {
  const int heNum = Port_gem::HeChengNum();
  gemsChanged = false;
  stacks.clear();
  for (const Ref<User_gem> stack : pouch()->GetAllUserGem())
    if (stack->BaseGem()->nextStoneID != 0) stacks.push_back({stack->gid, stack->num});
  sortBy(stacks, [](const EquipStoneCellVo& a, const EquipStoneCellVo& b) { return gemRow(a.gid)->lv > gemRow(b.gid)->lv; });
  // A gid of -1 asks for the first stack that is big enough to compose. If three gems are needed
  // and the sorted stacks hold 1, 4 and 5, the one with 4 is chosen.
  auto wanted = std::ranges::find_if(stacks, [&](const EquipStoneCellVo& each) { return gid == -1 ? each.num >= heNum : each.gid == gid; });
  if (wanted == stacks.end()) wanted = stacks.begin();
  setText(txtHeNum, say("Gem/countForNext", heNum));
  setGrey(btnOneKey, stacks.empty());
  // With no stacks, wanted equals end() and must not be dereferenced, so 0 is passed, which
  // selects nothing. The call changes the entries of stacks but not their number, so wanted is
  // still valid below.
  OnClickGemCell(stacks.empty() ? 0 : wanted->gid);
  if (!stacks.empty()) tbView->showItem(int(wanted - stacks.begin()));
}

void EquipStoneComposeSelectController::OnClickGemCell(int gid) {
  const int heNum = Port_gem::HeChengNum();
  currSelect = {};
  for (EquipStoneCellVo& stack : stacks) {
    stack.isSelect = stack.gid == gid;
    if (stack.isSelect) currSelect = stack;
  }
  showStacks(tbView, stacks, {this, &EquipStoneComposeSelectController::OnClickGemCell});
  const int next = currSelect.gid ? gemRow(currSelect.gid)->nextStoneID : 0;
  cellFrom->SetData(currSelect);
  // Whole division gives the number of gems that can be made: 7 with 3 needed for each gives 2.
  // The test of heNum avoids a division by zero.
  cellTo->SetData({next, heNum ? currSelect.num / heNum : 0});
  drawResult(gemRow(next));
}

// Shows the symbol and name of the next gem's first stat.
void EquipStoneComposeSelectController::drawResult(const Ref<Base_gem>& next) {
  const equipment::StatRows rows = next ? equipment::statRows(next->BaseStats()) : equipment::StatRows();
  show(goProperty, !rows.empty());
  if (rows.empty()) return;
  imgProperty->symbol = equipment::SetTipLogo(rows[0].proType);
  setText(txtProperty, rows[0].name);
}

void EquipStoneComposeSelectController::OnClickCompose() {
  // next is worked out when the request is sent, as the selection may be another one when the
  // reply comes.
  api(this, "Gem.singleComposite", {{"gid", currSelect.gid}}, [this, next = gemRow(currSelect.gid)->nextStoneID](const Json& reply) {
    // A page that no longer runs must not call ViewBlock(), because the unblocking depends on its
    // animation coming to an end.
    if (!running()) return;
    EquipStoneComposeAnimationVo outcome;
    outcome.GetGem = gemRow(next);
    if (reply.has("addWards")) outcome.num = as<int>(Json(Award2Dict(reply["addWards"].text()).num));
    isPlayAnim = true;
    TipPort::ViewBlock();
    show(objGems, false);
    animation->Play(outcome);
  });
}

// Looks through the heroes of the NORMAL formation and stops at the first piece with fewer gems
// than open holes.
static bool lineupLacksGems() {
  for (const Ref<User_pet> hero : port<PetPort>()->GetUserPetsInPosition(FormationType::NORMAL))
    for (const Ref<User_equip> piece : hero->Equips())
      if (piece->GetGemNum() < piece->GemOpenNum()) return true;
  return false;
}

void EquipStoneComposeSelectController::OnClickBtnOneKeyCompose() {
  if (stacks.empty()) return;
  const Callback<> composeAll{this, [] { Port_gem::OneKeyComposeGemAPI({}, true); }};
  // Composing uses up gems that might fill the empty holes, so the player is asked first if there
  // are any.
  lineupLacksGems() ? tip()->ViewAnswer(say("Gem/askEmptyHoles"), composeAll) : composeAll();
}

}  // namespace gems
