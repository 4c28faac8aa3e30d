// A siege car with its line-up standing on it, in a screen or in the town.
//   CarWithCrew::in(place)->CreateTowerHaveHero();
#pragma once
#include "data/heroes/Port_Formation.h"
#include "stage/persons/PersonModel.h"

class User_pet;

namespace heroes {

// What an entry of a ranking tells of its car. The screen before a duel takes one too.
struct OpponentCar : Object {
  Ref<User_formation> user_formation;
  int lv = 1, skin = -1;  // -1: the model of its level
  List<User_pet> listPets;
};

class CarWithCrew : public Component {
 public:
  static Ref<CarWithCrew> in(const Ref<SceneObject>& place);  // the one that is there, else a new one; a box fits it into itself

  void CreateTowerHaveHero(int formationType = -1);
  void CreateEnemyTowerHaveHero(const OpponentCar& other);

  Ref<SceneObject> station(int cardType, int index) const;  // null while the car isn't there, and for turrets
  float height(int cardType, int index) const;              // of who stands there: a man's is 1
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
  std::map<int, std::string> seated;  // how who stands there looks, by the id of his station
  int mount = 0;
};

}  // namespace heroes
