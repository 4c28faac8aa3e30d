// Small components of scenes and effects.
#include "battle/camera/InGameCameraManager.h"
#include "battle/moves/FightHub.h"
#include "battle/scenery/SceneController.h"
#include "battle/scenery/followers.h"
#include "data/heroes/HeroTables.h"
#include "engine/io/authored.h"
#include "engine/world/mesh.h"
#include "engine/world/particles.h"
#include "services/ConstUtility.h"
#include "spare/battle/RadialBlurController.h"
#include "spare/stage/DressUpController.h"
#include "spare/stage/HeroPetCardInfo.h"
#include "spare/stage/leaves.h"
#include "spare/stage/pace.h"
#include "spare/stage/sequencers.h"
#include "spare/stage/surfaces.h"
#include "stage/camera/OverrideCameraSetting.h"
#include "stage/camera/lenses.h"
#include "stage/effects/EffectController.h"
#include "stage/models/HitShine.h"
#include "tests/figures.h"
#include "ui/effects/RadialBlur.h"
#include "ui/effects/WorldPointToRectangleController.h"

using doctest::Approx;

namespace {
// Helpers shared by the test cases below. They are all static, so the last test can call them
// through Props without the fixture. Scenes are written as YAML text and looked at through Refs,
// which turn false once their object is destroyed. By the numbers checked below, thirty steps make
// about one second.
struct Props : Figures {
  static Ref<SceneObject> set(std::string_view yaml) { return build(parseYaml(yaml)); }
  // Builds the whole tree but hands back the component, found on the root or on a child, so the
  // YAML needs no path to it. The root is still reachable through object().
  template <class T> static Ref<T> set(std::string_view yaml) { return set(yaml)->template getBelow<T>(); }
  // The target has to be set before the camera is forced to its anchor. Tests thus begin with a
  // camera already in place instead of one still travelling there.
  static Ref<InGameCameraManager> battleCamera() {
    const auto camera = build(PackedContent::document("battle/camera", "camera"))->get<InGameCameraManager>();
    camera->SetCameraTarget(create("marker"));
    camera->FrameForceToCameraAnchor();
    return camera;
  }
  // Takes the last material in the list, so the object needs a Visible with at least one; back()
  // on an empty list is undefined.
  static const Material& materialOf(const Ref<SceneObject>& object) { return *object->get<Visible>()->materials.back(); }
  static bool near(Vec3 a, Vec3 b) { return space::distance(a, b) < .01f; }
};
}  // namespace

TEST_CASE_FIXTURE(Props, "followers keep their distance from the camera and from the present player, and fog grows by factors") {
  const Ref<InGameCameraManager> camera = battleCamera();
  const Kept players{rigs::battlePlayer};
  // The lookup runs anew on every call, so a change of tags during the test changes who counts as
  // the player.
  rigs::battlePlayer = [] { return loop.findTagged("Player"); };
  const auto light = set("{position: [0, 7, 0], components: {TransformFollowPlayer: {offset: [1, 0, 0], lockY: true}}}");
  const auto fog = set("{components: {FogFollowCamera: {offset: [0, 0, 3]}}}");
  const auto first = set("{tag: Player, position: [2, 0, 0]}");
  steps(2);
  // The x is the player's 2 plus the offset 1, while lockY leaves the light at its own height of
  // 7.
  CHECK(near(light->position(), {3, 7, 0}));
  // The offset is measured in the camera's space: the fog stays 3 in front of the lens wherever
  // the camera stands.
  CHECK(near(camera->mainCamera()->toCamera(fog->position()), {0, 0, 3}));

  // The old player loses its tag before a second one appears, so the search by tag can find just
  // the new one.
  first->tag = "";
  set("{tag: Player, position: [-5, 0, 0]}");
  const Json twice = Json::parse("[[2, 2, 2], 0.2, true]");
  // Three messages go out, but two share the recipient r_1. The fog must count that pair once.
  for (const char* recipient : {"r_1", "r_1", "r_2"})
    messages.send(Message{std::string(ConstUtility::MESSAGEGAMEEVENT), twice, nullptr, recipient});
  steps(10);
  CHECK(near(light->position(), {-4, 7, 0}));
  // Starting from 1, the factor 2 applies once for r_1 and once for r_2: 1 * 2 * 2 = 4. Counting
  // the repeat would give 8, and adding instead of multiplying would not give 4.
  CHECK(near(fog->local.scale, {4, 4, 4}));
}

