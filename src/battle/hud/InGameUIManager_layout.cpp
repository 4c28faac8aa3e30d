// The HUD's layout: both sides in the upper corners, the clock between them, skill buttons over their heroes, and the rest on the wall.
#include "battle/hud/BattleWatcher.h"
#include "battle/hud/InGameUIManager.h"
#include "battle/hud/bars/BossBloodInfoController.h"
#include "battle/hud/panels/AutoAndSpeedController.h"
#include "battle/hud/panels/GameDataStatsUIController.h"
#include "battle/hud/touch/InGameCharacterControlManager.h"
#include "battle/hud/touch/InGameUI_SkillSelectController.h"
#include "battle/hud/touch/TouchAttackInvoke.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/session/GameInfo.h"
#include "engine/motion/animator.h"
#include "services/Language.h"
#include "ui/blocks/needs.h"
#include "ui/touch/M_TouchButton.h"
#include "ui/touch/M_TouchJoystick.h"
#include "ui/views/HearsBack.h"
#include "ui/views/shell.h"

// Builds the battle HUD's tree of boxes and keeps the handles that the rest of the manager works
// with. Furnish is the entry point: it puts three canvases, then lets helpers fill them with the
// touch field, the upper row, the skill buttons, the wall and the banners. The order matters,
// because furnishBack adds the control manager and the touch events that later steps look up on
// the same objects. Parts that depend on the state of the battle are put hidden, and the skill
// buttons stay unbound until SetAttackInfo gives them a hero.
static constexpr int heroButtons = 8, carPanels = 3;
static constexpr int hudOrder = -5;  // below every view

static Ref<Box> putInset(const Component& in, std::string name) { return hang(put<Inset>(in, std::move(name)), hangFull()); }

// Must run once for each manager: the skill buttons and the big role panels are appended to their
// lists without clearing them, so a second call would double both.
void InGameUIManager::Furnish() {
  const Ref<Canvas> canvas = object().getOrAdd<Canvas>();
  canvas->order = hudOrder;
  backCanvas = putLayer(*canvas, "backCanvas");
  centerCanvas = putLayer(*canvas, "centerCanvas");
  frontCanvas = putLayer(*canvas, "frontCanvas");
  // Has to come before furnishWall and before the click handler at the end, since both use
  // components that this call adds.
  furnishBack();

  bloodUIInfo.parent = cduiinfo.parent = objectOf(putLayer(*centerCanvas, "Bars"));
  // Declarators are initialised from left to right, so `top` can already be put into `main`.
  const Ref<Box> main = putLayer(*centerCanvas, "MainUI"), top = putInset(*main, "TopUI"), numbers = putLayer(*centerCanvas, "TipUI");
  MainUI = objectOf(main);
  TopUI = objectOf(top);
  TipUI = hitNumberInfo.parent = objectOf(numbers);
  // The hit numbers are only for looking at, so touches pass through their layer to the buttons
  // and the field.
  numbers->blocksTouches = false;
  furnishTop(*top);
  // The loop index becomes both the trigger's Slot and the index in attackInfos. AsyncInvokeAttack
  // relies on the two being equal when it looks up the button of a slot.
  for (int slot = 0; slot < heroButtons; ++slot) attackInfos.push_back(putSkillButton(*main, "Skill_" + text(slot), 80, slot));
  furnishWall(*putInset(*main, "Wall"));

  furnishBanners(*putLayer(*frontCanvas, "Banners"));
  skillSelectController = hang(putSkillSelector(*frontCanvas), hangFull());
  const Ref<Box> panels = putLayer(*frontCanvas, "Panels");
  FightResultUI = objectOf(putLayer(*panels, "FightResultUI"));
  autoAndSpeedController = hang(put<AutoAndSpeedController>(*panels, "AutoAndSpeed"), hangFull());
  gameDataStatsUIController = hang(put<GameDataStatsUIController>(*panels, "GameDataStats"), hangFull());
  topBg = putGround(*frontCanvas, "topBg", "", theme::brassPale);
  topBg->alpha = 0;
  const Ref<Cue> black = putCue(*frontCanvas, "blackTransitionUI", "blink");
  putGround(*black, "black", "", theme::night);
  blackTransitionUI = black->object().get<Animator>();

  const Ref<BattleWatcher> watcher = object().add<BattleWatcher>();
  // Done near the end, so that the watcher receives a manager whose widgets exist.
  watcher->furnish(*this);
  // Finds the TouchEvents that furnishBack added to the field. Clicks go to the watcher's
  // selection, while drags on the same component move the camera.
  backCanvas->object().getBelow<TouchEvents>()->onClick.add(watcher.get(), &BattleWatcher::select);
}

