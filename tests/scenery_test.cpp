/*
 * Checks how scenery, cameras and fighters' surroundings behave over time: tints, fading,
 * scrolling, shaking, merged meshes, lightmaps and drawing order. Most tests create a Stage, build
 * a small scene from YAML with set(), let time pass with wait() or settle(), and then read
 * colours, positions or counts. Much of the state is shared through globals such as
 * SceneRenderInfo::I(), lighting() and GamePostionMap, so a test must set up what it relies on.
 */
#include "battle/scenery/SceneController.h"
#include "battle/scenery/SceneRenderInfo.h"
#include "engine/interface/blocks.h"
#include "engine/io/authored.h"
#include "engine/scene/template.h"
#include "spare/battle/CharacterTransparentEffect.h"
#include "spare/battle/GamePostionMap.h"
#include "spare/stage/CameraMoveByDrag.h"
#include "spare/stage/CameraShakeSimple.h"
#include "spare/stage/CustomSMB.h"
#include "spare/stage/EnvironmentTransparentEffect.h"
#include "spare/stage/ProtectCameraClip.h"
#include "spare/stage/SetMainCameraProperty.h"
#include "spare/stage/lightmaps.h"
#include "spare/stage/surfaces.h"
#include "spare/ui/AutoSetUIRenderOrder.h"
#include "stage/camera/CameraPlayerInfo.h"
#include "stage/scenery/CombineMesh.h"
#include "tests/stage.h"

using doctest::Approx;

static Ref<SceneObject> set(std::string_view yaml) { return build(parseYaml(yaml)); }
// Looks at the first material only, and the renderer must have one.
static Colour colourOf(const Ref<Visible>& renderer) { return renderer->materials.front()->GetColor("_Color"); }

TEST_CASE("a move's tint belongs to its owner, spares the fighters, and goes by itself") {
  Stage stage;
  const auto scene = set("{components: {SceneRenderInfo: {SceneRoots: [land]}}, children: [{name: land, components: {MeshRenderer: {}}}]}");
  const Ref<Visible> land = scene->getBelow<Visible>(), fighter = create("fighter")->add<MeshRenderer>();
  SceneRenderInfo::I()->SetBackGroundColorTo(fighter, {0xFF0000, .2f}, 1, {{}, .2f});
  // The second request comes from another owner while the fighter's tint is running. It must be
  // ignored, so the land is red at .5 seconds and not blue.
  SceneRenderInfo::I()->SetBackGroundColorTo(scene, {0x0000FF, .2f}, 5, {});
  stage.wait(.5);
  CHECK(colourOf(land) == Colour(0xFF0000));
  CHECK(colourOf(fighter) == Colour());
  // Now 1.5 seconds have passed, more than the two fades of .2 and the second between them, so
  // nobody has to end the tint.
  stage.wait(1);
  CHECK(colourOf(land) == Colour());
  CHECK_FALSE(SceneRenderInfo::I()->owner);
}

TEST_CASE("a picture is read once, however its size is rounded and however near the camera is") {
  Stage stage;
  // Both are static because the function put into pictureBytes uses them without capturing
  // anything, and must not refer to locals of a test that has ended.
  static int read;
  static Question<std::string(std::string_view)> file;
  read = 0;
  file = pictureBytes;
  pictureBytes = [](std::string_view name) {
    std::fprintf(stderr, "READ %s\n", std::string(name).c_str());
    // Adds 1 for a backdrop or a portrait and 0 for anything else, so other pictures don't disturb
    // the counts.
    read += name.starts_with("backdrops/") || name.starts_with("portraits/");
    return file(name);
  };
  // Both heights round to 146, from either side. The two rounds ask for one backdrop and one bust,
  // so 2 reads are expected and not 4.
  for (const float height : {145.99997f, 146.00003f}) {
    CHECK(display->pictures.picture("backdrops/war-plain", 200, height));
    CHECK(display->pictures.bust("portraits/humans/marshal", 200, height, .6f * height / (height + 26), .34f));
  }
  CHECK(read == 2);
  const Ref<HeroCard> card = create("card")->add<HeroCard>();
  card->portrait = "portraits/humans/marshal";
  // The step of 13.7 gives the card about 110 positions, mostly between whole pixels. They may
  // cost a single read together.
  for (float y = -600; y < 900; y += 13.7f) {  // as in a row that is scrolled
    card->at = {20, y, 176, 224};
    card->foot = 26;
    card->paint(display->painter);
  }
  CHECK(read == 3);
  const Ref<Camera> eye = set("{position: [0, 0, -9], components: {Camera: {}}}")->get<Camera>();
  const Ref<SceneObject> ground = set("{components: {SpriteView: {picture: backdrops/war-bridge}}}");
  // A smaller size brings the camera nearer, and the ground then appears larger. That must not
  // read the file again.
  for (const float size : {3.6f, 1.5f}) {
    eye->size = size;
    stage.settle();
  }
  CHECK(read == 4);
}

