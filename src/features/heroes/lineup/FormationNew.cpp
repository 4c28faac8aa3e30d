// The wagon's line-up. Cards are tapped or dragged into its slots. Every change goes to the server, and the page shows the reply.
#include "data/OpenFunc.h"
#include "data/mounts/User_ride.h"
#include "data/towers/Port_TowerBuild.h"
#include "engine/core/sorting.h"
#include "features/heroes/badges.h"
#include "features/heroes/lineup/CarWithCrew.h"
#include "features/heroes/lineup/slots.h"
#include "features/heroes/openings.h"
#include "features/heroes/requests.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/blocks/needs.h"
#include "ui/func/GameConstData.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/openings.h"
#include "ui/views/templates.h"

namespace heroes {
namespace {

// The values double as tab numbers counted from 1, so tabCtrlTop takes cardType - 1, and as the
// VoType of the slots.
enum CardType { heroCard = 1, partCard, turretCard };

// Cards can only be dropped on slots of their own group.
std::string groupOf(int cardType, int partType) { return format("{0}/{1}", cardType, cardType == partCard ? partType : 0); }

// Replaces the drag-start listener instead of adding one. showSlot and showCard call this at every
// refresh, so without the clear one drag would run every callback bound so far, including those
// for cards shown earlier.
void onLift(const Ref<Component>& carried, Callback<> lifted) {
  const Ref<TouchEvents> touches = carried->object().child("handle")->getOrAdd<TouchEvents>();
  touches->onDragStart.clear();
  touches->onDragStart.add(carried.get(), [lifted] { lifted(); });
}

class FormationHeroCell : public UIDataController<HeroPetCardSort> {
 public:
  Ref<Cell> card;
  Ref<Image> img_career;  // a wagon part shows its kind here
  Ref<Text> txt_name, txt_level;
  Ref<SceneObject> objOut;
  Callback<> OnClickCB;

  void UpdateUI() override {
    const CommonCellData shown{Any(Data().userPet)};
    card->picture = shown.picture();
    card->level = text(Data().userPet->lv);
    card->stars = shown.star;
    // The clamp keeps the cast inside the theme's range of 0 to 5, whatever quality the data
    // holds.
    card->quality = theme::Quality(std::clamp(shown.quality, 0, 5));
    card->corner = risesNow(*Data().userPet) ? "upgrade" : "";
    const Base_pet& kind = *Data().basePet;
    // Careers count from 1 and their pictures from 0, so career 3 takes picture 2. The max lets a
    // career of 0 fall back to picture 0 instead of -1.
    setPicture(img_career, kind.card_type == partCard ? GameConstData::picture("cardPart_type", kind.part_type)
                                                      : GameConstData::picture("cardCareer", std::max(kind.career, 1) - 1));
    setText(txt_level, Data().userPet->pet_upgrade > 0 ? say("Heroes/grade", Data().userPet->pet_upgrade) : "");
    setText(txt_name, shown.name);
    show(objOut, Data().sortFormation);
  }
  void OnClickThisCard() { OnClickCB(); }
};
DESCRIBE("zelq.ui.formation.FormationHeroCell", FormationHeroCell, void, card, img_career, txt_name, txt_level, objOut, OnClickThisCard);

class FormationNew : public ViewController {
 public:
  Ref<TabController> tabCtrl, tabsSuper, tabCtrlTop;  // line-up; line-up for the super ladder; kind of card
  Ref<Dropdown> tb1, tb2;                             // filters: career; kind of part
  Ref<TableView> cards;
  Ref<FigurePlace> heromodelPos;
  Ref<SceneObject> turretPos, retreatcont;
  Ref<Text> txtPower, txtHint;
  Ref<Button> btn2Tower, btnTactic, btnInfo, btnOn, btnOff;
  Ref<Image> statueBtnIcon;  // a mount of the line-up
  Ref<Cell> tactic;          // the leader's tactic, if one is in use