Ref<InGameUI_SkillSelectController> InGameUIManager::putSkillSelector(const Box& in) {
  return put<InGameUI_SkillSelectController>(in, "SkillSelect");
}

void InGameUIManager::furnishBack() {
  const Ref<TouchArea> field = hang(put<TouchArea>(*backCanvas, "field"), hangFull());
  const Ref<TouchEvents> touches = field->object().add<TouchEvents>();
  touches->onDrag.add(this, &InGameUIManager::OnCameraDrag);
  // The control manager lives on the HUD's own object, where furnishWall fetches it again to
  // connect the strike button and the joystick.
  object().add<InGameCharacterControlManager>()->listenTo(*touches);
  const Ref<Ground> shade = hang(putGround(*backCanvas, "shade", "", Colour(theme::night, .55f)), hangWide(0), 0, 150);
  // The second tint is the same colour with zero alpha, so the band fades out without changing
  // hue.
  shade->tint2 = Colour(theme::night, 0);
  wall = hang(putGround(*backCanvas, "wall", "wall"), hangWide(1), 0, 102);
}

// --- the upper row

InGameUIManager::RoleInfo InGameUIManager::putRoleInfo(const Box& in, std::string name, const Hang& where, bool isEnemy) {
  const Ref<Box> root = hang(put<Box>(in, std::move(name)), where, 384, 72);
  // One routine builds both sides by mirroring. For the enemy, `outer` is 1 and `inwards` is -1,
  // so the words hang 84 to the left of the panel's right edge; for the player's side they hang 84
  // to the right of its left edge.
  const float outer = isEnemy, inner = !isEnemy, inwards = isEnemy ? -1 : 1;
  RoleInfo panel;
  panel.root = objectOf(root);
  panel.iconImage = putHead(*root, "IconImage", hangAt(outer, 0), 72, isEnemy ? 0x4597DF : 0xEE9030, isEnemy ? "death-skull" : "shield");
  panel.iconImage->flip = isEnemy;
  show(panel.iconImage, false);
  // Put beside the portrait, in its parent box, because the portrait itself was just hidden and
  // would hide the level with it.
  panel.lvText = putLabel(*panel.iconImage->parentBox(), "LvText", theme::outlined(theme::number(20, 22), 2), hangAt(.5f, 1, 0, 6));

  const Ref<Flow> words = hang(putRow(*root, "words", 12), hangAt(outer, 0, inwards * 84, 4), 300, 32);
  words->spread = true;
  panel.nameText = putText(*words, "NameText", overScene(theme::title(24, 32)), 1, outer);
  panel.nameText->keep = true;
  panel.percentText = putText(*words, "percent", overScene(theme::number(24, 32)), 1, inner);
  panel.percentText->wish.w = 70;
  panel.percentText->keep = true;
  // Rows are filled from left to right. Moving the percentage to the front keeps the enemy's name
  // at the outer edge and the number towards the middle, as a mirror image of the player's side.
  if (isEnemy) panel.percentText->object().setIndex(0);

  const Ref<Flow> bars = hang(putRow(*root, "bars", 4), hangAt(outer, 0, inwards * 84, 40), 300, 26);
  panel.hpSlider = put<LifeBar>(*bars, "HP");
  panel.hpSlider->kind = isEnemy ? "enemy" : "own";
  // The health bar grows into what the shield bar leaves of the row's 300. The shield bar has a
  // fixed width of 120 and starts hidden.
  panel.hpSlider->wish.grow = 1;
  panel.hpSlider->wish.h = 26;
  panel.hpSlider->value = 1;
  panel.hpText = putLabel(*panel.hpSlider, "HpText", theme::outlined(theme::number(20, 24), 2), hangWide(.5f));
  panel.buffHpSlider = put<LifeBar>(*bars, "BuffHp");
  panel.buffHpSlider->kind = "shield";
  panel.buffHpSlider->wish.w = 120;
  panel.buffHpSlider->wish.h = 26;
  panel.buffHpText = putLabel(*panel.buffHpSlider, "text", theme::outlined(theme::number(20, 24), 2), hangAt(.5f, .5f));
  show(panel.buffHpSlider, false);
  return panel;
}