TEST_CASE_FIXTURE(Props, "the blur stays until its last pulse is over, and a repeated number pulses once") {
  battleCamera();
  const auto pulse = set<RadialBlurController>("{components: {RadialBlurController: {}}}");
  pulse->Open(1);
  pulse->Open(1);
  steps(26);
  // The second Open(1) came while the first pulse was running, and the count still stands at one.
  CHECK(pulse->radialBlur->count == 1);
  CHECK(pulse->radialBlur->blurFactor == Approx(.03));
  pulse->Open(2);
  steps(30);
  // Pulse 2 is 30 steps old here and still holds the blur; 25 steps later, at 55, it has ended and
  // taken the blur with it.
  CHECK(pulse->radialBlur);
  steps(25);
  CHECK_FALSE(pulse->radialBlur);
}

TEST_CASE_FIXTURE(Props, "a zone's camera settings wait for a rig and end with the zone, and a target brings its own") {
  // The zone is enabled before any rig exists, so it can't apply its radius at once. Building the
  // camera first would no longer test the waiting.
  const auto zone = set("{components: {OverrideCameraSetting: {OverrideOnEnable: true, overrideCameraProperty: "
                        "{overrideRadius: true, radius: 9}}}}");
  const Ref<OrbitRig> rig = battleCamera()->orbitRig;
  steps(2);
  CHECK(rig->userSetting.radius == 9);
  zone->setActive(false);
  // No step is run in between: switching the zone off must give the rig its radius of 20 back
  // immediately.
  CHECK(rig->userSetting.radius == 20);

  const auto giant = set("{children: [{name: overrideOrbitRigAnchor, components: {MeshRenderer: {}, OverrideOrbitRigCameraSetting: "
                         "{overrideCameraProperty: {overrideUseTargetFieldOfView: true, useTargetFieldOfView: true}}}}]}");
  rig->SetTarget(giant, 10000);
  steps(90);
  // The rig was given the giant itself, but it anchors to the child with this name, which carries
  // the override settings.
  CHECK(rig->Anchor == giant->child("overrideOrbitRigAnchor"));
  // The giant stands at the origin, so the rig's distance from the origin is its distance from the
  // target.
  const float half = TargetFieldOfView::MaxBoundsExtent(*giant), far = space::distance(rig->object().position(), {});
  CHECK(half == Approx(.5));
  CHECK(TargetFieldOfView::MaxBoundsExtent(*set("{components: {SpriteView: {picture: units/general}}}")) > .3f);
  // The view angle just spans the target: twice the angle of its half extent, turned from radians
  // into degrees. With a half extent of 0.5 at a distance of 10 that is 2 * atan(0.05), about 5.7
  // degrees.
  CHECK(rig->camera->size == Approx(2 * std::atan2(half, far) * 57.29578f).epsilon(.01));
}

TEST_CASE_FIXTURE(Props, "a camera copies another by its weight, and stays where it is when the other is gone") {
  const auto clone = set<AutoCameraAttributeClone>("{components: {Camera: {}, AutoCameraAttributeClone: {autoDoLateUpdate: false}}}");
  clone->F_Camera = set<Camera>("{position: [8, 0, 0], components: {Camera: {fieldOfView: 20}}}");
  // The weight is currentFadeInTime / fadeInTime = 1 / 2. A zero fadeDeltaTime keeps it there
  // during the call, and autoDoLateUpdate is off so that frames don't add copies of their own.
  clone->fadeInTime = 2;
  clone->currentFadeInTime = 1;
  clone->fadeDeltaTime = 0;
  clone->DoLateUpdate();
  // Halfway between the camera's own 60 and the other's 20.
  CHECK(clone->M_Camera->fieldOfView == 40);
  clone->F_Camera = nullptr;
  clone->fadeInTime = 0;
  clone->DoLateUpdate();
  // The first call moved x halfway from 0 to 8. The second, without a source camera and with a
  // fade time of zero, must leave it at 4.
  CHECK(clone->object().position().x == 4);
}

TEST_CASE_FIXTURE(Props, "segments start a while after the fight, and stop with the fight or with the watched segment") {
  const Kept fight{FightHub::gameRunning};
  FightHub::gameRunning = false;
  // stopByIndex names index 0, which is the SceneController on this same object, so the segment
  // watches itself.
  const auto segment = set<SceneController>("{components: {SceneController: {index: 0, isActive: true}, SceneControllerSimple: "
                                            "{autoStart: true, autoStop: true, autoStartWaitTime: 1, stopByIndex: 0}}}");
  // The comma operator runs the steps first and then returns the flag as it stands after them.
  const auto runsAfter = [](int count) { return steps(count), SceneControllerManager::I()->isRun; };
  CHECK_FALSE(runsAfter(40));
  FightHub::gameRunning = true;
  // The one-second wait counts from the start of the fight. Had the 40 steps before it counted,
  // the segment would be running already; it starts between steps 25 and 35 of the fight.
  CHECK_FALSE(runsAfter(25));
  CHECK(runsAfter(10));
  // doctest runs the whole test case again for each subcase, so each way of stopping begins with a
  // running segment and ends at the check below.
  SUBCASE("the fight stops") { FightHub::gameRunning = false; }
  SUBCASE("the watched segment stops") { segment->isActive = false; }
  CHECK_FALSE(runsAfter(1));
}

