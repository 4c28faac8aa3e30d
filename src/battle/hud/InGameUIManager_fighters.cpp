// What floats over the fighters: numbers, words and bars.
#include "battle/hud/InGameUIManager.h"
#include "battle/hud/bars/BloodInfoController.h"
#include "battle/hud/bars/HitNumberController.h"
#include "battle/manager/sides.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/messages.h"
#include "battle/units/kinds.h"
#include "framework/Util.h"
#include "services/Language.h"
#include "stage/effects/EffectManager.h"

using NumberTemplates = InGameUIManager::HitNumberInfo;

// Leaves out templates that are not set, so callers can use each entry without a check.
std::vector<Ref<SceneObject>> NumberTemplates::templates() const {
  std::vector all{critHit,      physicHitMember, magicHitMember, normalHitMember, normalHitTypeAdd, normalHitTypeReduce, miss, addHp,
                  Bloodsucking, Poisoning,       bleed};
  std::erase(all, nullptr);
  return all;
}

namespace {
// The parts of one floating text, which reads prefix, number, endfix. With no original there is
// nothing to copy, and OnHitNumber shows nothing.
struct Wording {
  Ref<SceneObject> original;
  std::string prefix, number, endfix = {};
  bool adds = false;  // the hit is added to the number shown a moment ago
};
}  // namespace

static std::string smallWord(const std::string& word) { return "<size=22>" + word + "</size>"; }

// The first case that fits wins, so the order matters: a critical hit with a positive typeHurtAdd
// is worded as critical, and a miss is a miss whatever else is set.
static Wording wordingOf(const HitInfoMessage& hit, const NumberTemplates& of) {
  using Type = HurtNumberType;
  const std::string amount = text(hit.hurt);
  const auto below = [](const std::string& word) { return "<br>" + smallWord(word); };
  // Despite the names, drained life is copied from the Poisoning template; the Bloodsucking
  // template serves the range of types further down. The colour opened in the prefix is closed in
  // the endfix, so both must be kept together.
  if (hit.numberType == Type::Bloodsucking) return {of.Poisoning, "<color=orange>-", amount, below(say("Hud/drained")) + "</color>", true};
  if (hit.numberType == Type::Poisoning) return {of.Poisoning, "-", amount, below(say("Hud/poisoned")), true};
  // A bleed of 0 is shown without a minus sign.
  if (hit.numberType == Type::bleed) return {of.bleed, hit.hurt > 0 ? "-" : "", amount, below(say("Hud/bleeding")), true};
  if (hit.numberType == Type::addHp) return {of.addHp, "+", amount, "", true};
  // Depends on the order of the enum's values: everything from Player up to, but not including,
  // Physic is shown as a bare amount, except types already handled above.
  if (hit.numberType >= Type::Player && hit.numberType < Type::Physic) return {of.Bloodsucking, "", amount};
  if (hit.miss) return {of.miss, "", say("Hud/miss")};
  if (hit.crit) return {of.critHit, smallWord(say("Hud/critical")) + "<br>", amount};
  if (hit.typeHurtAdd > 0) return {of.normalHitTypeAdd, "-", amount, below(say("Hud/weakSpot"))};

  const bool physical = hit.numberType == Type::Physic, magical = hit.numberType == Type::Magic;
  // Immune and weakened hits share a template chosen by the kind of damage. A physical hit of 120
  // with a negative typeHurtAdd reads as the shield symbol followed by -120.
  const Ref<SceneObject> resisted = physical ? of.physicHitMember : magical ? of.magicHitMember : of.normalHitMember;
  const std::string shield = physical ? "shield" : magical ? "magic-shield" : "shield-echoes";
  if (hit.isImmunity) return {resisted, "", say("Hud/immune")};
  if (hit.typeHurtAdd < 0) return {resisted, "<sprite name=symbols/" + shield + ">-", amount};
  // Ordinary hits use the normal template for every kind of damage, and quick successive ones are
  // summed.
  return {of.normalHitMember, "-", amount, "", true};
}

// Returns a number's sideways drift: away from the attacker.
static float driftOver(const Ref<BattleStageObject>& target) {
  // Runs from 0 to 1 inclusive in steps of a thousandth. Without a target, the drift may go either
  // way.
  const float share = float(randomBelow(1001)) / 1000;
  if (!target) return mix(-1, 1, share);
  const bool own = target->IsTag(StageObjectTag::Friend) || target->IsTag(StageObjectTag::Player);
  // At least half the full drift, so numbers clearly leave the fighter: a share of .5 gives .75,
  // or -.75 on the player's side.
  return mix(.5f, 1, share) * (own ? -1 : 1);
}

