/*
 * Builds figures of heroes, enemies, mounts and talkers in cells on a canvas and checks what is
 * then in the scene. The fixture hands out the cells. A test asks a cell or PersonModel for a
 * model and steps the loop, as the model arrives later, and then reads skeletons, animators and
 * the number of living models. Some tests also take a picture with `shot`, for looks that no check
 * covers.
 */
#include <set>

#include "data/fights/Base_enemy.h"
#include "data/heroes/HeroTables.h"
#include "data/items/DressPort.h"
#include "engine/interface/arrangements.h"
#include "engine/interface/widgets.h"
#include "engine/world/label.h"
#include "engine/world/material.h"
#include "engine/world/skeleton.h"
#include "spare/stage/DressUpController.h"
#include "spare/stage/RideActiveCell.h"
#include "stage/persons/HeroModel.h"
#include "stage/persons/NpcTalkPersonModel.h"
#include "tests/figures.h"

namespace {
// `places` counts the cells handed out so far, and the next cell's position follows from it, so
// figures in one test don't cover each other.
struct Shelf : Figures {
  Ref<Canvas> canvas = create("canvas")->add<Canvas>();
  int places = 0;
  template <class Cell> Ref<Cell> cell() {
    const Ref<FigurePlace> place = put<FigurePlace>(*canvas, "place");
    // There are six cells in a row, 212 apart across and 240 down, which leaves a small gap around
    // 210 by 236. The eighth cell has places = 7, so column 1 and row 1, at (212, 240).
    place->wish = {.w = 210, .h = 236, .hung = true, .hang = hangAt(0, 0, float(places % 6) * 212, float(places / 6) * 240)};
    ++places;
    return place->object().template add<Cell>();
  }
  // The steps give the model time to arrive. REQUIRE ends the test if it didn't, so callers may
  // use `person` without asking.
  Ref<HeroModel> hero(const std::string& model) {
    const Ref<HeroModel> made = cell<HeroModel>();
    made->UpdateUI(model, true);
    steps(3);
    REQUIRE(made->person);
    return made;
  }
  // Joins the pictures in the order of the slots and leaves out empty slots, so a comparison also
  // notices a wrong order or a picture too many.
  static std::string worn(const Ref<HeroModel>& cell) {
    std::vector<std::string> pictures;
    for (const SkeletonSlot& slot : cell->person->object().get<Skeleton>()->slots())
      if (!slot.picture.empty()) pictures.push_back(slot.picture);
    return join(pictures, " ");
  }
};
}  // namespace

TEST_CASE_FIXTURE(Shelf, "a cell shows the last of several models asked for at once, and a missing model gets an answer, too") {
  const Ref<HeroModel> place = cell<HeroModel>();
  std::string told;
  const auto ask = [&](const std::string& name) {
    // The answers are added to one text, so a late answer to an overtaken request would show up in
    // it.
    place->UpdateUI(name, true, {place.get(), [&](const Ref<PersonModel>& model) { told += model ? model->object().name : "none"; }});
  };
  ask("Male");
  ask("Girl");
  ask("knight");
  steps(3);
  // All three were asked for before any step. Just the last one answers, and the next check makes
  // sure that the others left no model behind.
  CHECK(std::exchange(told, "") == "knight(Clone)");
  CHECK(loop.findAll<PersonModel>().size() == 1);
  // No model has this name. The callback is still called, with null, so whoever waits for it isn't
  // left waiting.
  ask("_");
  steps(3);
  CHECK(told == "none");
  ask("Male");
  // The cell goes before the model that it asked for has come. That model mustn't turn up later
  // without an owner.
  destroy(Ref<SceneObject>(&place->object()));
  steps(3);
  CHECK(loop.findAll<PersonModel>().empty());
}

TEST_CASE_FIXTURE(Shelf, "an action reports that it is about to end, and its career's animation layer has all the weight") {
  const Ref<PersonModel> model = hero("Male")->person;
  int told = 0;
  // With 2 as the last argument, layer 1 gets the whole weight and layer 0 none.
  model->SetAction("Win", false, {model.get(), [&] { ++told; }}, 2);
  CHECK(model->animator->GetLayerWeight(1) == 1);
  CHECK(model->animator->GetLayerWeight(0) == 0);
  // The report has to come between the 30th and the 40th step. By then the animator is back in
  // "Idle" by itself.
  steps(30);
  CHECK(told == 0);
  steps(10);
  CHECK(told > 0);
  CHECK(model->animator->is("Idle"));
}