void InGameUIManager::furnishTop(const Box& top) {
  for (int i = 0; i < carPanels; ++i) {
    // Panels are 72 high and start 82 apart, at 14, 96 and 178, which leaves 10 between
    // neighbours.
    roleInfoBig.push_back(putRoleInfo(top, "RoleInfoBig" + text(i), hangAt(0, 0, 0, 14 + 82 * float(i)), false));
    show(roleInfoBig.back().root, false);
  }
  // The enemy has one panel, and its handles are copied into gameInfo field by field instead of
  // joining roleInfoBig. The shift of 84 makes room for the pause button: that one is 72 wide and
  // moved 4 outwards, so it ends 68 from the edge and 16 remain between them.
  const RoleInfo foe = putRoleInfo(top, "EnemyInfo", hangAt(1, 0, -84, 14), true);
  gameInfo.levelNameText = foe.nameText;
  gameInfo.levelText = foe.lvText;
  gameInfo.iconImage = foe.iconImage;
  gameInfo.opAllHpText = foe.hpText;
  gameInfo.opAllHpSlider = foe.hpSlider;
  gameInfo.opPercentText = foe.percentText;
  gameInfo.hpBuffSlider = foe.buffHpSlider;
  gameInfo.txtHpBuff = foe.buffHpText;

  const Ref<Pennant> cloth = hang(put<Pennant>(top, "Clock"), hangAt(.5f, 0), 156, 92);
  const Ref<Text> time = putLabel(*cloth, "time", theme::number(36, 40, theme::onCloth), {{.5f, 0}, {.5f, 0}, {.5f, .5f}, 0, 26});
  gameInfo.gameRunningTimeInfos = {{objectOf(time), time}};
  gameInfo.clock = objectOf(cloth);
  gameInfo.waveText = putLabel(*cloth, "wave", theme::outlined(theme::strong(20, 24, theme::onCloth), 1), hangAt(.5f, 0, 0, 44));
  gameInfo.gameFPSText = putLabel(top, "fps", overScene(theme::number(20, 24)), hangAt(1, 0, 0, 92));

  btnPause = hang(putBareButton(top, "btnPause"), hangAt(1, 0, 4, 14), 72, 72);
  btnPause->ground = "seal";
  putSymbol(*btnPause, "pause-button", 34);
  btnPause->onClick.add(this, &InGameUIManager::PauseClick);
  // `unmet` is reached only in a teaching battle. In other battles the condition is true at once,
  // so nothing is told and the button works.
  needs(btnPause, this, [](bool tell) { return !isTeach() || unmet(tell, "Hud/noPause"); });
  // The back key shares the button's handler, but first asks goesOn().
  onBackKey(btnPause->object(), {this, [this] {
                                   if (goesOn()) PauseClick();
                                 }});

  const Ref<InGameComboManager> combo = object().add<InGameComboManager>();
  // The counter's right edge hangs 88 left of the centre. The clock is 156 wide, so it reaches 78
  // from the centre and 10 remain between the two. The counter can then grow to the left without
  // covering the clock.
  const Ref<Cue> counter = hang(putCue(top, "Combo", "pop"), {{.5f, 0}, {.5f, 0}, {1, 0}, -88, 14}, 76, 72);  // beside the clock
  counter->zoom = 1.35f;
  combo->animator = counter->object().get<Animator>();
  const Ref<Flow> hits = hang(putColumn(*counter, "hits", 0, .5f), hangWide(0));
  combo->text = putText(*hits, "count", overScene(theme::number(44, 44, theme::brassLight)), 1, .5f);
  putText(*hits, "word", overScene(theme::strong(22, 28)), 1, .5f, say("Hud/combo"));

  arrowPath = hang(putSymbol(top, "plain-arrow", 64), hangAt(.5f, .35f));
  show(arrowPath, false);
}

