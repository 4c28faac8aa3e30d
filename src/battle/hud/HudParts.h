// The widgets of the battle's screen, each group in the record of what it shows.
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
  // The clock, and the opponent's corner.
  struct LevelInfo {
    Ref<Text> levelNameText, levelText, opAllHpText, opPercentText, txtHpBuff, waveText;
    Ref<SceneObject> clock;  // the cloth under time and wave
    Ref<Image> iconImage;
    Ref<Slider> opAllHpSlider, hpBuffSlider;
    std::vector<GameRunningTimeInfo> gameRunningTimeInfos;
    bool showGamePingFPS = false;
    Ref<Text> gameFPSText, warningTipText;
    Ref<SceneObject> warningTip;
  };
  // The panel of one car.
  struct RoleInfo {
    bool enable = false;
    int roleIndex = -1, preRoleIndex = -1;  // whom it is for, and whose name it bears
    Ref<SceneObject> root;
    Ref<Image> iconImage;
    Ref<Text> lvText, nameText, hpText, percentText, buffHpText;
    Ref<Slider> hpSlider, buffHpSlider;
  };
  // One skill button.
  struct AttackButtonInfo {
    Ref<Character> character;
    bool isEnabled = true, isShow = true, isShowRotation = false;
    bool isNew = true;  // nobody has looked yet whether it is ready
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