// Returns the place of a hit's number: over the fighter that was hit. The hit itself is halfway to the attacker.
static Vec3 placeOf(const HitInfoMessage& hit) {
  Vec3 place = hit.position;
  if (const Ref<Character> struck = cast<Character>(hit.hurtObj); struck && !struck->isSiege()) {
    const float middle = struck->position().x;
    // Only the sideways place is limited: for a fighter at 2, a hit at 2.6 is shown at 2.15. Siege
    // units keep the place of the hit.
    place.x = std::clamp(place.x, middle - .15f, middle + .15f);
  }
  return place;
}

static Ref<HitNumberController> newNumber(const Ref<SceneObject>& original) {
  // The template has to be registered first, because the next line asks for a copy by its id.
  EffectManager::I()->RegisterAssetPool(original, "");
  const Ref<EffectController> effect = EffectManager::I()->Create(original->id(), EffectManager::CONST_BOOL_DEFAULT_LIMIT_UNINIT);
  const Ref<HitNumberController> number = effect->object().get<HitNumberController>();
  if (!number) return nullptr;
  effect->Init();
  effect->SetLifeTime(number->lifeTime);
  effect->SetUnScaleTime(true, 1);  // so that it can be read at any speed
  return number;
}

// Returns where numbers of the player's wagon and crew appear: on the planks, below the skill buttons. No value for other units.
static std::optional<Vec3> placeBelowButtons(const Ref<Character>& unit) {
  if (!unit || !isOwnSide(*unit) || !(unit->isSiege() || unit->isFixed())) return std::nullopt;
  // Siege units have the number raised by .9, so one standing at height 1 shows it at 1.9; fixed
  // units have it at their own position.
  return unit->position() + Vec3(0, unit->isSiege() ? .9f : 0, 0);
}

void InGameUIManager::OnHitNumber(const Message& message) {
  const Ref<HitInfoMessage> hit = message.data.as<HitInfoMessage>();
  // An inactive parent switches all these numbers off, including the state names in TellState.
  if (!hit || !hitNumberInfo.parent->active() || !EffectManager::IsValid()) return;
  const Wording words = wordingOf(*hit, hitNumberInfo);
  if (!words.original) return;
  // Offers the hit to the numbers already on screen. The first to accept it ends the search, so
  // the hit is counted once and no new number appears.
  if (words.adds)
    for (const Ref<HitNumberController>& other : hitNumberInfo.parent->allBelow<HitNumberController>(false))
      if (other->Add(hit->hurtObj, hit->hurt, words.prefix, words.endfix)) return;
  const Ref<HitNumberController> number = newNumber(words.original);
  if (!number) return;
  const std::optional<Vec3> onPlanks = placeBelowButtons(cast<Character>(hit->hurtObj));
  // Numbers on the planks keep the look of their own template but move like the crew's words.
  number->moveAs(*(onPlanks ? hudTemplate("crewWord") : words.original)->get<HitNumberController>());
  number->SetHitInfoPosition2D(words.prefix, words.endfix, words.number, driftOver(hit->hurtObj), battleCamera(), hitNumberInfo.parent,
                               onPlanks.value_or(placeOf(*hit)));
  // Ties the new number to its target and first amount, so that later hits can be added to it.
  // Wordings that do not add are left out.
  if (words.adds) number->CountFor(hit->hurtObj, hit->hurt, words.prefix, words.endfix);
}

// Shows the name of a fighter's new state, unless the state was only renewed, or the same name is already shown close by.
void InGameUIManager::TellState(const std::string& word, Colour colour, const Ref<SceneObject>& bearer, Vec3 place) {
  constexpr double remembered = 5;
  if (!hitNumberInfo.parent->active() || !EffectManager::IsValid()) return;
  // Uses real time, so battle speed and pauses do not change how long a name is remembered. States
  // whose bearer is gone are dropped as well.
  std::erase_if(toldStates, [](const ToldState& state) { return !state.bearer || loop.realTime - state.at > remembered; });
  const auto before =
      std::ranges::find_if(toldStates, [&](const ToldState& state) { return state.bearer == bearer && state.word == word; });
  // A renewal restarts the five seconds: told at 0 and renewed at 4 and 8, a state stays silent,
  // but at 14 its name appears again.
  if (before != toldStates.end()) return void(before->at = loop.realTime);
  toldStates.push_back({bearer, word, loop.realTime});
  const std::optional<Vec3> onPlanks = placeBelowButtons(bearer ? bearer->getAbove<Character>() : nullptr);
  // Settled before the search below, which has to compare the place where the word would really
  // appear.
  place = onPlanks.value_or(place);
  for (const Ref<HitNumberController>& other : hitNumberInfo.parent->allBelow<HitNumberController>(false))
    if (other->Tells(word, place)) return;
  const Ref<HitNumberController> told = newNumber(hudTemplate(onPlanks ? "crewWord" : "stateWord"));
  if (!told) return;
  told->SetColor(colour);
  told->SetHitInfoPosition2D("", "", word, 0, battleCamera(), hitNumberInfo.parent, place);
}

