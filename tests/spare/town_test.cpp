// Parts of the town and its pages that the game doesn't use yet.
#include "data/stages/selection.h"
#include "engine/motion/animator.h"
#include "engine/scene/template.h"
#include "engine/world/camera.h"
#include "engine/world/trail.h"
#include "features/missions/town/buttons.h"
#include "features/skills/hero/widgets.h"
#include "spare/missions/parts.h"
#include "spare/skills/HeroSkillInfo.h"
#include "spare/stages/CopyFightInfo.h"
#include "spare/town/BodyPart.h"
#include "tests/game.h"
#include "ui/views/templates.h"

using doctest::Approx;

TEST_CASE("a figure of many layers wears what a dress has pictures for, and gets its own back") {
  Stage stage(1280, 720, Painter::Target::none);
  const Kept kept{pictureAbout};
  // Says which pictures exist: the robe has a body and one picture for both halves of the cloak,
  // but none for legs or head. The JSON is static because a pointer to it is returned.
  pictureAbout = [](std::string_view name) {
    static const Json about = Json::parse(R"({"kind": "icon", "size": [9, 9]})");
    return name == "icon/dressrole/robe/body" || name == "icon/dressrole/robe/cloakLR" ? &about : nullptr;
  };
  // Kept inactive until its layers are assigned, so that the components find them when they start.
  const Ref<SceneObject> figure = create("figure", nullptr, false);
  const auto layer = [&](const char* name) {
    const Ref<SpriteView> made = create(name, figure)->add<SpriteView>();
    made->picture = std::string("own/") + name;
    return made;
  };
  const Ref<town::BodyPart> parts = figure->add<town::BodyPart>();
  parts->body = layer("body");
  parts->leg_left = layer("leg");
  parts->cloakLeft = layer("cloakL");
  parts->cloakRight = layer("cloakR");
  parts->head = layer("head");
  const Ref<town::RendererOrder> order = figure->add<town::RendererOrder>();
  figure->setActive(true);

  // The name is put into lower case for the path. A layer without a picture is treated by its
  // kind: the leg is hidden, while the head keeps its own.
  parts->changeBody("Robe");
  parts->LoadComplete();
  CHECK(parts->body->picture == "icon/dressrole/robe/body");
  CHECK(parts->cloakRight->picture == "icon/dressrole/robe/cloakLR");
  CHECK_FALSE(parts->leg_left->enabled());
  CHECK(parts->head->picture == "own/head");

  // Four kinds of dress, each with nothing worn. With true this changes nothing; with false the
  // figure's own pictures return and the leg is shown again.
  const DressMap nothing{{1, ""}, {2, ""}, {3, ""}, {4, ""}};
  parts->changeDress(nothing, true);  // in the shop the figure keeps what it tries on
  CHECK(parts->body->picture == "icon/dressrole/robe/body");
  parts->changeDress(nothing, false);
  CHECK(parts->body->picture == "own/body");
  CHECK(parts->leg_left->enabled());

  order->SetOrder(7);
  // An order set for the figure as a whole arrives at its single layers.
  CHECK(parts->cloakLeft->order == 7);
}

TEST_CASE("a sign turns to the camera upright, a panel pops in, and trails start again") {
  Stage stage(1280, 720, Painter::Target::none);
  const Ref<SceneObject> eye = build(parseYaml("{position: [0, 5, -10], components: {Camera: {}}}"));
  const Ref<SceneObject> sign = build(parseYaml("{components: {ItemLookAtMainCamera: {}}}"));
  stage.settle();
  // The camera is 5 higher than the sign, so a sign that simply looked at it would be tilted. Only
  // the turn about the upright axis is wanted.
  CHECK(std::abs(sign->local.rotation.euler().x) < .01f);
  const float ahead = sign->local.rotation.euler().y;
  eye->setPosition({10, 5, 0});
  stage.settle();
  // The camera went a quarter of the way round. The remainder takes out full turns, so that a
  // difference of 270 degrees counts as 90 too.
  CHECK(std::abs(std::remainder(sign->local.rotation.euler().y - ahead, 360.f)) == Approx(90));

  const Ref<Box> panel = put<Box>(*container(Layer::Front)->box, "panel");
  panel->object().add(*Type::find("PanelShowAnimation"));
  // A single short step catches the panel at its beginning, when it is still faint and larger than
  // its final size. After another 0.6 s both have reached 1.
  loop.step(.02);
  CHECK(panel->alpha < .5f);
  CHECK(panel->object().local.scale.x > 1.1f);
  stage.wait(.6);
  CHECK(panel->alpha == 1);
  CHECK(panel->object().local.scale.x == Approx(1));

  const Ref<SceneObject> sword =
      build(parseYaml("{components: {XWeaponTrailDemo: {ProTrailShort: edge}}, children: [{name: edge, components: {Trail: {}}}]}"));
  const Ref<Trail> edge = sword->getBelow<Trail>();
  // The trail is switched off before the scene first settles, so it is the sword's component that
  // has switched it on again.
  edge->enable(false);
  stage.settle();
  CHECK(edge->enabled());
}

TEST_CASE("a townsman's gesture hides its picture when it is over") {
  Stage stage(1280, 720, Painter::Target::none);
  const Ref<SceneObject> man = create("man");
  const Ref<missions::NpcAnimation> gesture = man->add<missions::NpcAnimation>();
  gesture->animation = man->add<Animator>();
  gesture->animation->animation = make<Animation>();
  AnimationState wave;
  // Both names have to agree, since the gesture finds its state by playName.
  wave.name = gesture->playName = "Wave";
  wave.length = .4f;
  // The event at 0.3 s is what hides the hand. The checks lie on either side of it, at 0.1 and 0.5
  // s.
  wave.events = {{.3f, "playComplete", {}}};
  gesture->animation->animation->states = {wave};
  gesture->parentObj = create("hand", man, false);
  gesture->startAction();
  stage.wait(.1);
  CHECK(gesture->parentObj->active());
  stage.wait(.4);
  CHECK_FALSE(gesture->parentObj->active());
}

TEST_CASE("parts open a view by its name, close the page of bonds, and describe a stage outside its fight") {
  Game game({.level = 30, .target = Painter::Target::none});
  const Ref<Component> opener = create("opener")->add(*Type::find("BtnOpenViewName"));
  // The argument is passed by its address with a count of 1, so it has to live until the call is
  // over.
  const Any name{std::string("StrongToJump")};
  call(*opener, "OnClickOpen", {&name, 1});
  game.play("wait StrongToJump");
  game.play("close StrongToJump");

  game.play("open HeroPanel_Fetter");
  game.play("step 1");
  REQUIRE(UIViewManager::HasPanelActiv("HeroPanel_Fetter"));
  // This component isn't part of the page it closes: it sits on an object made just for the click,
  // and the page must still go away.
  create("closer")->add<skills::HeroSkillInfo>()->ClickClose();
  game.play("gone HeroPanel_Fetter");

  const Ref<Base_copy> row = Base_copy::table.find(101);
  const Ref<story::CopyFightInfo> page = putPart<story::CopyFightInfo>(container(Layer::Front));
  // The page gets its data directly, without a fight running, and takes name and gold from the
  // table's row.
  page->setData(CopySelectChapterVO(row));
  CHECK(page->txtCopyName->text.starts_with(row->label()));
  CHECK(page->text_reward_gold->text.find(text(row->gold)) != std::string::npos);
}
