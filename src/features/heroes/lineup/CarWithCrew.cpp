/*
 * Puts a wagon with its crew and the statue of a mount into a scene, for the player or an
 * opponent. Both ways lead to build(), which picks a card for each seat, loads the wagon if its
 * model has changed, and then fills the stations, which belong to that model. The last model and
 * the look of each station are remembered, so a repeated call reloads just what differs. Models
 * arrive through callbacks, and those for wagon and crew check this memory before they keep what
 * has arrived.
 */
#include "features/heroes/lineup/CarWithCrew.h"

#include "battle/session/neighbours.h"
#include "data/heroes/PetPort.h"
#include "data/mounts/User_ride.h"
#include "data/towers/Port_TowerBuild.h"
#include "engine/core/answer.h"
#include "engine/world/skeleton.h"
#include "stage/persons/ModelStand.h"

namespace heroes {

DESCRIBE("zelq.ui.formation.CarWithCrew", CarWithCrew, void);

// Makes the wagon face the player's, in the enemy's colours.
static void turnHostile(CarWithCrew& car) {
  if (const Ref<ModelStand> stand = car.object().getAbove<ModelStand>()) stand->facing = -1;
  // The parts can be coloured once they exist, so this waits for the end of takeSeats().
  car.onComplete = {&car, [&car] {
                      for (const Ref<Skeleton>& part : car.object().allBelow<Skeleton>()) part->foe = true;
                    }};
}

// No opponent means the player's own wagon. An object that isn't an OpponentCar gives a wagon that
// is returned without being filled.
static Ref<SceneObject> carForVersus(const Ref<SceneObject>& parent, const Ref<Object>& opponent) {
  const Ref<CarWithCrew> car = CarWithCrew::in(parent);
  const Ref<OpponentCar> other = cast<OpponentCar>(opponent);
  if (!opponent) car->CreateTowerHaveHero();
  if (other) {
    // Goes first, because building an unchanged model can reach onComplete before the next call
    // returns.
    turnHostile(*car);
    car->CreateEnemyTowerHaveHero(*other);
  }
  return &car->object();
}
static const Answer carsAnswer{showCarWithCrew, carForVersus};

// Reuses a wagon already below the place, so repeated calls don't stack several.
Ref<CarWithCrew> CarWithCrew::in(const Ref<SceneObject>& place) {
  if (const Ref<CarWithCrew> there = place->getBelow<CarWithCrew>()) return there;
  return create("car", place->box ? ModelStand::below(*place) : place)->add<CarWithCrew>();
}

void CarWithCrew::CreateTowerHaveHero(int formationType) {
  const Ref<User_tower_building> own = port<Port_TowerBuild>()->user_Tower_Building;
  const Ref<User_formation> lineup = port<Port_Formation>()->GetFormationByType(formationType);
  // Without a saved lineup an empty one is used, and the wagon appears with free seats.
  if (own && own->BaseData())
    build(own->SkinModeUrl(), own->lv, *(lineup ? lineup : make<User_formation>()), port<PetPort>()->GetAllUserPet());
}

void CarWithCrew::CreateEnemyTowerHaveHero(const OpponentCar& other) {
  const Ref<Base_tower_building> level = Base_tower_building::ofLevel(other.lv);
  // A skin of -1 stands for none, and the model then depends on the level alone.
  const Ref<Base_tower_building_skin> skin = other.skin == -1 ? nullptr : Base_tower_building_skin::table.find(other.skin);
  if (level && other.user_formation) build(modelOf(level, skin), other.lv, *other.user_formation, other.listPets);
}

void CarWithCrew::build(const std::string& model, int lv, const User_formation& lineup, const List<User_pet>& pets) {
  seats.clear();
  for (const int cardType : {1, 2})
    for (int index = 0; index < Base_tower_building::ofLevel(lv)->places(cardType); ++index) {
      const List<User_pet> found = port<PetPort>()->GetListUserPetByString(pieceOf(lineup.line(cardType), index), pets);
      // A seat without a card is listed as well, so that takeSeats() clears a figure left there
      // from an earlier lineup.
      seats.push_back({cardType, index, found.empty() ? nullptr : found[0]});
    }
  mount = as<int>(lineup.ride_pos);
  // Notes the wanted model before loading, so that the callback can tell whether it is still
  // wanted. If the model is unchanged, just the seats are updated.
  if (std::exchange(shownModel, model) == model) return takeSeats();
  PersonModel::CreateModelUrl("ui/person", model, &object(), {this, [this, model](const Ref<PersonModel>& made) {
                                                                // A model that is still wanted becomes car, and the
                                                                // one before it is destroyed. If a later build() has
                                                                // asked for another, the arriving model is itself
                                                                // destroyed and car stays.
                                                                const Ref<PersonModel> old =
                                                                    model == shownModel ? std::exchange(car, made) : made;
                                                                if (old) destroy(Ref<SceneObject>(&old->object()));
                                                                if (made) ModelStand::put(made->object(), {1, 1, 1}, 0, object().layer);
                                                                takeSeats();
                                                              }});
}

// Null while no wagon is loaded, for a card type above 2, or for an index beyond the model's
// stations. Callers must check for it.
Ref<SceneObject> CarWithCrew::station(int cardType, int index) const {
  if (!car || cardType > 2) return nullptr;
  const std::vector<Ref<SceneObject>>& all = cardType == 1 ? car->Level_person : car->Level_atk;
  return size_t(index) < all.size() ? all[size_t(index)] : nullptr;
}

// Gives 0 while the station has no figure, for example during loading.
float CarWithCrew::height(int cardType, int index) const {
  const Ref<SceneObject> place = station(cardType, index);
  const Ref<PersonModel> figure = place ? place->getBelow<PersonModel>() : nullptr;
  return figure && figure->topProC ? figure->topProC->local.position.y - .1f : 0;
}

static void vacate(const SceneObject& station) {
  for (const Ref<PersonModel>& figure : station.allBelow<PersonModel>()) destroy(Ref<SceneObject>(&figure->object()));
}

// Returns all that a card's figure depends on.
static std::string lookOf(const User_pet& card) {
  std::string look = format("{0} {1} {2}", card.pid, card.CurUrlSwf(), card.curPhase());
  for (const Ref<User_dress> worn : card.UserDresses()) look += " " + text(worn->did);
  const Ref<User_equip> weapon = card.GetWeapon();
  return weapon ? look + " with " + text(weapon->eid) : look;
}

// Updates the figures at all stations. Unchanged ones are kept.
void CarWithCrew::takeSeats() {
  if (!car) return;
  for (const Seat& seat : seats) {
    const Ref<SceneObject> place = station(seat.cardType, seat.index);
    const std::string look = seat.card ? lookOf(*seat.card) : "";
    // The new look is stored before loading. An unknown station counts as empty, so a free seat
    // needs no work, while the stations of a new wagon have ids of their own and are filled
    // afresh.
    if (!place || std::exchange(seated[place->id()], look) == look) continue;
    vacate(*place);
    if (!seat.card) continue;
    PersonModel::CreatePersonModel(seat.card, place, true, {this, [this, place, look](const Ref<PersonModel>& figure) {
                                                              if (!figure) return;
                                                              // The seat may have been given to another card
                                                              // during loading, or the station may be gone. The
                                                              // late figure is then destroyed, as it would stand
                                                              // beside the right one.
                                                              if (!place || seated[place->id()] != look)
                                                                return destroy(Ref<SceneObject>(&figure->object()));
                                                              ModelStand::put(figure->object(), {1, 1, 1}, 0, object().layer);
                                                              figure->standStill();
                                                              figure->SetTopProShowHide(false);

                                                              figure->SetShadow(false);
                                                            }});
  }
  LoadGod();
  onComplete();
}

void CarWithCrew::LoadGod() {
  const Ref<SceneObject> place = car->Level_godstatue.empty() ? nullptr : car->Level_godstatue[0];
  // A mount of 0 means none and gives an empty look, which clears a statue shown before.
  const std::string look = mount ? text(mount) : "";
  if (!place || std::exchange(seated[place->id()], look) == look) return;
  vacate(*place);
  if (const Ref<Base_ride> row = mount ? Base_ride::table.find(mount) : nullptr)
    PersonModel::CreateHorseModel(row->urlSwf, row->spineSkin, place, {this, [this](const Ref<PersonModel>& statue) {
                                                                         if (statue)
                                                                           ModelStand::put(statue->object(), {1, 1, 1}, 0, object().layer);
                                                                       }});
}

}  // namespace heroes
