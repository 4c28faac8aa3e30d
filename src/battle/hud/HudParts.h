// The widgets of the battle's screen, in groups.
#pragma once
#include "battle/hud/widgets.h"

class Character;
class M_TouchButton;
class TouchAttackInvoke;

struct HudParts {
  struct GameRunningTimeInfo {
    Ref<SceneObject> root;
    Ref<Text> gameRunningTimeText;
  };
  // The clock, and the opponent's name and life.
  struct LevelInfo {
    Ref<Text> levelNameText, levelText, opAllHpText, opPercentText, txtHpBuff, waveText;
    Ref<SceneObject> clock;  // the pennant behind time and wave
    Ref<Image> iconImage;
    Ref<Slider> opAllHpSlider, hpBuffSlider;
    std::vector<GameRunningTimeInfo> gameRunningTimeInfos;
    bool showGamePingFPS = false;
    Ref<Text> gameFPSText, warningTipText;
    Ref<SceneObject> warningTip;
  };
  // The panel of a wagon or, on foot, of the player's hero.
  struct RoleInfo {
    bool enable = false;
    int roleIndex = -1, preRoleIndex = -1;  // index of its unit, and of the unit whose name it shows
    Ref<SceneObject> root;
    Ref<Image> iconImage;
    Ref<Text> lvText, nameText, hpText, percentText, buffHpText;
    Ref<Slider> hpSlider, buffHpSlider;
  };
  // One skill button.
  struct AttackButtonInfo {
    Ref<Character> character;
    bool isEnabled = true, isShow = true, isShowRotation = false;
    bool isNew = true;  // it got a new skill, and hasn't been updated since
    Ref<SceneObject> root, eft_bg;
    Ref<M_TouchButton> touchButton;
    Ref<TouchAttackInvoke> touchAttackInvoke;
    Ref<Image> cdImage;
    Ref<Text> cdText;
    Ref<Animator> cdOverEffect;
    Ref<TurningImage> eft_img;
    void SetRoot(bool value) const { show(root, value); }
    void Set_2dxFX_GrayScales(bool value) const;
  };
  struct BloodUIInfo {
    Ref<SceneObject> parent, normalBloodTemplate, normalSummonBloodTemplate, friendBloodTemplate, friendSummonBloodTemplate;
  };
  struct CdUIInfo {
    Ref<SceneObject> parent, cdTemplate;
  };
  struct HitNumberInfo {
    Ref<SceneObject> parent, critHit, physicHitMember, magicHitMember, normalHitMember, normalHitTypeAdd, normalHitTypeReduce, miss, addHp,
        Bloodsucking, Poisoning, bleed;
    std::vector<Ref<SceneObject>> templates() const;
  };
};