  // The order matters. CreateObj reads the line-up through type, so type is settled first, and
  // OnClickTopBtns draws into the wagon and slots that CreateObj has made. Each group of tabs
  // finds its tab with (type - 1) % 10, so type 2 and type 12 both mean tab 1 of their group.
  void OnBeforeShow() override {
    needs(btnOn, this, &FormationNew::hasRoom);
    btnTactic->onLocked.addOnce(this, &FormationNew::tellTactic);
    openVo = GetPinelineData().as<FormationNewOpenVO>() ? GetPinelineData().as<FormationNewOpenVO>() : make<FormationNewOpenVO>();
    // A team of -1 means the caller has no wish, and the current line-up is shown.
    type = openVo->team == -1 ? port<Port_Formation>()->CurFormation_type : openVo->team;
    show(tabCtrl, !isSuper());
    show(tabsSuper, isSuper());
    show(btn2Tower, openVo->isShowBtn2Tower);
    (isSuper() ? tabsSuper : tabCtrl)->OnSwitchTab((type - 1) % 10);
    CreateObj();
    // -1 starts with the heroes. Other values are forced into 1 to 3, so 0 gives heroes and 7
    // gives turrets.
    const int first = openVo->type == -1 ? heroCard : std::clamp(openVo->type, 1, 3);
    tabCtrlTop->OnSwitchTab(first - 1);
    OnClickTopBtns(first);
    port<Port_Formation>()->onValueChangedAll.addOnce(this, &FormationNew::UpdateUI);
    port<PetPort>()->onUpdateUserFightPower.addOnce(this, &FormationNew::showPower);
    teachNext("OpenFormation");
  }
  // Undoes what opening and UpdateUI set up: both listeners go, and -1 replaces the line-up type
  // that UpdateUI gave to editsLineup.
  void OnBeforeHide() override {
    port<Port_Formation>()->onValueChangedAll.removeAll(this);
    port<PetPort>()->onUpdateUserFightPower.removeAll(this);
    editsLineup(-1);
  }
  void onLate() override;

  // The kind is also kept in openVo, the object handed to the back view, so that coming back can
  // open the same kind of card again.
  void OnClickTopBtns(int cardType) {
    PanelIndex = openVo->type = cardType;
    MainTopBtn::AddVoToBackView("FormationNew", Any(openVo));
    show(tb1, cardType == heroCard);
    show(tb2, cardType == partCard);
    UpdateUI();
    if (cardType == partCard) teachNext("");
  }
  // Also saves the chosen line-up, which makes it the one that fights. In the super ladder, both fight.
  void OnClickLeftBtns(int formationType) {
    // The exchange stores the new type and compares the old one. Going from 1 to 2 continues with
    // type already 2, while pressing 2 again stops here and sends nothing to the server.
    if (std::exchange(type, formationType) == formationType) return;
    openVo->team = type;
    UpdateUI();
    // The line goes out unchanged. As type has been switched already, line() reads the newly
    // chosen line-up, and the request matters only for its type.
    SaveToApi(line(PanelIndex));
  }
  void OnClickFilter() {
    if (PanelIndex == partCard && tb2->value == 1) teachNext("FormationMiddleType_0");
    UpdateUI();
  }

  void OnClickON();
  // Pid 0 empties the slot. curVo is set here because choose shows btnOff only for a card that
  // stands in the line-up on view.
  void OnClickOFF() { PutOnFormation(port<Port_Formation>()->GetIndexByPid(curVo->id, PanelIndex, type), 0); }
  void OnClickInfo() { OpenUI("HeroPanel", {.data = Any(make<HeroAmongOthers>(listed, ownOrEmpty(curVo->id)))}); }
  void OnClickToTower() { OpenUI("TowerPanel"); }
  void OnClickOpenStatueFormation() {
    constexpr int statues = 1003;
    // IsOpen fills needs, and its level goes into the message for a player who can't open the
    // mounts yet.
    if (OpenFunc::Needs needs; !OpenFunc::IsOpen(statues, &needs)) return tip()->ViewSys(say("Open/atLevelTold", needs.lv));
    OpenUI("TipRideFormation", {.parent = container(Layer::FrontTop)});
  }
  void OnClickTactic() { OpenUI("HeroUpgradeMainRole", {.data = MainRoleOpenVo::GetOpenList({MainRoleOpenType::PROPERTY})}); }

