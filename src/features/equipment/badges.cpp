/*
 * Decides when the dots of equipment are red and grows the tree that holds them. A dot stores just
 * an id or a hero's slot and looks up the piece at each check, so it follows changes of gear
 * without being rebuilt. The branches at the end build the tree and hook into its updates. Before
 * an update, the names of the line-up and its worn pieces are compared with those of the last
 * build, and the forge and armoury dots are regrown only if they differ. The strengthening checks
 * rely on a list of material ids that a branch fills first.
 */
#include "features/equipment/badges.h"

#include <algorithm>

#include "data/columns.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "data/search.h"
#include "features/equipment/wearing/slots.h"

namespace equipment {

Question<void(Node_Red&, HeroSlot)> addGemDotsOfSlot;
Question<void(Node_Red&, int)> addGemDotsOfPiece;

// Goes through what the hero wears, as there is no table by slot. Null means an empty slot or an
// unknown hero.
Ref<User_equip> HeroSlot::piece() const {
  const Ref<User_pet> wearer = hero();
  return wearer ? firstWhere(wearer->Equips(), [this](const User_equip& each) { return each.BaseEquip()->type == type; }) : nullptr;
}

// --- improvements

// Ids of all strengthening materials, found once. Otherwise each of a hundred dots would search the whole bag.
static std::vector<int> whetstoneIds;

// One non-empty stack that the player can pay for is enough. Each stack is priced by itself, so
// costs aren't added up. A missing piece, one at its highest level or a player who isn't loaded
// gives false.
static bool canPayToStrengthen(const Ref<User_equip>& piece) {
  if (!piece || piece->lv >= piece->BaseEquip()->maxlv || !loadedPlayer()) return false;
  return anyWhere(port<ItemPort>()->GetAllItemsInSet(whetstoneIds), [&](const User_item& stone) {
    return stone.num > 0 &&
           loadedPlayer()->gold >= EquipPort::GetInfoAddExp(*piece, EquipPort::GetStrengthenExpByUserEquip(*piece, stone)).gold;
  });
}

// The armoury's dot goes by the piece and needs any wearer; the hero's dot goes by the slot and
// needs a hero in the normal line-up. Both lookups may give null, which the shared test accepts.
bool Node_EquipStrengthen::GetSelfRed() { return canPayToStrengthen(worn()); }
bool Node_EquipUpgrade_Hero::GetSelfRed() { return canPayToStrengthen(slot.pieceInLineup()); }

bool Node_EquipEvo::GetSelfRed() { return canEvolveWorn(worn()); }
bool Node_EquipStar_Hero::GetSelfRed() { return canEvolveWorn(slot.pieceInLineup()); }

bool Node_EquipEnchant::GetSelfRed() {
  const Ref<User_equip> piece = slot.pieceInLineup();
  return piece && EquipPort::CheckIsEnchant(*piece);
}

// --- wearing

template <class Rule> static bool anySpareFor(const User_pet& hero, int type, Rule rule) {
  const int career = hero.base_Property()->career;
  return anyWhere(port<EquipPort>()->GetAllUserEquip(), [&](const User_equip& spare) {
    // Position 0 means that nobody wears the piece.
    if (spare.position != 0) return false;
    const Ref<Base_equip> row = spare.BaseEquip();
    // Career 0 suits every hero, and putLv is the level needed to wear the piece: a hero of level
    // 30 can't count a spare with putLv 35. The caller's rule is asked last, for pieces that fit.
    return row->type == type && (row->career == career || row->career == 0) && row->putLv <= hero.lv && rule(spare);
  });
}

bool Node_EquipCanChange::GetSelfRed() {
  const Ref<User_pet> hero = slot.hero();
  if (!PetPort::IsPetUserHave(hero) || !isInNormalLineup(slot.pid)) return false;
  const Ref<User_equip> piece = slot.piece();
  // With nothing worn there is nothing to compare, so the server's flag alone decides.
  if (!piece) return serverRed;
  // Compared from left to right: a spare with putLv 40 at level 1 beats a worn piece with putLv 30
  // at level 50. Level counts only if the first two are equal.
  const auto worth = [](const User_equip& each) { return std::tuple(each.BaseEquip()->putLv, each.BaseEquip()->quality_solve, each.lv); };
  // If the server's flag is set, any spare that the hero can wear is enough, even a lesser one.
  return anySpareFor(*hero, slot.type, [&](const User_equip& spare) { return serverRed || worth(spare) > worth(*piece); });
}

bool Node_EquipCanDress::GetSelfRed() {
  const Ref<User_pet> hero = slot.hero();
  if (!hero || !isInNormalLineup(slot.pid)) return false;
  // The server's flag turns the dot red even for a filled slot, but not for a hero outside the
  // line-up, who was ruled out above.
  return (!slot.piece() && anySpareFor(*hero, slot.type, [](const User_equip&) { return true; })) || serverRed;
}

bool Node_BookGetNew::GetSelfRed() {
  const auto entry = firstWhere(port<EquipPort>()->user_Equip_Books, [this](const User_equip_book& each) { return each.eid == eid; });
  return entry && entry->isOne;
}

// --- the tree of dots

namespace {

void SetEquipNode(Node_Red& nr, int eid) {
  const std::string name = "ue_" + text(eid);
  const Ref<Node_Red> piece = nr.add(name);
  piece->add<Node_EquipStrengthen>(name + "_strengthen", eid);
  piece->add<Node_EquipEvo>(name + "_evo", eid);
  // The gem dots come from whoever answers the question; this only gives them a parent.
  addGemDotsOfPiece(*piece->add(name + "_stone"), eid);
}

void AddEquipHeroNode(Node_Red& nequip, const User_pet& hero) {
  const Ref<Node_Red> his = nequip.add("p_" + text(hero.pid));
  for (const Ref<User_equip> piece : hero.Equips()) {
    // The slot's number is the type of the worn piece, so an empty slot gets no node in the forge.
    const HeroSlot slot{hero.pid, piece->BaseEquip()->type};
    const Ref<Node_Red> position = his->add("position_" + text(slot.type));
    position->add("upgrade")->add<Node_EquipUpgrade_Hero>("equipUpgrade", slot);
    position->add("upgrade")->add<Node_EquipStar_Hero>("equipStar", slot);
    position->add("enchant")->add<Node_EquipEnchant>("canEnchant", slot);
    addGemDotsOfSlot(*position->add("gem"), slot);
    addGemDotsOfPiece(*position->add("gem"), piece->id);
  }
}

// Red only if a spare piece would make the hero stronger. One of a higher kind can be weaker than the worn piece with its gems.
struct Node_EquipStronger : Node_EquipCanChange {
  using Node_EquipCanChange::Node_EquipCanChange;
  // The order matters: findsBetter is asked only after the cheaper check has passed.
  bool GetSelfRed() override { return Node_EquipCanChange::GetSelfRed() && findsBetter(*slot.hero(), slot.type); }
};

// Adds the red dots of a hero's slots. They are never removed: each checks whether its hero is still in the line-up.
void addOutfitDots(Node_Red& heroes, int pid) {
  const Ref<Node_Red> outfit = heroes.add("p_" + text(pid))->add("normal")->add("equip");
  for (int type = 1; type <= 6; ++type) {
    const Ref<Node_Red> position = outfit->add("pos_" + text(type));
    position->add<Node_EquipCanDress>("canDressUp", HeroSlot{pid, type});
    position->add<Node_EquipStronger>("mostStrengthen", HeroSlot{pid, type});
  }
}

// Keeps "root/equip" in step with the line-up and the pieces that its heroes wear.
class WornDots : public Object {
 public:
  explicit WornDots(Node_Red& root) : equip(root.add("equip")), heroes(root.add("hero")) {}

