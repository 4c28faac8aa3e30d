// Sets a fighter's properties from the record, and requests the life bar and cool-downs from the HUD.
#include "battle/units/Character.h"

#include "battle/buffs/BuffController.h"
#include "battle/hits/moves.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/messages.h"
#include "battle/records/CharacterInfo.h"
#include "battle/session/neighbours.h"
#include "data/heroes/User_pet.h"
#include "engine/core/log.h"
#include "engine/io/hash.h"
#include "engine/world/label.h"

// Works in two stages: the id, the formation order and characterInfo are set up even when data is
// null, while the name and the starting buffs need a record. InitCharacterData has run by the time
// the buffs are added.
void Character::InitCharacterProperty(const Ref<FightDataVo>& data) {
  guid = ::guid();
  if (!leader) formationOrder = 2;
  if (characterInfo) characterInfo->InitCharacterData(data);
  if (!data) return;
  SetNameUI(data->nameInfo);
  addStartingBuffs(*data);
}

// Goes through the skills' buffs first, then the passive ones, and adds the grow-change buff last.
// A skill that has no us, or is marked useless, contributes nothing.
void Character::addStartingBuffs(FightDataVo& data) {
  constexpr SourceType source = SourceType::Skill | SourceType::Passive;
  constexpr int byAttack = 1, bySkill = 2, whenHurt = 4;
  for (const auto& [key, skill] : data.skills) {
    if (!skill->us || skill->useless) continue;
    for (const Ref<User_skill_buff>& skillBuff : skill->us->UserSkillBuffs()) {
      const Ref<Base_skill_buff> row = skillBuff->BaseSkillBuff();
      if (!row) {
        logError("base_skill_buff没有这条数据:" + text(skillBuff->bid));
        continue;
      }
      // Lists the buff in the record only if its row names this skill's key and it isn't listed
      // yet, so running over the same record twice adds no duplicates.
      if (std::ranges::count(split(row->skill), key) && !std::ranges::count(data.skillBuffs.all, Ref<Object>(skillBuff)))
        data.skillBuffs.add(skillBuff);
      // Only a row with trigger 0 takes effect at the start. A skill with a nonzero type passes 2,
      // one with type 0 passes 1.
      if (row->trigger == 0) buff->AddBuff(this, skill->bs()->type ? bySkill : byAttack, source, skillBuff, nullptr, true);
    }
  }
  // Passive buffs with trigger 4 are left out here. One without a base row is skipped too, with no
  // log entry.
  for (const Ref<User_skill_buff>& passive : data.passiveBuffs)
    if (passive->BaseSkillBuff() && passive->BaseSkillBuff()->trigger != whenHurt) buff->AddBuff(this, bySkill, source, passive);
  BattleUtility::AddGrowChangeBuff(this, this, nullptr, source, BuffType::Passive);
}

// Falls back to 0 if the record, its pet or the pet's BGrow row is missing.
void Character::InitCharacterQuality(const Ref<FightDataVo>& data) {
  quality = data && data->userPet && data->userPet->BGrow() ? data->userPet->BGrow()->star_type : 0;
}

// Calls UseMove for the moves with a cool-down above 0, without casting them. The move set and
// characterInfo must exist by now.
void Character::SetSkillCd() {
  for (const Ref<MoveInfo>& move : moveSetScript()->moves)
    if (characterInfo->GetCD(move->moveName) > 0) characterInfo->UseMove(move->moveName);
}

// An empty name leaves the old text in place. The label is looked up below this object once and
// then kept. Setting a name also hides the label, so SetNameUiActive(true) has to come afterwards.
void Character::SetNameUI(const std::string& name) {
  if (name.empty()) return;
  if (!nameUI) nameUI = object().getBelow<Label>();
  if (!nameUI) return;
  nameUI->text = name;
  SetNameUiActive(false);
}

// Shows the name close above the life bar, whatever the fighter's size.
void Character::SetNameUiActive(bool active) {
  show(nameUI, active);
  if (active && nameUI && boodTr()) nameUI->object().setPosition(boodTr()->position() + Vec3(0, .2f, 0));
}

// Works for any message type that has an owner and a followTransform.
template <class Request> static void askHud(std::string_view id, Character* owner, const Ref<SceneObject>& anchor) {
  const Ref<Request> request = make<Request>();
  request->owner = owner;
  request->followTransform = anchor;
  messages.send(id, request);
}

// Sends nothing once bloodInfo is set. InitCdIndo has no such check and sends a request on each
// call after initialization.
void Character::InitBloodInfo() {
  if (IsInitialize && !bloodInfo) askHud<CreateBloodMessage>(ConstUtility::MESSAGEBLOODCREATE, this, boodTr());
}

void Character::InitCdIndo() {
  if (IsInitialize) askHud<CreateCdMessage>(ConstUtility::MESSAGECDCREATE, this, cdTr());
}

// The database is loaded first because its first actor takes precedence. Without a database the
// given name is used, and if that is empty, the character's own.
void Character::InitializeBaseDialogue(const std::string& name) {
  if (!characterInfo) return;
  characterInfo->InitializeDialogueDatabase(name);
  if (characterInfo->dialogueDatabase) actorName = plots().firstActor(characterInfo->dialogueDatabase);
  else actorName = name.empty() ? characterInfo->characterName : name;
}

// Values are read by position, 0 to 10, so the sender must keep this order. A shorter list changes
// nothing, as the size is tested before the first value is applied.
void Character::NetRPC_InitCharacterProperty(const Json& data) {
  if (data.size() < 11 || !characterInfo) return logError("a fighter's properties are incomplete");
  LifePoints(as<float>(data[0]));
  currentLifePoints(as<float>(data[1]));
  gaugePointsMax(as<float>(data[2]));
  currentGaugePoints(as<float>(data[3]));
  HitRecover(as<int>(data[4]));
  currentHitRecover(as<float>(data[5]));
  SetNameUI(data[6].text());
  object().tag = data[7].text();
  characterInfo->PortraitName(data[8].text());
  characterInfo->HpNumber(as<int>(data[9]));
  scale(as<float>(data[10], 1));
}

std::string Character::StageObjectName() const { return characterInfo ? characterInfo->characterName : ""; }

// The tolerance grows with the maximum: at 100 points the gap must be under 0.0001. A maximum
// below 1 never counts as full.
bool Character::HasRageFull() const {
  return ragePoint() >= 1 && std::abs(currentRagePoint() - float(ragePoint())) < 1e-6f * float(ragePoint());
}

// 150 of 100 gives 1, and a maximum of 0 gives 0 instead of a division by zero.
static float shareOf(float now, float most) { return most > 0 ? std::min(now / most, 1.f) : 0; }
float Character::GetHpPercent() const { return IsDied ? 0 : shareOf(currentLifePoints(), LifePoints()); }
float Character::GetMpPercent() const { return IsDied ? 0 : shareOf(currentGaugePoints(), gaugePointsMax()); }

// Takes over the current amounts only; this fighter's maximums stay as they are.
void Character::CopyProperty(const Ref<Character>& other) {
  if (!other) return;
  currentLifePoints(other->currentLifePoints());
  currentGaugePoints(other->currentGaugePoints());
  currentRagePoint(other->currentRagePoint());
}
