/*
 * Draws a piece's four holes with the player's gems below them, and sends the requests that open
 * holes and put in, raise or remove gems. The piece is the page's data, and its GemData holds one
 * number per hole: closed, empty or a gem's id. The small functions at the top turn these numbers,
 * the player's level and the bag into conditions, which the buttons, the cells and the answers to
 * the forge share. Taps on holes and gems come back to the page through callbacks set in onCreate,
 * and the page opens a popup with the fitting actions. Changes to equipment, purse or bag redraw
 * it.
 */
#include "features/gems/inlay.h"

#include "data/items/ItemPort.h"
#include "engine/core/answer.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/tips/small.h"
#include "ui/views/templates.h"

namespace gems {

using equipment::player;
using equipment::refuse;
using Hole = EquipStoneSlotCellVo;

DESCRIBE("zelq.ui.equip.EquipStoneSlotCell", EquipStoneSlotCell, void, imgStone, txtPro);
DESCRIBE("zelq.ui.equip.EquipStoneBagCell", EquipStoneBagCell, void, commonCell, upObj);
DESCRIBE("zelq.ui.equip.EquipStoneBagController", EquipStoneBagController, void, tbView, objNonStone, OnClickGoToDigGems);
DESCRIBE("zelq.ui.equip.EquipStoneController", EquipStoneController, void, equipStoneSlotCell, txtProperty, equipStoneBagController,
         btnPunch, btnComp, btnOneKeyUnDown, btnOneKeyPut, tipEnter, OnClickOneKeyPut, OnClickOneUnEquipStone, OnClickOpenStonesComp,
         OnClickHelp);

static const Answer fillsTheForge{
    equipment::gemPanel,
    [](const Ref<SceneObject>& place, const Ref<User_equip>& piece) {
      const Ref<EquipStoneController> known = place->getBelow<EquipStoneController>();
      // Only a change from one piece to another on an existing page goes through
      // OnClickSelectOtherEquip, which also calls weakNext. A new page, the same piece or a null
      // piece just sets the data.
      if (known && piece && known->Data() != piece) known->OnClickSelectOtherEquip(piece);
      else (known ? known : putPart<EquipStoneController>(place))->Data(piece);
      return true;
    },
};

// A hole without a row in the table needs level 0, so it counts as within reach.
static int levelOfHole(int position) {
  const Ref<Base_gem_hole> row = Port_gem::ListGemHole.first([&](const Base_gem_hole& each) { return each.hole == position; });
  return row ? row->open_lv : 0;
}

static bool isInReach(int position) { return player()->lv >= levelOfHole(position); }

// Returns the price and the chance of opening the next hole. null: all are open, or the player's level is too low.
static Ref<Base_gem_punching> nextPunching(const User_equip& piece) {
  // The table is static, so it is built on the first call and kept for later ones.
  static const Table<Base_gem_punching> punchings{"base_gem_punching"};
  // The count of opened holes is also the position of the next one, because holes open in order
  // from 0. With {101, 1, 0, 0}, two of four are closed, so opened is 2 and the row with pos 2 is
  // sought. With all four open, pos 4 is sought.
  const int opened = int(piece.GemData().size()) - int(std::ranges::count(piece.GemData(), Hole::closed));
  if (!isInReach(opened)) return nullptr;
  return punchings.first([&](const Base_gem_punching& row) { return row.quality == piece.BaseEquip()->quality && row.pos == opened; });
}

static bool holdsKind(const User_equip& piece, int type) {
  // Numbers without a row in the gem table are passed over, so only real gems are compared. The
  // kind counts, not the level: a gem of another level but the same type is a match.
  return std::ranges::any_of(piece.GemData(), [&](int gid) { return gemRow(gid) && gemRow(gid)->type == type; });
}

// An empty hole counts only if the player's level reaches it. A closed hole is not free, even
// within reach.
static bool hasFreeHole(const User_equip& piece) {
  const std::array<int, 4> holes = piece.GemData();
  for (size_t i = 0; i < holes.size(); ++i)
    if (holes[i] == Hole::empty && isInReach(int(i))) return true;
  return false;
}

// One stack of a kind that the piece lacks is enough. Whether there is a hole for it is a separate
// question, which hasFreeHole answers.
static bool hasGemFor(const User_equip& piece) {
  for (const Ref<User_gem> stack : pouch()->GetAllUserGem())
    if (stack->num > 0 && !holdsKind(piece, stack->BaseGem()->type)) return true;
  return false;
}

// These answers use the same conditions as the page, so a change to hasFreeHole, hasGemFor or
// nextPunching affects both. Unlike the button, the second one checks the price without telling
// the player anything.
static const Answer answersHoles[]{
    {equipment::takesGem, [](const User_equip& piece) { return hasFreeHole(piece) && hasGemFor(piece); }},
    {equipment::takesHole,
     [](const User_equip& piece) {
       const Ref<Base_gem_punching> next = nextPunching(piece);
       return next && holdsAll(next->cost);
     }},
};

// Returns whether the bag holds enough of the same gem to compose the next level.
static bool makesNext(const User_gem& gem) {
  return gem.BaseGem()->nextStoneID != 0 && pouch()->GetGemInBag(gem.gid) >= Port_gem::HeChengNum();
}

// Fills in the gem and its texts but leaves dic empty; the callers add the buttons that apply. The
// gem must not be null.
static Ref<TipEquipStoneConfirmVo> offerFor(const Ref<User_gem>& gem) {
  const auto offer = make<TipEquipStoneConfirmVo>();
  offer->gemUser = gem;
  offer->title = gem->BaseGem()->name;
  offer->content = say("Gem/stats", statsOf(*gem->BaseGem()));
  return offer;
}

// --- holes

void EquipStoneSlotCell::onCreate() { imgStone->onClick.add(this, &EquipStoneSlotCell::OnPointerClick); }

// Null without a piece and for a hole whose status is not the id of a known gem. The test on
// status comes first, so Gems() is asked only about a hole that holds one.
Ref<User_gem> EquipStoneSlotCell::GetEquipSlotGem() const {
  return Data().equip && gemRow(Data().status) ? Data().equip->Gems().at(Data().position) : nullptr;
}

void EquipStoneSlotCell::UpdateUI() {
  const Hole& hole = Data();
  // A hole beyond the player's level is not usable whatever its status, so it is drawn locked and
  // without its gem.
  const bool usable = hole.equip && isInReach(hole.position) && hole.status != Hole::closed;
  const Ref<Base_gem> gem = usable ? gemRow(hole.status) : nullptr;
  const Ref<Base_gem_punching> next = hole.equip ? nextPunching(*hole.equip) : nullptr;
  // Only the hole that opens next can show a chance, and only if opening may fail. A rate of 0.35
  // appears as "35%"; a rate of 1 shows nothing.
  const bool maySlip = next && next->pos == hole.position && next->rate < 1;
  // Each redraw puts the red dot out. UpdateEquipStoneSlot sets it again after it has given the
  // cell its data.
  SetRedMessage(false);
  imgStone->picture = gemPicture(gem);
  imgStone->symbol = "cut-diamond";
  imgStone->quality = gem ? theme::Quality(std::clamp(gem->quality, 0, 5)) : theme::Quality::none;
  if (gem) imgStone->state = hole.isSelect ? Cell::chosen : Cell::normal;
  else imgStone->state = usable ? Cell::empty : Cell::locked;
  imgStone->level = maySlip ? text(toInt(std::round(next->rate * 100))) + "%" : "";  // the chance that it opens

  // The first case that fits wins: the level needed comes before the gem's stats, and these before
  // the price. The price stands at the next hole alone; closed holes after it just say that they
  // are closed.
  if (!isInReach(hole.position)) sayPrice(txtPro, "", say("Gem/atLevel", levelOfHole(hole.position)));
  else if (gem) sayPrice(txtPro, "", statsOf(*gem));
  else if (next && next->pos == hole.position) sayPrice(txtPro, next->cost, Func::MoneyItemToIcon(next->cost));
  else sayPrice(txtPro, "", !hole.equip ? " " : usable ? say("Gem/emptyHole") : say("Gem/closedHole"));
}

// The checks go from the general to the particular, so the player hears the first thing that is in
// the way. A tap on an open but empty hole does nothing. The callback therefore runs only for a
// hole with a gem, which OnPointerClickSlotCell relies on.
void EquipStoneSlotCell::OnPointerClick() {
  if (!Data().equip) return refuse("Gem/noPiece");
  if (!isInReach(Data().position)) return tip()->ViewSys(say("Gem/holeOpensAt", levelOfHole(Data().position)));
  if (Data().status == Hole::closed) return refuse("Gem/openBelow");
  if (GetEquipSlotGem()) OnPointerClickCell(Data().position);
}

// --- the bag

void EquipStoneBagCell::UpdateUI() {
  commonCell->Data(make<CommonCellData>(Any(Data())));
  show(upObj, Data()->num >= 3 && Data()->BaseGem()->nextStoneID != 0);
}

void EquipStoneBagCell::SetData(const EquipStoneBagCellVo& vo) {
  commonCell->Data(vo.cellData);
  dotOn(*commonCell->object().box)->news = vo.IsRedNode;
}

void EquipStoneBagController::SetData(const List<User_gem>& stacks, bool reloadToTop) {
  show(tbView, !stacks.empty());
  show(objNonStone, stacks.empty());
  const auto draw = [this](EquipStoneBagCell& cell, const Ref<User_gem>& stack, int) {
    cell.Data(stack);
    OnCellUpdate(cell);
    // The stack is captured by value, so the action still has it after this call has returned.
    cell.commonCell->onPointerClick = {this, [this, stack] { onClickCell(stack); }};
  };
  showList<EquipStoneBagCell>(tbView, stacks, draw, reloadToTop);
}

void EquipStoneBagController::OnClickGoToDigGems() { OpenUI("DigGems"); }

// --- the page

void EquipStoneController::onCreate() {
  equipStoneBagController->onClickCell = {this, &EquipStoneController::OnClickBagStoneCell};
  equipStoneBagController->OnClickGotoStone = {this, &EquipStoneController::OnClickGoToStoneUI};
  for (const Ref<EquipStoneSlotCell>& cell : equipStoneSlotCell)
    cell->OnPointerClickCell = {this, &EquipStoneController::OnPointerClickSlotCell};
  // ofPurse also reports the player's new levels, which allow more holes.
  equipment::watch(*this, equipment::ofEquipment | equipment::ofPurse, {this, &EquipStoneController::UpdateUI});
  pouch()->onValueChanged.add(this, &EquipStoneController::UpdateUI);
  // If no hole can be opened, this fails without a message; UpdateUI hides the button in that
  // case. Otherwise canPay decides and gets tell.
  needs(btnPunch, this, [this](bool tell) {
    const Ref<Base_gem_punching> next = Data() ? nextPunching(*Data()) : nullptr;
    return next && canPay(next->cost, tell);
  });
  needs(btnOneKeyUnDown, this, [this](bool tell) {
    if (!Data()) return unmet(tell, "Gem/noPiece");
    return Data()->GetGemNum() > 0 || unmet(tell, "Gem/noneInlaid");
  });
  // The order decides which reason is given: no piece, then no free hole, then no gem of a kind
  // that the piece lacks.
  needs(btnOneKeyPut, this, [this](bool tell) {
    if (!Data()) return unmet(tell, "Gem/noPiece");
    if (!hasFreeHole(*Data())) return unmet(tell, "World/gemNoHole");
    return hasGemFor(*Data()) || unmet(tell, "World/gemNoneFits");
  });
}

// Also runs without a piece, through UpdateUINull, so each use of piece has to allow for null.
void EquipStoneController::UpdateUI() {
  const Ref<User_equip>& piece = Data();
  show(btnPunch, piece && nextPunching(*piece));
  show(btnComp, equipment::holdsGems());
  show(btnOneKeyPut, equipment::holdsGems());
  UpdateEquipStoneSlot();
  // Sorting has to come before the list is read for the bag below.
  pouch()->SortStone();
  // firstEnter is false until the first call, despite its name. exchange returns the old value, so
  // the list starts at the top the first time and later redraws pass false for reloadToTop.
  equipStoneBagController->SetData(pouch()->GetAllUserGem(), !std::exchange(firstEnter, true));
  UpdateProperty();
}

void EquipStoneController::OnClickSelectOtherEquip(const Ref<User_equip>& piece) {
  Data(piece);
  weakNext("StoneSelectEquip");
}

void EquipStoneController::updateTipCell(const Ref<Text>& label, const CommonCellData& price) {
  const Ref<User_item> stack = port<ItemPort>()->GetUserBag(price.baseId);
  const int owned = stack ? stack->num : 0;
  show(label, true);
  // The number owned is red if it falls short and green otherwise: 2 owned of 3 needed gives a red
  // 2, then "/3".
  setText(label, format("<color=#{0}>{1}</color>/{2}", owned < price.num ? "ff0000" : "00ff00", owned, price.num));
}

// A selected position marks that hole and leaves the red dots out. The default of -1 matches no
// hole, so nothing is marked and the dots are worked out.
void EquipStoneController::UpdateEquipStoneSlot(int selected) {
  const std::array<int, 4> holes = Data() ? Data()->GemData() : std::array<int, 4>{};
  for (size_t i = 0; i < equipStoneSlotCell.size(); ++i) {
    EquipStoneSlotCell& cell = *equipStoneSlotCell[i];
    cell.Data({Data(), int(i), holes[i], int(i) == selected});
    const Ref<User_gem> gem = cell.GetEquipSlotGem();
    if (selected < 0)
      cell.SetRedMessage(EquipPort::IsEquipSlotCanUpgrade(Data(), gem) &&
                         (EquipPort::IsEquipSlotCanUpgradeHighest(*gem) || makesNext(*gem)));
  }
}

void EquipStoneController::UpdateProperty() {
  using enum PropertyField;
  const Stats sum = Data() ? Data()->GemProperty() : Stats();
  // General attack is added to the physical line, as it has no line of its own. The array has four
  // entries, so txtProperty must not have more than four labels.
  const std::pair<PropertyField, float> lines[] = {{Hp, sum.hp}, {PAtk, sum.pAtk + sum.atk}, {PDef, sum.pDef}, {MAtk, sum.mAtk}};
  for (size_t i = 0; i < txtProperty.size(); ++i) {
    const auto& [field, value] = lines[i];
    // Values are rounded up, so 12.2 shows as 13. A stat of zero leaves its label empty.
    setText(txtProperty[i], value > 0 ? format("{0} +{1}", Property::GetFieldName(field), toInt(std::ceil(value))) : "");
  }
  // The hints replace the first stat line, so they must come after the loop. The second one
  // appears only if the piece has no gem and no free hole, but a next hole can be opened.
  if (!Data()) setText(txtProperty[0], say("Gem/noPiece"));
  else if (Data()->GetGemNum() == 0 && !hasFreeHole(*Data()) && nextPunching(*Data())) setText(txtProperty[0], say("Gem/holeFirst"));
}

// Offers what can be done with a gem of the bag. It can't be inlaid if the piece already has a gem of its kind.
void EquipStoneController::OnClickBagStoneCell(const Ref<User_gem>& stack) {
  const Ref<Base_gem> gem = stack->BaseGem();
  const Ref<TipEquipStoneConfirmVo> offer = offerFor(stack);
  // Without a piece, both are false, and the popup shows the gem with no buttons. With a gem of
  // this kind already in the piece, inlaying is left out but composing can still be offered.
  const bool isInlaid = Data() && holdsKind(*Data(), gem->type), fits = Data() && !isInlaid && hasFreeHole(*Data());
  const int gid = gem->id, owned = pouch()->GetGemInBag(gid), needed = Port_gem::HeChengNum();
  if (fits && owned > 0) {
    weakNext("OpenPutStone");
    offer->dic.push_back({say("Gem/inlay"), {this, [this, gid] { inlay(gid); }}});
  }
  if ((fits || isInlaid) && needed >= 2 && owned >= needed && gem->nextStoneID != 0)
    offer->dic.push_back({say("Bag/merge"), {this, [this, gid] { compose(gid, false); }}});
  equipment::openOver("TipEquipStoneConfirm", Any(offer));
}

void EquipStoneController::OnPointerClickSlotCell(int position) {
  // Marks the tapped hole. The mark lasts until the next full redraw, which selects none.
  UpdateEquipStoneSlot(position);
  const Ref<User_gem> gem = equipStoneSlotCell[size_t(position)]->GetEquipSlotGem();
  const Ref<TipEquipStoneConfirmVo> offer = offerFor(gem);
  const int gid = gem->gid;
  // Raising the gem in its hole takes precedence. The page for composing is opened only if that is
  // not possible and the bag holds enough equal gems.
  if (EquipPort::IsEquipSlotCanUpgradeHighest(*gem))
    offer->dic.push_back({say("Popups/levelUp"), {this, [this, gid, position] { levelUp(gid, position); }}});
  else if (makesNext(*gem)) offer->dic.push_back({say("Popups/levelUp"), {this, [this, gid] { compose(gid, true); }}});
  offer->dic.push_back({say("Gem/remove"), {this, [this, gid] { takeOff(gid); }}});
  equipment::openOver("TipEquipStoneConfirm", Any(offer));
}

void EquipStoneController::inlay(int gid) {
  // before is a copy made when the request is sent. On the reply, AddSlotEffGemUp compares it with
  // the piece's holes to find the one that was filled.
  api(this, "Gem.Mosaic", {{"equipid", Data()->id}, {"gid", gid}}, [this, before = Data()->GemData()] {
    AddSlotEffGemUp(before);
    playKeySound("GemInlay");
  });
}

void EquipStoneController::levelUp(int gid, int position) {
  api(this, "Gem.Lvup", {{"equipid", Data()->id}, {"gid", gid}, {"index", position}}, [] { playKeySound("GemUp"); });
}

void EquipStoneController::takeOff(int gid) {
  // Type 0 removes one gem, and OnClickOneUnEquipStone sends type 1 for all of them. The index is
  // looked up by the gem's id when the button is pressed, not taken from the tapped hole.
  api(this, "Gem.TakeOff", {{"type", 0}, {"id", Data()->id}, {"index", EquipPort::FindIndex(*Data(), gid)}},
      [] { weakNext("GetDownStone"); });
}

// For gem 101 in piece 7, the list is "e_7:101" and then "b:101"; from the bag it is "b:101"
// alone. The page opens with a single entry, of the composing type.
void EquipStoneController::compose(int gid, bool fromHole) {
  const auto start = make<EquipStoneComposeOpenVo>();
  if (fromHole) start->listID.push_back(format("e_{0}:{1}", Data()->id, gid));
  start->listID.push_back("b:" + text(gid));
  start->gid = gid;
  start->ue = Data();
  const auto pages = make<EquipStonesComposeListVo>();
  pages->AddData(COMPOSE, start);
  equipment::openOver("EquipStonesCompose", Any(pages));
}

void EquipStoneController::OnClickOneUnEquipStone() {
  api(this, "Gem.TakeOff", {{"id", Data()->id}, {"type", 1}}, [] {
    weakNext("GetDownStone");
    tip()->ViewSys(say("Gem/backInBag"));
  });
}

void EquipStoneController::OnClickOneKeyPut() {
  // Works as in inlay, but several holes may have changed, and each of them flashes.
  api(this, "Gem.onekeyMosaic", {{"equipid", Data()->id}}, [this, before = Data()->GemData()] {
    AddSlotEffGemUp(before);
    playKeySound("GemUp");
  });
}

void EquipStoneController::OnClickOneComposeEquipStone() {
  Port_gem::OneKeyComposeGemAPI({this, &EquipStoneController::UpdateUI}, false);
  weakNext("CompositeStone");
}

void EquipStoneController::OnClickGoToStoneUI() {
  for (const char* view : {"EquipsStone", "EquipsStrengthen", "HeroUpgradeMainRole"}) CloseUI(view);
}

void EquipStoneController::tipEnter() {
  api(this, "Equip.Punch", {{"id", Data()->id}}, [](const Json& reply) {
    // A reply without "success" shows nothing. Opening can fail by chance, so 0 is an ordinary
    // outcome with its own banner.
    if (!reply.has("success")) return;
    if (reply["success"] == 1) TipUpImg::ShowTip(container(Layer::Front), TipUpType::GemPunching_Success, true);
    if (reply["success"] == 0) TipUpImg::ShowTip(container(Layer::Front), TipUpType::GemPunching_Fall, false);
  });
}

void EquipStoneController::AddSlotEffGemUp(const std::array<int, 4>& before) {
  // The reply may arrive when the page no longer has a piece.
  if (!Data()) return;
  for (size_t i = 0; i < before.size(); ++i)
    if (before[i] != Data()->GemData()[i] && isInReach(int(i))) burst(equipStoneSlotCell[i]->imgStone);
}

}  // namespace gems