// --- skills, and the wall

InGameUIManager::AttackButtonInfo InGameUIManager::putSkillButton(const Box& in, std::string name, float size, int slot) {
  // The input axis for the button: slot 0 gives "1" and slot 7 gives "8", while a button with slot
  // -1 uses its own name, such as "Roll". This has to be worked out before the next line moves
  // `name` away.
  const std::string key = slot < 0 ? name : text(slot + 1);
  const Ref<Box> root = hang(put<Box>(in, std::move(name)), hangAt(0, 0), size, size);
  const Hang inside = hangFull(4, 4, 4, 4);
  AttackButtonInfo button;
  button.root = objectOf(root);
  // Unbound until SetAttackInfo finds a hero with a move for it; UpdateSkillButton skips such hero
  // buttons.
  button.isEnabled = false;

  const Ref<Ground> cooling = putGround(*root, "cd", "field");
  // Must stay a direct child of `cooling`, as the touch button must of its "press" layer.
  // UpdateSkillButton takes the parents of these two as the areas that it switches between.
  button.cdImage = hang(put<CoolingImage>(*cooling, "cdImage"), inside);
  putGround(*cooling, "line", "cell-line", theme::lineOf(theme::Quality::none));
  button.cdText = putLabel(*cooling, "cdText", theme::outlined(theme::number(size > 80 ? 36 : 28, 40), 2), hangAt(.5f, .5f));
  show(cooling, false);

  button.touchButton = hang(put<M_TouchButton>(*putLayer(*root, "press"), "button"), hangFull());
  button.touchButton->enableKeySimulation = true;
  button.touchButton->axis.name = key;
  putGround(*button.touchButton, "ground", "field");
  button.touchButton->rawImage = hang(put<Image>(*button.touchButton, "icon"), inside);
  putGround(*button.touchButton, "line", "cell-line", theme::brass);
  hang(put<ReadyMark>(*button.touchButton, "ready"), hangFull(2, 2, 2, 2));

  const Ref<TouchAttackInvoke> trigger = button.touchAttackInvoke = button.touchButton->object().add<TouchAttackInvoke>();
  trigger->Slot = slot;
  // A starting value that SetAttackInfo replaces with the name of the bound move.
  trigger->attackStr = "Skill1";
  trigger->defaultTexture = "symbols/crossed-swords";
  trigger->useCd = trigger->useMoveIcon = trigger->checkCanUse = true;
  trigger->scaleValue = .88f;
  trigger->scaleTime = 3;
  trigger->soundClickRes = "Click";
  button.touchButton->onDown.add(trigger.get(), &TouchAttackInvoke::AttackDown);
  button.touchButton->onUp.add(trigger.get(), &TouchAttackInvoke::AttackUp);

  // Negative insets let the flash reach half the button's size beyond each edge, so on a button of
  // 80 it measures 160 across.
  const Ref<Cue> flash = hang(putCue(*root, "cd_over", "flash"), hangFull(-size / 2, -size / 2, -size / 2, -size / 2));
  putGround(*flash, "glow", "glow", theme::brassPale);
  button.cdOverEffect = flash->object().get<Animator>();
  const Ref<Box> spin = putLayer(*root, "eft_bg");
  button.eft_bg = objectOf(spin);
  button.eft_img = hang(put<TurningImage>(*spin, "skill"), hangAt(.5f, .5f), size * .56f, size * .56f);
  show(spin, false);
  show(root, false);
  return button;
}

