/*
 * Builds the red-dot branches for heroes, training and the line-up, and decides when their nodes
 * are lit. heroDots walks the table of heroes to create the nodes, hands heroLook the owned
 * heroes, and hooks into the update so that later gains are noticed. The hero nodes keep a pid and
 * ask the ports again at every check, so they hold no state of a hero that could go stale. The
 * line-up nodes share editedLineup, which editsLineup changes before it asks for an update.
 */
#include "features/heroes/badges.h"

#include "data/heroes/PetPort.h"
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "features/heroes/growth/experience.h"
#include "features/heroes/openings.h"
#include "features/heroes/ports/HeroBookPort.h"
#include "features/heroes/requests.h"
#include "ui/badges/looks.h"

namespace heroes {
namespace {

SeenMap heroLook{"heroLook", "pet_"};
int editedLineup = -1;

// Turns a hero that fails IsPetUserHave into null, so callers test just the pointer before they
// use it.
Ref<User_pet> ownedHero(int pid) {
  const Ref<User_pet> hero = port<PetPort>()->GetUserPetPID(pid);
  return PetPort::IsPetUserHave(hero) ? hero : nullptr;
}

// --- a hero's card

// Only heroes on the wagon have dots for levels on their cards.
Ref<User_pet> ownedInCrew(int pid) {
  const Ref<User_formation> car = port<Port_Formation>()->GetFormationByType(-1);
  // This reads as (!car || in formation) ? hero : null, so without a formation to ask, owned
  // heroes count as crew.
  return !car || car->IsInFormation(pid) ? ownedHero(pid) : nullptr;
}

struct Node_HeroSummon : Node_OfHero {
  using Node_OfHero::Node_OfHero;
  bool GetSelfRed() override {
    const Ref<User_pet> hero = ownedInCrew(_pid);
    return hero && risesNow(*hero);
  }
};
struct Node_HeroBooks : Node_OfHero {
  using Node_OfHero::Node_OfHero;
  bool GetSelfRed() override {
    const Ref<User_pet> hero = ownedInCrew(_pid);
    return hero && booksRaise(*hero);
  }
};
// Asks ownedHero instead of ownedInCrew, so the training page also marks heroes who are off the
// wagon.
struct Node_Training : Node_OfHero {
  using Node_OfHero::Node_OfHero;
  bool GetSelfRed() override {
    const Ref<User_pet> hero = ownedHero(_pid);
    return hero && booksRaise(*hero);
  }
};
struct Node_HeroNewGet : Node_OfHero {
  using Node_OfHero::Node_OfHero;
  bool GetSelfRed() override { return ownedHero(_pid) && heroLook.isNew(_pid); }
};
struct Node_HeroBookAward : Node_OfHero {
  using Node_OfHero::Node_OfHero;
  bool SetOpenSelf() override { return redV2()->IsOpen(BtnFuncCellType::t图鉴); }
  bool GetSelfRed() override { return port<HeroBookPort>()->firstAwardWaits(_pid); }
};

// Repeats the dot of "root/hero/p_1003" on the hero's card. Children are checked in the order of their names, so that dot is up to date.
struct Node_HeroPage : Node_Red {
  Node_HeroPage(std::string name, Node_Red* all, int pid) : Node_Red(std::move(name)), all(all), page("p_" + text(pid)) {}
  const Node_Red* all;  // an ancestor, so it outlives this node
  const std::string page;
  bool GetSelfRed() override {
    // Uses find so that the lookup doesn't create the page's node. Until that node exists,
    // serverRed alone decides.
    const auto found = all->DicNodes.find(page);
    return serverRed || (found != all->DicNodes.end() && found->second->isRed);
  }
};

// The lead flag wins over the card type. cardDot and AddHeroNode both build their paths with this,
// so they stay in step.
std::string kindOf(const Base_pet& row) { return row.lead ? "leader" : "type_" + text(row.card_type); }

// Expects the "hero" node itself as all, because Node_HeroPage keeps its address and searches its
// children.
void AddHeroNode(Node_Red& all, const Base_pet& row) {
  const Ref<Node_Red> card = all.add(kindOf(row))->add("p_" + text(row.id));
  card->add<Node_HeroSummon>("summon", row.id);
  card->add<Node_HeroBooks>("books", row.id);
  if (row.lead) return;
  card->add<Node_HeroNewGet>("oneclick", row.id);
  card->add<Node_HeroBookAward>("bookaward", row.id);
  card->add<Node_HeroPage>("normal", &all, row.id);
}

std::vector<int> ownedHeroes() {
  std::vector<int> owned;
  for (const Ref<User_pet> hero : port<PetPort>()->GetAllHeroPet()) owned.push_back(hero->pid);
  return owned;
}

const RedBranch heroDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  const Ref<Node_Red> all = root.add("hero");
  for (const char* type : {"type_1", "type_2", "type_3"}) all->add(type);
  const Ref<Node_Red> training = root.add("training");
  std::map<int, int> ids;
  for (const Ref<Base_pet> row : PetPort::ListBase()) {
    training->add<Node_Training>("p_" + text(row->id), row->id);
    // Rows with another card type get no card, but they still have a training node and an entry in
    // ids.
    if (row->lead || (row->card_type >= 1 && row->card_type <= 3)) AddHeroNode(*all, *row);
    if (!row->lead) ids[row->id] = row->id;
  }
  heroLook.begin(ids, ownedHeroes());
  reds.BeforeUpdateNode.add(&reds, [] {
    if (redV2()->IsQueued("hero")) heroLook.gain(ownedHeroes());
    if (redV2()->IsQueued("illustration")) redV2()->AddCacheUpdate("hero");  // the hero dots include the book's awards
  });
}};
// click() only works on heroes that gain() has marked as new. After a login, that may not have happened yet.
static const Answer forgetsNews{heroSeen, [](int pid) {
                                  // The ownership test keeps a hero who is merely looked at from
                                  // being marked as gained.
                                  if (ownedHero(pid)) heroLook.gain({pid});
                                  heroLook.click(pid);
                                }};

// --- the line-up

struct Node_Formation : Node_Red {
  Node_Formation(std::string name, int index, int parttype) : Node_Red(std::move(name)), index(index), parttype(parttype) {}
  const int index, parttype;
  bool GetSelfRed() override {
    if (index == 1 && parttype == 1 && !Port_Formation::CheckTopOpen()) return false;
    // FormationHavePos gets the index plus one: btn_0 asks for 1 and btn_2 for 3.
    return port<Port_Formation>()->FormationHavePos(index + 1, parttype, editedLineup);
  }
};

const RedBranch lineupDots{[](Port_RedMessageV2&, Node_Red& root) {
  editedLineup = -1;
  const Ref<Node_Red> formation = root.add("formation");
  // Buttons 0 and 2 aren't split into parts, hence -1. btn_1 is a plain parent whose three
  // children ask for one part type apiece.
  for (const int index : {0, 2}) formation->add<Node_Formation>("btn_" + text(index), index, -1);
  for (const int part : {1, 2, 3}) formation->add("btn_1")->add<Node_Formation>("parttype_" + text(part), 1, part);
}};

}  // namespace

std::string cardDot(const Base_pet& row) { return format("root/hero/{0}/p_{1}", kindOf(row), row.id); }

// The type is stored first, because the nodes read editedLineup when they are checked.
void editsLineup(int type) {
  editedLineup = type;
  updateRed("root/formation");
}

}  // namespace heroes