 private:
  bool hasRoom(bool tell) const;  // whether there is room for the chosen card
  bool isSuper() const { return type >= Port_Formation::fTypeLS1; }
  // Never returns null. A line-up that isn't kept yet is replaced by one filled from empty JSON,
  // so callers can use the result without a check.
  Ref<User_formation> row(int formationType) const {
    if (const Ref<User_formation> kept = port<Port_Formation>()->GetFormationByType(formationType)) return kept;
    const Ref<User_formation> empty = make<User_formation>();
    empty->setData(Json::members({}));
    return empty;
  }
  std::string line(int cardType) const { return row(type)->line(cardType); }
  // Both line-ups of the super ladder fight, so a card in either of them counts as placed and
  // can't be added to the other one. Elsewhere only the line-up on view counts.
  bool isPlaced(int pid) const {
    return isSuper() ? row(Port_Formation::fTypeLS1)->IsInFormation(pid) || row(Port_Formation::fTypeLS2)->IsInFormation(pid)
                     : row(type)->IsInFormation(pid);
  }

  void CreateObj();
  void LoadStatueBtn();
  void showTactic();
  void tellTactic();
  void UpdateUI();
  void showPower();
  void showSlot(const Ref<PrefTowerCell>& slot);
  void GetHeroPetCardSort();
  void showCard(FormationHeroCell& cell, const HeroPetCardSort& card);
  void choose(const Ref<Base_pet>& card);
  void markSlots(const Ref<Base_pet>& card);
  void markWhere(int pid);
  void pressSlot(PrefTowerCell& slot);
  void dropSlot(const Ref<PrefTowerCell>& from, const Ref<SceneObject>& target);
  void dropCard(int pid, const Ref<SceneObject>& target);
  void PutOnFormation(int index, int pid);
  void SaveToApi(const std::string& edited);

