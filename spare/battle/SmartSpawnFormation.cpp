// For whoever lays out a stage: a grid of cubes, of which the chosen ones become spawn points.
#include "battle/spawn/points.h"
#include "engine/physics/collider.h"

namespace {

// One cube of the grid: it remembers where it was laid, so that it can be moved about and put
// back, and whether it was chosen.
class SmartSpawnFormationPoint : public Component {
 public:
  int Index = 0;
  Vec3 OriginalLocalPosition;
  bool HasSelected = false;

  // A second call takes the choice back.
  void SetSelect() { HasSelected = !HasSelected; }
  void SetLocalPosition() {
    object().local.position = OriginalLocalPosition;
    HasSelected = false;
  }
  void Clean() { destroyNow(&object()); }
};
DESCRIBE("SmartSpawn.SmartSpawnFormationPoint", SmartSpawnFormationPoint, Component, Index, OriginalLocalPosition, HasSelected, SetSelect,
         SetLocalPosition, Clean);

// CreatePoint lays out the cubes, whoever edits the stage chooses and moves them, and
// CreateFormation turns the chosen ones into spawn points under an object of their own. That
// object doesn't hang below the cubes' parent, so CleanPoint can remove the grid and leave the
// result.
class SmartSpawnFormation : public Component {
 public:
  Ref<SceneObject> ReadyParentTrans, CheckParentTrans;
  float mSize = 1;
  int row = 0, col = 0;
  float rowDis = 0, colDis = 0;

  // Cubes of an earlier call stay, so CleanPoint goes first if the grid is to be replaced.
  void CreatePoint() {
    if (!ReadyParentTrans) {
      ReadyParentTrans = create("Ready", &object());
      // The cubes are placed by world position, so this turn changes which way they face, not
      // where the grid lies; CreateCheckPoint passes their facing on.
      ReadyParentTrans->local.rotation = Quat::euler({0, 180, 0});
    }
    // Centres the grid on this object: 3 columns 2 apart start 2 to the side, giving -2, 0 and 2.
    // Index 4 is then column 1 of row 1.
    const Vec3 corner = object().position() - Vec3(colDis * float(col - 1), 0, rowDis * float(row - 1)) / 2;
    for (int index = 0; index < row * col; ++index)
      CreateReadyPoint(index, corner + Vec3(colDis * float(index % col), 0, rowDis * float(index / col)));
  }

  void CreateReadyPoint(int index, Vec3 pos) {
    const Ref<SceneObject> cube = create("R" + text(index), ReadyParentTrans);
    cube->add<BoxCollider>();
    cube->local.scale = {mSize, mSize, mSize};
    cube->setPosition(pos);
    const Ref<SmartSpawnFormationPoint> point = cube->add<SmartSpawnFormationPoint>();
    point->Index = index;
    // Read after setPosition, which is what settles the place relative to the parent.
    point->OriginalLocalPosition = cube->local.position;
    sList.push_back(point);
  }

  void ResetPoint() {
    for (const Ref<SmartSpawnFormationPoint>& point : sList)
      if (point) point->SetLocalPosition();
  }

  void CleanPoint() {
    sList.clear();
    destroyNow(std::exchange(ReadyParentTrans, nullptr));
  }

  // Each call makes a new formation and leaves the earlier one in the scene. The chosen cubes are
  // numbered without gaps: cubes 2 and 5 become P0 and P1.
  void CreateFormation() {
    CheckParentTrans = create("Formation New");
    CheckParentTrans->setPosition(object().position());
    int chosen = 0;
    for (const Ref<SmartSpawnFormationPoint>& point : sList)
      if (point && point->HasSelected) CreateCheckPoint(chosen++, &point->object());
  }

  void CreateCheckPoint(int index, const Ref<SceneObject>& trans) {
    const Ref<SceneObject> point = create("P" + text(index), CheckParentTrans);
    point->setWorld({trans->position(), trans->world().rotation});
    point->add<SmartSpawnPointCheck>()->pointIndex = index;
  }

 private:
  std::vector<Ref<SmartSpawnFormationPoint>> sList;
};
DESCRIBE("SmartSpawn.SmartSpawnFormation", SmartSpawnFormation, Component, ReadyParentTrans, CheckParentTrans, mSize, row, rowDis, col,
         colDis, CreatePoint, ResetPoint, CleanPoint, CreateFormation);

// Markers that stages may carry.
class SmartSpawnArea : public Component {};
class SmartSpawnSimple : public Component {};
DESCRIBE("SmartSpawn.SmartSpawnArea", SmartSpawnArea, Component);
DESCRIBE("SmartSpawn.SmartSpawnSimple", SmartSpawnSimple, Component);

}  // namespace