  // Brings the dots in line with the current heroes and pieces. It runs before each update of the
  // dots, so it must stay cheap when nothing has changed.
  void follow() {
    List<User_pet> lineup = port<PetPort>()->GetUserPetsInPosition(FormationType::NORMAL);
    for (const Ref<User_pet> aid : port<PetPort>()->GetPetInfFormation_AID(FormationType::NORMAL)) lineup.add(aid);
    std::vector<std::string> names;
    for (const Ref<User_pet> hero : lineup) {
      names.push_back("p_" + text(hero->pid));
      for (const Ref<User_equip> piece : hero->Equips()) names.push_back("ue_" + text(piece->id));
    }
    // Order counts too: the same heroes in another order are regrown.
    if (names == grown) return;
    // The exchange stores the new names and hands back the old ones, so what is removed is what
    // the last build added. If hero 1003 takes off piece 17, "ue_17" is among the old names and
    // goes, and the loop below doesn't add it again.
    for (const std::string& name : std::exchange(grown, names)) equip->RemoveNode("root/equip/" + name);
    for (const Ref<User_pet> hero : lineup) {
      AddEquipHeroNode(*equip, *hero);
      for (const Ref<User_equip> piece : hero->Equips()) SetEquipNode(*equip, piece->id);
      addOutfitDots(*heroes, hero->pid);
    }
  }
  // The names must be forgotten along with the nodes. Otherwise an unchanged line-up would match
  // them in the next follow, which would return early and leave the tree empty.
  void clear() {
    equip->Clear();
    grown.clear();
  }

