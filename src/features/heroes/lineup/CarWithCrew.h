// A wagon with its crew on it, in a screen or in the town.
//   CarWithCrew::in(place)->CreateTowerHaveHero();
#pragma once
#include "data/heroes/Port_Formation.h"
#include "stage/persons/PersonModel.h"

class User_pet;

namespace heroes {

// An opponent's wagon, for a ranking or for the screen before a duel.
struct OpponentCar : Object {
  Ref<User_formation> user_formation;
  int lv = 1, skin = -1;  // -1: the model of its level
  List<User_pet> listPets;
};

class CarWithCrew : public Component {
 public:
  static Ref<CarWithCrew> in(const Ref<SceneObject>& place);  // the one in this place, or a new one. In a box it is scaled to fit

  void CreateTowerHaveHero(int formationType = -1);
  void CreateEnemyTowerHaveHero(const OpponentCar& other);

  Ref<SceneObject> station(int cardType, int index) const;  // null while the wagon loads, and for turrets
  float height(int cardType, int index) const;              // the height of the figure there; 1: as tall as a man
  Callback<> onComplete;

 private:
  struct Seat {
    int cardType, index;
    Ref<User_pet> card;
  };
  void build(const std::string& model, int lv, const User_formation& lineup, const List<User_pet>& pets);
  void takeSeats();
  void LoadGod();

  Ref<PersonModel> car;
  std::string shownModel;
  std::vector<Seat> seats;
  std::map<int, std::string> seated;  // the looks of each figure, by the id of its station
  int mount = 0;
};

}  // namespace heroes