TEST_CASE_FIXTURE(Props, "a figure's shine is laid over it once, however often it is hit, and goes") {
  const auto shine = set<CharacterHitShineEffect>(
      "{components: {MeshRenderer: {}, CharacterHitShineEffect: {useMaterial: true, redShineMaterial: {shader: Shine}}}}");
  // A reference to the live list, not a copy, so the later checks see materials being added and
  // removed.
  const auto& materials = shine->object().get<Visible>()->materials;
  shine->InitHitShineMaterial();
  shine->ShowRedShineEffect();
  shine->ShowRedShineEffect();
  steps(3);
  // One material of the figure's own plus one shine, although two hits were shown. REQUIRE ends
  // the test here if the count is wrong, before back() is read as the shine.
  REQUIRE(materials.size() == 2);
  CHECK(materials.back()->GetFloat("_AllPower") > .5f);
  steps(10);
  CHECK(materials.size() == 1);
}

TEST_CASE_FIXTURE(Props, "surfaces scroll, fit their pattern and end, each on a material of its own") {
  const auto cloud = set("{components: {MeshRenderer: {}, BaseMaterial: {life: 2, UVSpeed: [0, 1]}}}");
  const auto river = set("{components: {MeshRenderer: {}, LoopUV: {loopTime: 0.8}}}");
  const auto lake = set("{scale: [4, 2, 1], components: {MeshRenderer: {}, MainRoleToShader: {}}}");
  const auto card = set("{components: {Image: {}, CardDissol: {trans: lever}}, children: [{name: lever, scale: [0.25, 1, 1]}]}");
  steps(30);
  CHECK(materialOf(cloud).mainTextureOffset.y == Approx(1).epsilon(.05));
  // One second at a loop time of 0.8 is 1.25 loops, and the whole loop drops out, leaving 0.25.
  CHECK(materialOf(river).mainTextureOffset.x == Approx(.25).epsilon(.1));
  CHECK(materialOf(lake).mainTextureScale == Vec2{4, 2});
  // The shared plain material must be untouched; if scrolling wrote to it, other objects using it
  // would move too.
  CHECK(Material::plain()->mainTextureOffset == Vec2());
  // The alpha is what the lever's x scale leaves of one: 1 - 0.25.
  CHECK(card->box->alpha == .75f);
  steps(35);
  // After 65 steps, a little over two seconds, the life of 2 has run out and the object is
  // destroyed.
  CHECK_FALSE(cloud);
}

TEST_CASE_FIXTURE(Props, "an effect's parts end, look at their target, whirl, and have a shadow only while they are visible") {
  const auto brief = set("{components: {DestroyScript: {}}}");
  const auto sign = set("{components: {LookAt: {lockY: true}}}");
  sign->get<LookAt>()->target = set("{position: [5, 9, 0]}");
  // With a rate of 0 the system emits nothing by itself, so the particle pushed in by hand below
  // is the one at index 0.
  const auto whirl = set<Particles>("{rotation: [0, 0, 30], components: {Particles: {rate: 0, life: 9}, Vortex: {}, FixRotation: {}}}");
  const auto tree = set("{components: {ProjectorShadowLOD: {linkRenders: [crown]}}, children: [{name: shadow}, "
                        "{name: crown, components: {MeshRenderer: {}}}]}");
  steps(1);
  whirl->all.push_back({{1, 0, 0}, {}, 0, 0});
  steps(20);
  CHECK_FALSE(brief);
  // The target is at height 9, but lockY ignores the height, so the sign turns flat towards +x.
  CHECK(near(sign->world().rotation * space::forward, space::right));
  CHECK(*whirl->startTurn == Approx(30));
  CHECK(whirl->all.at(0).at.y < -.4f);
  CHECK(tree->child("shadow")->activeSelf());
  // Moves the tree so far aside that its crown, the linked renderer, leaves the view.
  tree->setPosition({50, 0, 0});
  steps(1);
  CHECK_FALSE(tree->child("shadow")->activeSelf());
}

TEST_CASE_FIXTURE(Props, "effects wait for their turn, go on to their next state, and can play through slow motion") {
  const auto sparks = set<Particles>("{components: {Particles: {loop: false, first: 5}, WaitRePlay: {m_WaitTime: 1, m_Particle: true}}}");
  const auto gate = set<Animator>("{components: {Animator: {animation: {start: Shut, states: [{name: Shut, clip: {length: 9}}, "
                                  "{name: Open, clip: {length: 9}}]}}, WaitPlayNextState: {state: Shut, nextState: Open, offset: 0}}}");
  // At 25 steps the one-second wait isn't over; at 35 it is. The gate opens in the same span, long
  // before Shut's nine-second clip could end.
  steps(25);
  CHECK(sparks->count() == 0);
  CHECK(gate->is("Shut"));
  steps(10);
  CHECK(sparks->count() >= 5);
  CHECK(gate->is("Open"));

  gate->Play("Open");
  AnimatorUnScaledTime::Add(&gate->object());
  gate->object().add<AnimationTimeScale>()->SetTime(0);
  steps(27);
  // The 27 steps are 0.9 s, a tenth of the nine-second clip. The animator gets there although the
  // loop's time scale is almost zero.
  CHECK(gate->normalizedTime() == Approx(.1).epsilon(.02));
  CHECK(loop.scale < .001);
}