TEST_CASE_FIXTURE(Shelf, "each hero looks different in each phase") {
  for (const Ref<Base_pet> row : HeroTables::ListBaseAll.where("card_type=1")) {
    CAPTURE(row->id);
    const std::vector<std::string> looks = row->SpineSkins();
    // A set drops duplicates, so a size of 3 means three different looks. The loop below also asks
    // for a picture of each.
    CHECK(std::set(looks.begin(), looks.end()).size() == 3);
    for (const std::string& unit : looks) CHECK(pictureAbout("units/" + unit));
  }

  // A figure in a scene that a page hides has the right look, too.
  const Ref<SceneObject> town = create("Town");
  // It is switched off before the figure is made, so the figure is never active and still has to
  // get its skin.
  town->setActive(false);
  const Ref<Base_pet> leader = HeroTables::ListBaseAll.find(1001);
  Ref<PersonModel> made;
  PersonModel::CreatePersonModel(leader, 1, town, {canvas.get(), [&](const Ref<PersonModel>& model) { made = model; }});
  steps(5);
  REQUIRE(made);
  // The 1 passed to CreatePersonModel goes with index 0 of the looks.
  CHECK(made->object().get<Skeleton>()->Skin() == leader->SpineSkins()[0]);
}

TEST_CASE_FIXTURE(Shelf, "a dress is seen until it is taken off, and a new mount replaces the old") {
  const Ref<HeroModel> place = hero("Male");
  place->person->SetBodyDress("2,3");
  steps(3);
  CHECK(worn(place) == "items/leather-pack units/grand-marshal");
  place->SetDress(2);
  steps(3);
  // The pack stays and the body returns to the general's picture, so of the two dresses only the
  // second was taken off.
  CHECK(worn(place) == "items/leather-pack units/general");

  // A dress doesn't change the height of a figure that is painted on horseback.
  const Ref<HeroModel> rider = hero("Girl");
  const Ref<Skeleton> figure = rider->person->object().get<Skeleton>();
  const float high = figure->room().y;
  rider->person->SetBodyDress("12,13");
  steps(3);
  CHECK(worn(rider).find("items/sword-holy") != std::string::npos);
  // Compared exactly, as the height mustn't change at all.
  CHECK(figure->room().y == high);

  // Both mounts are asked for without a step between them, so the second request overtakes the
  // first while it is still under way.
  for (const char* mount : {"wolf", "bay-horse"}) place->person->ChangeRideModel(mount);
  steps(3);
  REQUIRE(loop.findAll<RidingAPetModel>().size() == 1);
  CHECK(place->person->personRiding->object().name == "bay-horse(Clone)");
  // An action given to the cell reaches the mount as well, so rider and mount move alike.
  place->Play("Run");
  CHECK(place->person->personRiding->animator->is("Run"));
  // "0" stands for no mount. It takes effect at once, as no step follows before the checks.
  place->person->ChangeRideModel("0");
  CHECK(loop.findAll<RidingAPetModel>().empty());
  CHECK_FALSE(place->person->object().get<Skeleton>()->seat);
}

TEST_CASE_FIXTURE(Shelf, "a walker's name is shown as it was typed, unless its bar is hidden") {
  Ref<PersonModel> walker;
  PersonModel::CreatePersonModelWalk("Male", "great-horse", false, nullptr,
                                     {canvas.get(), [&](const Ref<PersonModel>& made) { walker = made; }});
  steps(5);
  REQUIRE(walker);
  CHECK(walker->personRiding);
  // The check only asks whether the text runs; how the tags look is left to the picture.
  walker->SetPersonTopProperty("<b>Wat</b>", 7);
  CHECK(walker->nameTxt->running());
  shot("persons-walker");
  walker->SetTopProShowHide(false);
  // Setting the name again mustn't bring back a bar that was hidden.
  walker->SetPersonTopProperty("Wat", 7);
  CHECK_FALSE(walker->nameTxt->running());
  PersonModel::DeleteRemotes();
  // The reference turns null at once, without a step, because the model is destroyed.
  CHECK_FALSE(walker);
}