void InGameUIManager::furnishWall(const Box& wall) {
  const Ref<Flow> left = hang(putRow(wall, "Pace", 16), hangAt(0, 1, 0, -16));
  autoObj = putButton(*left, "autoObj", say("Hud/auto"), "plain");
  autoObj->wish.w = 132;
  autoObj->left = autoObj->right = 8;
  autoObj->onClick.add(this, &InGameUIManager::ClickAutoBtn);
  fastFightObj = putButton(*left, "fastFightObj", "×1", "plain");
  fastFightObj->wish.w = 96;
  fastFightObj->left = fastFightObj->right = 8;
  fastFightObj->onClick.add(this, &InGameUIManager::ClickFastClick);
  m_autoTip = objectOf(putText(*left, "autoTip", theme::text(24, 28, theme::ash), 1, 0, say("Hud/autoTip")));
  show(m_autoTip, false);

  const Ref<Box> help = hang(put<Box>(wall, "helpBtnsRect"), hangAt(1, 1, 0, -14), 230, 54);
  helpBtnsRect = objectOf(help);
  rallyBar = hang(put<Slider>(*help, "rally"), hangWide(1), 0, 24);
  putLabel(*help, "word", theme::text(24, 28, theme::ash), hangAt(0, 0), say("Hud/rally"))->leader = rallyBar;
  show(rallyBar, false);

  const Ref<Box> skills = hang(put<Box>(wall, "skillBtnsRect"), hangAt(1, 1, 0, -14), 372, 96);
  skillBtnsRect = objectOf(skills);
  // Slot -1 marks a button with a fixed place on the wall. SetAttackInfo doesn't move such a
  // button over its hero, so its hang is set here by hand.
  petSkillInfo = putSkillButton(*skills, "PetSkill", 96, -1);
  petSkillInfo.root->box->wish.hang = hangAt(1, 0);
  petSkillInfo.touchAttackInvoke->isPetSkill = true;
  petSkillBg = putHead(*petSkillInfo.root->box, "petSkillBg", hangAt(0, 1, -80, -12), 72, theme::brass, "horseshoe");
  // Builds a button with a fixed place and move. With a picture, the button keeps that picture
  // whatever skill is bound; without one, it takes the icon of the bound skill.
  const auto putOwn = [&skills](std::string name, float size, const Hang& where, std::string move, const std::string& picture) {
    const AttackButtonInfo button = putSkillButton(*skills, std::move(name), size, -1);
    button.root->box->wish.hang = where;
    button.touchAttackInvoke->attackStr = std::move(move);
    button.touchAttackInvoke->useMoveIcon = picture.empty();
    if (!picture.empty()) button.touchAttackInvoke->defaultTexture = picture;
    return button;
  };
  strikeInfo = putOwn("Strike", 96, hangAt(1, 0), "Attack1", "symbols/crossed-swords");
  // Offsets run leftwards with gaps of 12: 96 + 12 = 108, 108 + 80 + 12 = 200, 200 + 80 + 12 =
  // 292. The last button then ends at 372, the width of skillBtnsRect, so a change of one size
  // shifts the others and the box.
  rollInfo = putOwn("Roll", 80, hangAt(1, 0, -108, 10), "Roll", "symbols/dodging");
  // "Skill1" holds the place until SetAttackInfo writes the move that castBy picks for the
  // player's hero.
  ownSkillInfo = putOwn("OwnSkill", 80, hangAt(1, 0, -200, 10), "Skill1", "");
  rallyInfo = putOwn("RallyCall", 80, hangAt(1, 0, -292, 10), "AoYi1", "symbols/rally-the-troops");

  // Fetched, not added: furnishBack has put it on this object, and its listeners for touches must
  // belong to the same instance.
  const Ref<InGameCharacterControlManager> steering = object().get<InGameCharacterControlManager>();
  strikeInfo.touchButton->onPressed.add(steering.get(), &InGameCharacterControlManager::StrikeOn);
  const Ref<Box> stickPlace = hang(put<Box>(wall, "Stick"), hangAt(0, 1, 24, -116), 168, 168);
  joystick = hang(put<M_TouchJoystick>(*stickPlace, "joystick"), hangFull());
  joystick->joystickArea = M_TouchJoystick::Left;
  joystick->enableKeySimulation = true;
  joystick->onMoveStart.add(steering.get(), &InGameCharacterControlManager::OnMoveStart);
  joystick->onMoveSpeed.add(steering.get(), &InGameCharacterControlManager::OnMoveSpeed);
  joystick->onMoveEnd.add(steering.get(), &InGameCharacterControlManager::OnMoveEnd);
  const Ref<SelectTipController> marker = put<Box>(*stickPlace, "SelectTip")->object().add<SelectTipController>();
  marker->effect = objectOf(putSymbol(*marker, "plain-arrow", 28));
  // Hides the joystick's parent box, marker included. SetAttackInfo shows that same parent again
  // on foot, so the joystick must stay its direct child.
  show(stickPlace, false);
}