namespace {
// Part of an effect: shows the name of a state when the effect starts.
class StateWord : public Component {
 public:
  std::string word;  // the name of a text
  Colour colour;
  float high = 0;

  void onUpdate() override {
    const Ref<EffectController> effect = word.empty() ? nullptr : object().getAbove<EffectController>();
    // Stores the current age and compares it with the one before, so a name is told once per
    // value: with toldAt at 2 and an age of 3 it is shown, and the next update stays silent. An
    // age of 0 tells nothing.
    if (!effect || !effect->age || std::exchange(toldAt, effect->age) == effect->age) return;
    if (const Ref<InGameUIManager> hud = InGameUIManager::present())
      hud->TellState(Language::DebugGet(word), colour, effect->object().parent(), object().position() + Vec3(0, high, 0));
  }

 private:
  int toldAt = 0;  // the effect's `age` when the name was last shown
};
DESCRIBE("StateWord", StateWord, Component, word, colour, high);
}  // namespace

// Used for both life bars and cooldown displays. Gives null if the pool has no copy or the copy
// lacks a BloodInfoController, so callers must expect that.
static Ref<BloodInfoController> hangOver(const CreateBloodMessage& request, const Ref<SceneObject>& original,
                                         const Ref<SceneObject>& parent) {
  const Ref<SceneObject> copy = takeFromBattlePool(original, parent);
  const Ref<BloodInfoController> bar = copy ? copy->get<BloodInfoController>() : nullptr;
  // Without a transform of its own to follow, the bar follows the owner's object.
  if (bar) bar->SetFollowTransform(request.owner, parent, request.followTransform ? request.followTransform : objectOf(request.owner));
  return bar;
}

void InGameUIManager::OnBloodCreate(const Message& message) {
  const Ref<CreateBloodMessage> request = message.data.as<CreateBloodMessage>();
  const Ref<Character> owner = request ? request->owner : nullptr;
  if (!owner || !owner->running() || !owner->FightRoleVo() || owner->FightRoleVo()->isSiege) return;
  // Summoned units and those with lift time left use the summon templates on either side.
  const bool temporary = owner->IsTag(StageObjectTag::Summon) || owner->currentLiftTime() > 0;
  const BloodUIInfo& bars = bloodUIInfo;
  Ref<SceneObject> original = temporary ? bars.normalSummonBloodTemplate : bars.normalBloodTemplate;
  // Only a first choice: the tags checked below replace it for units of the player's side.
  if (cast<LieutenantGeneral>(owner) && !cast<Boss>(owner) && !temporary) original = hudTemplate("lieutenantBlood");
  const bool walks = owner->IsTag(StageObjectTag::PlayerController) && !owner->isFixed();  // heroes on a wagon share its life
  // Friend is tested before Player, so a unit with both tags follows the Friend rules, under which
  // one that neither walks nor is temporary has no template.
  if (owner->IsTag(StageObjectTag::Friend))
    original = temporary ? bars.friendSummonBloodTemplate : walks ? bars.friendBloodTemplate : nullptr;
  else if (owner->IsTag(StageObjectTag::Player)) original = temporary ? bars.friendSummonBloodTemplate : bars.friendBloodTemplate;
  const Ref<BloodInfoController> bar = hangOver(*request, original, bars.parent);
  if (!bar) return;
  bar->ShowBlood();
  owner->bloodInfo = bar;
}

void InGameUIManager::OnCdCreate(const Message& message) {
  const Ref<CreateCdMessage> request = message.data.as<CreateCdMessage>();
  // Cooldown displays are for friends only. The request is passed on as a CreateBloodMessage, so
  // hangOver finds owner and followTransform in the same way.
  if (request && request->owner && request->owner->running() && request->owner->IsTag(StageObjectTag::Friend))
    request->owner->cdLiseInfo = hangOver(*request, cduiinfo.cdTemplate, cduiinfo.parent);
}