TEST_CASE_FIXTURE(Shelf, "every mount can be ridden, and enemies, cars and portraits appear in their cells") {
  // Each round makes a new hero in a cell of its own, so the mounts stay side by side and don't
  // replace each other.
  for (const char* mount :
       {"bay-horse", "great-horse", "wolf", "great-wolf", "direwolf", "woodland-boar", "cave-bear", "gryphon", "dark-horse", "black-horse"})
    hero("Male")->person->ChangeRideModel(mount);
  hero("Girl")->person->ChangeRideModel("wolf");
  hero("Male")->person->SetBodyDress("1,4");
  hero("Male")->person->SetBodyDress("2,3");
  hero("SiegeCar_1");
  const Ref<HeroModelEnemy> enemy = cell<HeroModelEnemy>();
  enemy->Data(Base_enemy::table.first([](const Base_enemy& row) { return row.urlSwf == "orcish-grunt"; }));
  cell<RideModel>()->UpdateUI("great-horse");
  NpcTalkPersonModel::CreateNpc("captain", &cell<RideModel>()->object(),
                                {canvas.get(), [](const Ref<NpcTalkPersonModel>& made) { CHECK(made); }});
  steps(10);
  // Ten mounts from the loop, the wolf under "Girl" and the great-horse in its own cell make 12.
  CHECK(loop.findAll<RidingAPetModel>().size() == 12);
  CHECK(enemy->person->object().get<Skeleton>()->foe);
  shot("persons");
}

TEST_CASE_FIXTURE(Shelf, "a mount's cell shows its model, and takes no tap while the player lacks it") {
  const Ref<Grid> grid = put<Grid>(*canvas, "grid");
  grid->wish = {.hung = true, .hang = hangFull()};
  const Ref<RideActiveCell> tile = putPart<RideActiveCell>(&grid->object());
  int taps = 0;
  tile->OnClickRide = {tile.get(), [&] { ++taps; }};
  // The player was never given this mount. Its model has to appear all the same, while the tap
  // stays without effect.
  tile->Data(makeFrom<Base_animal>({{"id", 987}, {"urlSwf", "gryphon"}}));
  steps(5);
  CHECK(tile->rideModel->ride);
  tile->OnClick();
  CHECK(taps == 0);
  shot("persons-tile");
}

TEST_CASE_FIXTURE(Shelf, "a dress replaces a figure's own body and weapon, which return when it is taken off") {
  // The club names weapon_r as its mount point, and it is later looked for beneath that child, not
  // beside it.
  const Ref<SceneObject> man =
      build(Json::parse(R"({"name": "man", "components": {"M_MountPoints": {}, "DressUpController": {"weapons": ["club"]}},
    "children": [{"name": "weapon_r"}, {"name": "club", "components": {"Mount": {"point": "weapon_r"}}},
                 {"name": "headRender", "components": {"SpriteView": {}}}, {"name": "bodyRender", "components": {"SpriteView": {}}}]})"));
  const Ref<DressUpController> dress = man->get<DressUpController>();
  // The mail has a material for the head and none for the body. So the head turns grey, and the
  // figure's own body is switched off instead of showing through.
  dress->changeBody(
      build(Json::parse(R"({"name": "mail", "components": {"M_BodyPartMaterial": {"head": {"materials": [{"shader": "Grey"}]}}}})")));
  dress->changeWeapon(
      build(Json::parse(R"({"name": "set", "children": [{"name": "axe", "components": {"Mount": {"point": "weapon_r"}}}]})")));
  CHECK(man->child("weapon_r/axe"));
  CHECK(dress->headRender->materials[0]->shader == "Grey");
  CHECK_FALSE(dress->bodyRender->running());
  // Undoes both changes: the axe goes, the club is active again, and head and body are drawn as
  // before.
  dress->revertDressAll();
  CHECK_FALSE(man->child("weapon_r/axe"));
  CHECK(man->child("weapon_r/club")->active());
  CHECK(dress->headRender->materials[0] == Material::plain());
  CHECK(dress->bodyRender->running());
}