TEST_CASE("segments of the scenery overtake one another, and a third can join their ring") {
  Stage stage;
  const Ref<SceneObject> gate = create("gate");
  gate->local.position.x = -10;
  std::vector<Ref<SceneController>> ring;
  for (int i = 0; i < 3; ++i) {
    const auto segment =
        set("{components: {SceneController: {speed: 5, direction: [-1, 0, 0], frontToBack: true, stopCheckSize: [0.4, 1, 1]}},"
            " children: [{name: frontPoint, position: [10, 0, 0]}]}")
            ->get<SceneController>();
    segment->index = i;
    segment->isActive = i < 2;
    // The first two segments are each other's neighbours on both sides. The third gets -1, so it
    // has no neighbour until it is inserted.
    segment->frontIndex = segment->backIndex = 1 - i;
    segment->stopPoint = gate;
    segment->object().local.position.x = 10.f * float(i);
    ring.push_back(segment);
  }
  SceneControllerManager::I()->SetSceneUpdateStart();
  // In 2.4 seconds at speed 5 the segments move 12 to the left: segment 0 from 0 to -12, past the
  // gate at -10, and segment 1 from 10 to -2. Segment 0 is then put behind the other at -2 + 10 =
  // 8. The difference is 10, where it would be -10 without overtaking.
  stage.wait(2.4);
  CHECK(ring[0]->object().position().x - ring[1]->object().position().x == Approx(10).epsilon(.02));
  SceneControllerManager::I()->SetInsertScene(0, 2, true, true);
  // Read as a ring, 0 is followed by 1, 1 by 2, and 2 by 0 again.
  CHECK(std::vector{ring[0]->frontIndex, ring[1]->frontIndex, ring[2]->frontIndex} == std::vector{1, 2, 0});
  CHECK(ring[2]->isActive);
}

TEST_CASE("a fighter fades with the distance, and is opaque where the fade begins") {
  Stage stage;
  const auto fighter = set("{components: {MeshRenderer: {}, CharacterTransparentEffect: {}}}")->get<CharacterTransparentEffect>();
  fighter->Init();
  fighter->cameraTrans = create("eye");
  fighter->isInitShow = true;
  // 32 is still opaque, 33 is half faded and 40 is invisible. The last pair comes near again, to
  // show that the fade also goes back.
  for (const auto& [distance, alpha] : {std::pair(10.f, 255), {32.f, 255}, {33.f, 128}, {40.f, 0}, {5.f, 255}}) {
    fighter->object().local.position.z = distance;
    stage.settle();
    CHECK(colourOf(fighter->object().get<Visible>()).a == alpha);
  }
}

TEST_CASE("a wall pulls the camera in, and scenery becomes transparent instead") {
  Stage stage;
  const auto wall = set("{position: [0, 0, -4], components: {BoxCollider: {}, MeshRenderer: {}, EnvironmentTransparentEffect: {}}}");
  const auto clip = create("rig")->add<ProtectCameraClip>();
  clip->layer = layers::all;
  clip->doProtectCameraClip = true;
  clip->m_Cam = create("eye");
  clip->cameraPosition = {0, 0, -10};
  clip->m_OriginalDist = clip->m_CurrentDist = 10;
  // Lets 4 seconds pass in steps of .02, since the camera glides to its place. The rig is at the
  // origin, so the camera's distance is its z with the sign turned.
  const auto distanceAfterAWhile = [&] {
    for (int i = 0; i < 200; ++i) {
      stage.wait(.02);
      clip->DoUpdate({}, -1);
    }
    return -clip->m_Cam->position().z;
  };
  CHECK(distanceAfterAWhile() == Approx(3.4).epsilon(.02));
  // From here on the tag exempts the wall from blocking: the camera returns to 10, and the wall
  // fades to an alpha of 77.
  wall->tag = "Environment";
  CHECK(distanceAfterAWhile() == Approx(10).epsilon(.01));
  CHECK(colourOf(wall->get<Visible>()).a == 77);
  wall->local.position.x = 5;
  // The distance doesn't matter here; the call only gives the wall time to become opaque again.
  distanceAfterAWhile();
  CHECK(colourOf(wall->get<Visible>()).a == 255);
}