TEST_CASE_FIXTURE(Props, "a mark over the world follows its target until it is reset") {
  const auto mark = create("mark")->add<WorldPointToRectangleController>();
  mark->SetPosition(Camera::main(), nullptr, set("{position: [2, 0, 0]}"));
  mark->SetPosition(Camera::main(), nullptr, Vec3(-2, 0, 0));
  // The target at x = 2 wins over the point passed later: 640 + 2 * 100 = 840. After Reset the
  // point counts, and -2 gives 440.
  CHECK(mark->object().local.position.x == Approx(840));
  mark->Reset();
  mark->SetPosition(Camera::main(), nullptr, Vec3(-2, 0, 0));
  CHECK(mark->object().local.position.x == Approx(440));
}

TEST_CASE_FIXTURE(Props, "a hero's card has the hero's picture, and hides the career") {
  const auto card = set<HeroPetCardInfo>("{components: {HeroPetCardInfo: {}}, children: [{name: img_petCard, components: {Image: {}}},"
                                         " {name: img_career, components: {Image: {}}}, {name: img_quality, components: {Image: {}}}]}");
  card->Data(HeroTables::ListBaseAll.find(1003));
  CHECK(pictureAbout(card->img_petCard->picture));
  CHECK_FALSE(card->img_career->object().activeSelf());
}

TEST_CASE_FIXTURE(Props, "an effect's marked parts take its layer, and its sparks take the shape of the part that they name") {
  const auto effect = set<EffectController>(
      "{components: {EffectController: {hasCustomLayer: true}, DynamicParticleShapeSet: {renderNames: [blade], particleSystems: [glow]}},"
      " children: [{name: glow, components: {Particles: {}, CustomLayerSet: {}}}]}");
  const Ref<Particles> glow = effect->object().getBelow<Particles>();
  effect->SetLayer(12);
  // The root keeps layer 0; the child with CustomLayerSet takes 12.
  CHECK(std::vector{effect->object().layer, glow->object().layer} == std::vector{0, 12});
  const auto sword = set("{children: [{name: hilt, components: {MeshRenderer: {}}}, {name: long_blade, components: {MeshRenderer: {}}}]}");
  glow->onFigure = true;
  effect->object().get<DynamicParticleShapeSet>()->ParticleShapeSet(sword);
  // The listed name "blade" matches as a part of "long_blade", and the hilt is passed over
  // although it comes first.
  CHECK(glow->shape->object().name == "long_blade");
}

TEST_CASE_FIXTURE(Props, "a weapon's skinned piece becomes the character's own, and goes when the weapon is taken off") {
  const auto dresser = set<DressUpController>("{components: {M_MountPoints: {}, DressUpController: {}}}");
  dresser->changeWeapon(set("{children: [{name: glove, components: {M_SkinItem: {skinItemName: weapon_glove}}}]}"));
  steps(1);
  CHECK(dresser->object().child("glove"));
  dresser->revertDressOne(4);
  // Checked without a step in between, so the piece must be gone from the character as soon as the
  // call returns.
  CHECK_FALSE(dresser->object().child("glove"));
}

TEST_CASE("a fitted camera sees as wide as before on a wider screen, and doesn't shrink from frame to frame") {
  // This test makes its own stage because the result depends on the screen's width.
  Stage stage(1560, 720, Painter::Target::none);
  const auto once = Props::set<Camera>("{components: {Camera: {}, CameraResolution: {}}}");
  const auto always = Props::set<Camera>("{components: {Camera: {}, CameraResolutionUpdate: {}}}");
  stage.settle();
  // The default 60 is narrowed by the ratio of widths: 60 * 1280 / 1560 = 49.2308.
  CHECK(once->fieldOfView == Approx(49.2308));
  CHECK(always->fieldOfView == Approx(49.2308));
  once->fieldOfView = always->fieldOfView = 30;
  stage.settle();
  CHECK(once->fieldOfView == 30);
  // The per-frame version takes the new 30 as its base and fits it: 30 * 1280 / 1560 = 24.6.
  // Fitting its own result again on later frames would make the angle ever smaller.
  CHECK(always->fieldOfView == Approx(49.2308 / 2));
}