  Ref<FormationNewOpenVO> openVo = make<FormationNewOpenVO>();
  Ref<CarWithCrew> car;
  Ref<SceneObject> stations;  // the slots' parent: in the wagon's own place the wagon would cover them
  std::vector<Ref<PrefTowerCell>> slots;
  std::vector<HeroPetCardSort> listed;
  Ref<Base_pet> curVo;  // the card that is chosen
  int type = 1, PanelIndex = heroCard;
};
DESCRIBE("zelq.ui.formation.FormationNew", FormationNew, ViewController, tabCtrl, tabsSuper, tabCtrlTop, tb1, tb2, cards, heromodelPos,
         turretPos, retreatcont, txtPower, txtHint, btn2Tower, btnTactic, tactic, statueBtnIcon, btnInfo, btnOn, btnOff, OnClickTopBtns,
         OnClickLeftBtns, OnClickFilter, OnClickTactic, OnClickON, OnClickOFF, OnClickInfo, OnClickToTower, OnClickOpenStatueFormation);

// --- the wagon

void FormationNew::CreateObj() {
  // The exchange empties the member before the old slots are destroyed, so opening the page again
  // starts with no slots from the last time.
  for (const Ref<PrefTowerCell>& slot : std::exchange(slots, {})) destroy(Ref<SceneObject>(&slot->object()));
  car = CarWithCrew::in(&heromodelPos->object());
  // Made once and kept for later openings, unlike the slots.
  if (!stations) stations = &hang(put<Box>(*heromodelPos->parentBox(), "stations"), hangFull())->object();
  const Ref<User_tower_building> own = port<Port_TowerBuild>()->user_Tower_Building;
  // Without a building there is no number of places, so the page stays without slots, and the
  // loops over slots do nothing.
  if (!own || !own->BaseData()) return;
  for (const int cardType : {heroCard, partCard, turretCard}) {
    // A slot needs both a place in the building and an entry in the line. With 5 places and a line
    // of 4 entries there are 4 slots, so slot->index always points at an entry that existed here.
    const int count = std::min(own->BaseData()->places(cardType), int(split(line(cardType)).size()));
    for (int index = 0; index < count; ++index) {
      const Ref<PrefTowerCell> slot = putPart<PrefTowerCell>(cardType == turretCard ? turretPos : stations);
      slot->object().name = format("slot{0}_{1}", cardType, index);
      slot->VoType = cardType;
      slot->index = index;
      slot->pressed = {this, &FormationNew::pressSlot};
      slots.push_back(slot);
    }
  }
}

// Moves the slots to their stations, because the wagon is scaled to fit its place.
void FormationNew::onLate() {
  LoadStatueBtn();
  for (const Ref<PrefTowerCell>& slot : slots) {
    // Turret slots have no station. They stay where turretPos puts them, and UpdateUI shows or
    // hides them together.
    if (slot->VoType == turretCard) continue;
    const Ref<SceneObject> station = car->station(slot->VoType, slot->index);
    // Only slots of the kind on view are shown. One whose station is still null, as while the
    // wagon loads, stays hidden and keeps its old place until a later call finds the station.
    show(slot, station && slot->VoType == PanelIndex);
    if (!station) continue;
    const Pose& stand = car->object().parent()->local;
    const Vec3 at = station->local.position;
    // The height beyond that of a man, in the units of the box. A figure of height 1.5 at scale
    // 100 gives 50, and one of height 1 or less gives 0.
    const float taller =
        std::max(0.f, car->height(slot->VoType, slot->index) - 1) * stand.scale.y;  // puts the level above the head of taller figures, too
    slot->figure->parentBox()->wish.before = taller;
    Wish& wish = slot->object().box->wish;
    wish.hung = true;
    // The box counts y downwards and the scene upwards, hence the minus signs. With the stand at
    // (0, -200), scale 100, a station at (1, 0.5) and taller 50, x is 100 and y is 200 - 110 - 25
    // = 65.
    wish.hang = hangAt(.5f, .5f, stand.position.x + at.x * stand.scale.x, -stand.position.y - (at.y + .6f) * stand.scale.y - taller / 2);
  }
}

void FormationNew::LoadStatueBtn() {
  const Ref<User_ride> mount = equipedRide();
  const Ref<Base_ride> row = mount ? mount->BaseRide() : nullptr;
  show(statueBtnIcon, bool(row));
  // The mount's skill background is preferred, and its plain picture stands in when there is none.
  // Here row is the mount's data and hides the method of that name.
  if (row) setPicture(statueBtnIcon, "icon/ride/" + (row->skillBgUrl.empty() ? row->urlPic : row->skillBgUrl));
}

void FormationNew::showTactic() {
  const Ref<User_pet> leader = port<PetPort>()->GetRoleMain();
  if (!leader) return show(btnTactic, false);
  const Ref<User_skill_tactics> followed = leader->SkillTactics();
  // tooYoungFor returns a message when the leader's level is too low and an empty string
  // otherwise. tellTactic shows that same message when the locked button is pressed.
  btnTactic->locked = !leader->tooYoungFor(tacticOpensAt(*leader, 0)).empty();
  show(btnTactic, !leader->BasePet()->TSkills().empty());
  show(tactic, bool(followed));
  if (followed) tactic->picture = "icon/tacticsskill/" + followed->BaseTactics()->urlPic;
}
void FormationNew::tellTactic() {
  const Ref<User_pet> leader = port<PetPort>()->GetRoleMain();
  tip()->ViewSys(leader->tooYoungFor(tacticOpensAt(*leader, 0)));
}

// Redraws everything from the ports and drops the choice. Slots are filled before choose, because
// its marks read slot->up, and the cards are listed before it, because it draws them. The check
// lets a call that comes before CreateObj pass without effect.
void FormationNew::UpdateUI() {
  if (!car) return;
  showTactic();
  car->CreateTowerHaveHero(type);
  for (const Ref<PrefTowerCell>& slot : slots) showSlot(slot);
  showPower();
  show(retreatcont, false);
  show(turretPos, PanelIndex == turretCard);
  GetHeroPetCardSort();
  choose(nullptr);
  editsLineup(type);
}

void FormationNew::showPower() {
  int power = 0;  // parts and turrets don't count
  for (const Ref<User_pet> hero : port<PetPort>()->GetListUserPetByString(line(heroCard))) power += hero->FightPower();
  setText(txtPower, shortNumber(power));
}

void FormationNew::showSlot(const Ref<PrefTowerCell>& slot) {
  const Ref<User_pet> card = port<PetPort>()->GetUserPetPID(numberOf(line(slot->VoType), slot->index));
  // Must come before SetData, which overwrites slot->up. Only a card that is new to a visible slot
  // bursts, so a refresh that brings the same card stays quiet.
  if (card && slot->up != card && slot->object().active()) burst(slot);
  slot->SetData(card);
  // A hero's slot gets "1/0", and a slot for parts of kind 3 gets "2/3". showCard builds the same
  // text for its cards, which is what lets them match.
  const std::string group = groupOf(slot->VoType, slot->VoType == partCard ? Port_Formation::partTypeOfSlot[slot->index] : 0);
  // Groups from groupOf contain a slash, so no card belongs to "closed", and a locked slot accepts
  // nothing.
  dropTarget(slot, slot->isOpen() ? group : "closed");
  const Dropped dropped{this, [this, slot](Ref<SceneObject>, Ref<SceneObject> target) { dropSlot(slot, target); }};
  draggable(slot, card ? dropped : Dropped(), group);
  // The card is read from slot->up at the moment of lifting, not when the callback is bound, so
  // the marks fit whatever is in the slot then.
  onLift(slot, {this, [this, slot, group] {
                  if (!slot->up) return;
                  slot->setCarried(true);
                  markSlots(slot->up->BasePet());
                  show(retreatcont, true);
                  // The area for taking cards off accepts the group of the card in hand. It has no
                  // PrefTowerCell, and by that dropSlot knows that the card is to leave.
                  dropTarget(retreatcont->box, group);
                }});
}

// --- the cards

void FormationNew::GetHeroPetCardSort() {
  listed = port<PetPort>()->GetPetSort(0, 0, false, false, FormationType::Null);
  // The leader is put in by hand and then goes through the same filter and sorting as the others.
  if (const Ref<User_pet> leader = port<PetPort>()->GetRoleMain())
    listed.insert(listed.begin(), {.userPet = leader, .basePet = leader->BasePet()});
  // 0 means no filter, and turrets always get it because they have no dropdown.
  const int only = PanelIndex == heroCard ? tb1->value : PanelIndex == partCard ? tb2->value : 0;
  std::erase_if(listed, [&](const HeroPetCardSort& card) {
    const Base_pet& kind = *card.basePet;
    return !card.owned() || kind.card_type != PanelIndex || (only != 0 && only != (PanelIndex == heroCard ? kind.career : kind.part_type));
  });
  // This must be done before the sorting, which compares the flag first. A placed card of quality
  // 2 comes before a free one of quality 5.
  for (HeroPetCardSort& card : listed) card.sortFormation = isPlaced(card.basePet->id);
  sortBy(listed, [](const HeroPetCardSort& a, const HeroPetCardSort& b) {
    return std::pair(a.sortFormation, a.basePet->quality) > std::pair(b.sortFormation, b.basePet->quality);
  });
}

// The callbacks capture kind and not card, because card refers into listed, which is rebuilt at
// every UpdateUI.
void FormationNew::showCard(FormationHeroCell& cell, const HeroPetCardSort& card) {
  const Ref<Base_pet> kind = card.basePet;
  cell.Data(card);
  cell.card->state = kind == curVo ? Cell::chosen : Cell::normal;
  cell.OnClickCB = {this, [this, kind] {
                      if (!isTeach()) choose(kind);
                    }};
  const Dropped dropped{this, [this, kind](Ref<SceneObject>, Ref<SceneObject> target) { dropCard(kind->id, target); }};
  // A card that is already placed gets no drop handler here. It is moved from its slot instead.
  draggable(&cell, card.sortFormation ? Dropped() : dropped, groupOf(kind->card_type, kind->part_type));
  onLift(&cell, {this, [this, kind] { playKeySound("ClickItem"), markSlots(kind); }});
}

// Null clears the choice and brings back the hint. A placed card marks the slot it is in, any
// other card the slots that take it. In the super ladder, a card in the other line-up gets neither
// btnOn nor btnOff, as it is placed but not in this row.
void FormationNew::choose(const Ref<Base_pet>& card) {
  curVo = card;
  const bool placed = card && isPlaced(card->id);
  if (placed) markWhere(card->id);
  else markSlots(card);
  show(btnInfo, bool(card));
  show(btnOn, card && !placed);
  show(btnOff, card && row(type)->IsInFormation(card->id));
  show(txtHint, !card);
  // The whole list is drawn again so that the old choice loses its mark and the new one gets it.
  showList<FormationHeroCell>(cards, listed, [this](FormationHeroCell& cell, const HeroPetCardSort& each, int) { showCard(cell, each); });
}

// Occupied slots are marked too, because a card dropped there replaces the one in it. Only the
// slot that holds this very card is left out. Null removes all marks.
void FormationNew::markSlots(const Ref<Base_pet>& card) {
  for (const Ref<PrefTowerCell>& slot : slots) slot->PutOnOff(card && slot->takes(*card) && !(slot->up && slot->up->pid == card->id));
}

void FormationNew::markWhere(int pid) {
  for (const Ref<PrefTowerCell>& slot : slots) slot->PutOnOff(slot->up && slot->up->pid == pid);
}

// --- placing

bool FormationNew::hasRoom(bool tell) const {
  if (!curVo) return true;
  const auto takes = [this](const Ref<PrefTowerCell>& slot) { return slot->takes(*curVo); };
  if (std::ranges::any_of(slots, [&](const Ref<PrefTowerCell>& slot) { return !slot->up && takes(slot); })) return true;
  // Tells two refusals apart: no open slot takes this card at all, or there are such slots but
  // each of them is occupied.
  if (std::ranges::none_of(slots, takes)) return unmet(tell, "Skills/notUnlocked");
  if (tell) playKeySound("NoSlot");
  return unmet(tell, "Heroes/noSlotFree");
}

void FormationNew::OnClickON() {
  // Slots of one kind are stored by rising index, so the card goes to the first free one. When
  // none is free nothing happens, and hasRoom has the words for that.
  for (const Ref<PrefTowerCell>& slot : slots)
    if (!slot->up && slot->takes(*curVo)) return PutOnFormation(slot->index, curVo->id);
}

void FormationNew::pressSlot(PrefTowerCell& slot) {
  // A chosen card that isn't placed yet goes into the slot, even an occupied one. In all other
  // cases a tap takes the slot's own card off.
  if (curVo && !isPlaced(curVo->id) && slot.takes(*curVo)) return PutOnFormation(slot.index, curVo->id);
  if (slot.up) PutOnFormation(slot.index, 0);
}

void FormationNew::dropCard(int pid, const Ref<SceneObject>& target) {
  // The marks go even when the card was dropped nowhere, which changes nothing else.
  markSlots(nullptr);
  if (const Ref<PrefTowerCell> slot = target ? target->get<PrefTowerCell>() : nullptr) PutOnFormation(slot->index, pid);
}

void FormationNew::dropSlot(const Ref<PrefTowerCell>& from, const Ref<SceneObject>& target) {
  // These three steps undo the lifting and come before the first return, so a card released
  // outside any target goes back to its usual look.
  from->setCarried(false);
  markSlots(nullptr);
  show(retreatcont, false);
  if (!target) return;
  const Ref<PrefTowerCell> to = target->get<PrefTowerCell>();
  if (!to) return PutOnFormation(from->index, 0);
  // Swaps two slots in two steps. Dragging card 7 from slot 0 onto card 9 in slot 2 writes 7 at 2,
  // then 9 at 0. An empty target writes 0 at the old slot, so the card simply moves.
  const std::string moved = Port_Formation::GetStrByOnFight(line(PanelIndex), from->up->pid, to->index);
  SaveToApi(Port_Formation::GetStrByOnFight(moved, to->up ? to->up->pid : 0, from->index));
}

void FormationNew::PutOnFormation(int index, int pid) {
  // A negative index stands for no slot and is ignored.
  if (index >= 0) SaveToApi(Port_Formation::GetStrByOnFight(line(PanelIndex), pid, index));
}

// edited: the new line for the kind of card that is shown
void FormationNew::SaveToApi(const std::string& edited) {
  // The request carries all three lines, so the two kinds that aren't on view are sent as they are
  // kept. Nothing is changed on the page here: the slots are redrawn when the port reports new
  // values.
  const auto sent = [&](int cardType) { return cardType == PanelIndex ? edited : line(cardType); };
  const Json lineup = {{"pidpos", sent(heroCard)}, {"partpos", sent(partCard)}, {"turretpos", sent(turretCard)}, {"type", type}};
  api(this, "Formation.towerFormation", lineup, [] { playKeySound("AwardCell"), teachNext("FormationSave"); });
}

}  // namespace
}  // namespace heroes