TEST_CASE("a shake moves the view and not the camera, and clipping planes are set by a text") {
  Stage stage;
  const auto eye = set("{components: {Camera: {nearest: 1, farthest: 100}, CameraShakeSimple: {}, SetMainCameraProperty: {}}}");
  const Ref<Camera> camera = eye->get<Camera>();
  const Vec2 calm = camera->toScreen({0, 0, 5});
  eye->get<CameraShakeSimple>()->ShakeStart(true);
  stage.wait(.3);
  CHECK(camera->toScreen({0, 0, 5}) != calm);
  // The shake must not show in the object's position, or whatever follows the camera would shake,
  // too.
  CHECK(eye->position() == Vec3());
  eye->get<SetMainCameraProperty>()->SetClippingPlanes("2,2,1,1");
  // Long enough for both the shake to end and the planes to arrive: 1 and 100 are doubled to 2 and
  // 200.
  stage.wait(1.1);
  CHECK(camera->toScreen({0, 0, 5}) == calm);
  CHECK(Vec2{camera->nearest, camera->farthest} == Vec2{2, 200});
  CHECK_THROWS(eye->get<SetMainCameraProperty>()->SetClippingPlanes("5,far,0,0"));
  // A text that can't be read must leave the planes as they were, although its first number is
  // valid.
  CHECK(camera->nearest == 2);
}

TEST_CASE("a finger drags the view the opposite way, within its bounds") {
  Stage stage;
  set("{name: MainCamera_pos, children: [{name: WorldCamera, position: [0, 0, -50], components: {Camera: {}}}]}");
  const auto drag = set("{components: {CameraMoveByDrag: {BoundaryX: [-60, 60], BoundaryZ: [-5, 5]}}}")->get<CameraMoveByDrag>();
  screen.down({500, 300});
  screen.move({628, 300});
  screen.up({628, 300});
  // The finger went 128 to the right, so the view goes to the left, and stays inside the bound of
  // -60.
  CHECK(drag->TargetPos.x == Approx(-47));
  int arrivals = 0;
  // The target is outside both bounds, so the camera stops at x 60 and z 5. That must count as
  // arriving, and just once.
  drag->MoveCameraToPosition({100, 0, 100}, {forever(), [&arrivals] { ++arrivals; }});
  stage.wait(2);
  CHECK(arrivals == 1);
  CHECK((loop.find("MainCamera_pos")->position() - Vec3(60, 0, 5)).length() <= .1f);
}

TEST_CASE("merged meshes look the same, and a camera's filter covers the whole world") {
  Stage stage;
  stage.own.painter.unseen = false;
  const Ref<Camera> camera = set("{position: [0, 0, -5], components: {Camera: {}}}")->get<Camera>();
  const auto piece =
      set("{components: {CombineMesh: {autoStart: false}}, children: [{position: [-2, 0, 0], components: {MeshRenderer: {}}},"
          " {position: [2, 1, 0], components: {MeshRenderer: {}}}, {components: {MeshRenderer: {lightmapIndex: 1}}}]}");
  const auto pixels = [&] { return stage.settle(), stage.own.painter.shot().pixels; };
  const std::vector<uint8_t> before = pixels();
  piece->get<CombineMesh>()->Init();
  // Three pieces become two meshes: the third uses another lightmap and can't be merged with the
  // others.
  CHECK(piece->get<CombineMesh>()->rootObj->children().size() == 2);
  // The second pair of brackets keeps doctest from taking the comparison apart and printing every
  // pixel.
  CHECK((pixels() == before));

  // Four bytes for each pixel, in rows of 1280: this is column 840 of row 260. Adding 1 gives its
  // green byte, which is 255 before the red filter and 0 with it.
  constexpr size_t upperRight = (260 * 1280 + 840) * 4;
  camera->filter = Material::plain()->copy();
  camera->filter->SetColor("_Color", 0xFF0000);
  const std::vector<uint8_t> red = pixels();
  CHECK(std::vector<int>{before[upperRight + 1], red[upperRight], red[upperRight + 1]} == std::vector{255, 255, 0});
}