// --- banners

void InGameUIManager::furnishBanners(const Box& layer) {
  // Some banners are kept as objects to show or hide, others as the Animator that plays them; this
  // fetches the latter from the cue's object.
  const auto animatorOf = [](const Ref<Cue>& cue) { return cue->object().get<Animator>(); };
  warningTipUI = objectOf(putBanner(layer, "warningTipUI", say("Hud/warning"), theme::bad));
  exterminateUI = animatorOf(putBanner(layer, "exterminateUI", say("Hud/cleared"), theme::brassLight));
  animCrazyTime = animatorOf(putBanner(layer, "animCrazyTime", say("Hud/overtime"), theme::bad));
  const Ref<Cue> lastBlow = putBanner(layer, "finalKillEffect", say("Hud/finalBlow"), theme::brassLight);
  lastBlow->wish.hang.top += 60;  // below the lines that list kills
  finalKillEffect = objectOf(lastBlow);

  const Ref<Box> warning = putLayer(layer, "warningTip");
  gameInfo.warningTip = objectOf(warning);
  // Decides the text and the colour together, so that they can't disagree. It is read once, while
  // the HUD is built.
  const bool isWonByTime = GameInfo::descriptor().isWonByTime();
  const uint32_t colour = isWonByTime ? theme::good : theme::bad;
  putBanner(*warning, "banner", say(isWonByTime ? "Hud/holdOn" : "Hud/timeRunsOut"), colour);
  const Ref<Cue> count = hang(putCue(*warning, "count", "pop"), hangAt(.5f, 0, 0, 244), 120, 80);
  count->zoom = 1.6f;
  gameInfo.warningTipText = putLabel(*count, "text", overScene(theme::number(72, 80, colour)), hangAt(.5f, .5f));
  show(warning, false);

  const Ref<Cue> cinema = putCue(layer, "cinemaUI", "banner");
  cinemaUI = objectOf(cinema);
  // Two bars of 100, one along the upper edge and one along the lower.
  for (const float edge : {0.f, 1.f}) hang(putGround(*cinema, "bar", "", theme::night), hangWide(edge), 0, 100);

  const Ref<Cue> skill = hang(putCue(layer, "skillEffect", "banner"), hangAt(0, 0, 24, 130), 420, 96);
  skillEffect = objectOf(skill);
  skill->from = {-200, 0};
  putGround(*skill, "ground", "tip");
  putLabel(*skill, "text", theme::title(28, 32, theme::brassLight), hangAt(0, .5f, 112, 0));
  // ShowSkillInfoUI finds this image and the next by the names "Icon" and "Nation", and the label
  // as a Text below the cue. Renaming one, or adding a second Text, affects that method.
  hang(put<Image>(*skill, "Icon"), hangAt(0, .5f, 6, 0), 92, 88);
  hang(put<Image>(*skill, "Nation"), hangAt(1, .5f, -16, 0), 44, 44);
}