 private:
  const Ref<Node_Red> equip, heroes;
  std::vector<std::string> grown;
};

const RedBranch wornDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  // Starts afresh, so that building the tree again doesn't list the ids twice.
  whetstoneIds.clear();
  ItemPort::ListBaseItem.each([](const Base_item& row) {
    if (row.type == Base_item::Type_EquipBall) whetstoneIds.push_back(row.id);
  });
  // The handlers below hold the reference that keeps this object alive.
  const Ref<WornDots> dots = make<WornDots>(root);
  dots->follow();
  // Wearing or removing a piece needs no handler of its own: the next update notices the changed
  // names.
  reds.BeforeUpdateNode.add(&reds, [dots] { dots->follow(); });
  port<EquipPort>()->OnClearAllEquip.add(&reds, [dots] { dots->clear(); });
  // Takes away the armoury's dot at once, without waiting for the next update.
  port<EquipPort>()->onEquipRemoved.add(&reds, [](int id) { redV2()->RemoveRedNode("root/equip/ue_" + text(id)); });
}};

const RedBranch chipDots{[](Port_RedMessageV2&, Node_Red& root) {
  const Ref<Node_Red> tab = root.add("bag")->add("bagIn")->add("bagTab3");
  // Every piece that can be composed gets a dot, owned or not, as its shards may come later.
  for (const Ref<Base_equip> row : EquipPort::ListBaseEquip.all())
    if (row->need > 0) tab->add<Node_EquipChipCompose>("uchip_" + text(row->id), row);
}};

// Only weapons have a book, and only the server can create its node.
const RedBranch weaponBookDots{[](Port_RedMessageV2& reds, Node_Red&) {
  port<EquipPort>()->OnEquipBookNewGet.add(&reds, [](Ref<User_equip_book> entry) {
    const Ref<Node_Red> book = redV2()->GetNodeRedFromRoot("root/book/bookEquip");
    const Ref<Base_equip> row = EquipPort::ListBaseEquip.find(entry->eid);
    if (book && row && row->type == 1) book->add<Node_BookGetNew>("bookNew_eid_" + text(row->same_eid), row->same_eid);
  });
  port<EquipPort>()->OnClearBooksAll.add(&reds, [] { redV2()->ClearRedNode("root/book/bookEquip"); });
}};

}  // namespace
}  // namespace equipment