TEST_CASE("appended lightmaps are removed again, even from a list that has shrunk") {
  Stage stage;
  for (const size_t meanwhile : {5u, 1u}) {
    lighting().lightmaps.assign(3, {});
    const auto piece = set("{components: {MeshRenderer: {}, LoadSceneLightMapInfo: {addToLightMaps: true, sceneInfo: "
                           "{sceneLightMaps: [{lightmapFar: a}, {lightmapFar: b}]}}}}");
    CHECK(lighting().lightmaps.size() == 5);
    // The piece has added 2 to the 3 that were there. With 5 left it takes away its 2, and with 1
    // left it must stop at 0 instead of counting below it.
    lighting().lightmaps.resize(meanwhile);
    destroyNow(piece);
    CHECK(lighting().lightmaps.size() == (meanwhile == 5 ? 3 : 0));
  }
}

TEST_CASE("a state that fades into itself is set up only when the fade is over") {
  Stage stage;
  const auto figure = set("{components: {Animator: {animation: {start: Run, states: [{name: Run, clip: {length: 1, loop: true}}]}},"
                          " CustomSMB: {stateName: Run, loopData: true}}}");
  const Ref<CustomSMB> run = figure->get<CustomSMB>();
  stage.wait(2.3);
  // After 2.3 seconds a clip of 1 second is in its third round, so the time within the round is
  // .3.
  run->CheckNextLoop(run->stateInfo);
  CHECK(run->StateInfoNormalizedTime(run->stateInfo) == Approx(.3).epsilon(.05));
  run->animator->CrossFade("Run", .5f);
  // .2 seconds into a fade of .5, the state still counts as not set up. The wait of .4 below
  // brings it to .6, past the end.
  stage.wait(.2);
  CHECK_FALSE(run->isInitData);
  stage.wait(.4);
  CHECK(run->isInitData);
}

TEST_CASE("effects in a view take their drawing order from their parents") {
  Stage stage;
  const auto view = set("{components: {Canvas: {order: 10}}, children: [{name: a, components: {MeshRenderer: {}, AutoSetUIRenderOrder: "
                        "{incrementSortingOrder: 2}}, children: [{name: b, components: {MeshRenderer: {}, AutoSetUIRenderOrder: "
                        "{incrementSortingOrder: 1}}}]}]}");
  stage.settle();
  // The view's 10 plus 2 makes 12 for a. For b, the 1 is added to a's 12 and not to the view's 10.
  CHECK(view->child("a")->get<Visible>()->order == 12);
  CHECK(view->child("a/b")->get<Visible>()->order == 13);
}

TEST_CASE("a fighter's own place never counts as taken") {
  GamePostionMap::AddPos("lane", 1, {0, 0, 0});
  GamePostionMap::AddPos("lane", 2, {5, 0, 0});
  // The place asked for is 1 away from fighter 1 and 4 from fighter 2. Within a radius of 2 only
  // fighter 1 is near, so it is free for him and taken for fighter 3.
  CHECK_FALSE(GamePostionMap::IsInOtherPos("lane", 1, {1, 0, 0}, 2));
  CHECK(GamePostionMap::IsInOtherPos("lane", 3, {1, 0, 0}, 2));
  // The list names the fighters whose places are kept, not those to remove: fighter 2's place is
  // what remains.
  GamePostionMap::RemoveAllPos("lane", {2});
  CHECK(GamePostionMap::GetPos("lane") == std::vector<Vec3>{{5, 0, 0}});
  // The places are shared by the whole program and would otherwise still be there for a later
  // test.
  GamePostionMap::Clear("lane");
}
