// The AI that a behaviour tree controls, and the tasks that read the unit's moves and its row of base_ai.
#include "battle/ai/AIBase.h"
#include "battle/ai/AiController.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/moves/P_Utility.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/TargetController.h"
#include "battle/objects/messages.h"
#include "battle/tasks/AiTask.h"
#include "battle/units/Character.h"
#include "data/fights/Base_ai.h"
#include "engine/core/log.h"
#include "engine/scene/loop.h"
#include "framework/GlobalData.h"

namespace tasks {
namespace {

// Runs a behaviour tree as the unit's AI: it ticks the tree, passes on calls from the AiController
// as events, and copies variables set from outside into it.
class AITree : public AIBase {
 public:
  AITree() { storeReduceHp = false; }  // the tree's task AiInitialize decides this

  void Init(const Ref<Character>& unit) override {
    AIBase::Init(unit);
    tree = object().getOrAdd<BehaviourTree>();
    tree->build();
    // Tree and AI share one AIData, so what the tasks store is seen by both. The tree must be
    // built first, or it has no variables to find.
    if (Ref<AIData>* shared = tree->variable<Ref<AIData>>("ai")) *shared = aiData;
    onVariable.addOnce(this, &AITree::setVariable);
    if (aiCtrl) aiCtrl->onCalled.addOnce(this, &AITree::hearCall);
  }
  void DoUpdate() override {
    // The tree stands still while the AI is disabled or stopped, or the unit is dead.
    if (isEnable && !aiStop && character && !character->IsDied) tree->tick(loop.fixedStep);
  }
  void EnableBehavior() override {
    AIBase::EnableBehavior();
    if (tree) tree->start();
  }
  // Reverses the order of EnableBehavior: the tree stops before the base is disabled.
  void DisableBehavior() override {
    if (tree) tree->stop();
    AIBase::DisableBehavior();
  }

 private:
  void CleanUp() override {
    if (aiCtrl) aiCtrl->onCalled.removeAll(this);
    AIBase::CleanUp();
  }
  void hearCall(const AiController::callData& call) { tree->send(call.aiEvent, call.aiKey, call.aiValue); }
  // The type declared in the tree decides how the value is read. Names that are neither a point
  // nor an object there are ignored.
  void setVariable(const std::string& name, const Any& value) {
    if (Vec3* point = tree->variable<Vec3>(name)) read(value.json, *point);
    else if (Ref<SceneObject>* target = tree->variable<Ref<SceneObject>>(name)) *target = value.as<SceneObject>();
  }
  Ref<BehaviourTree> tree;
};
DESCRIBE("AITree", AITree, AIBase);

// --- the table of actions

// Returns a button's name in FightHub's inputs. If it isn't there, the name is made from the button's number.
std::string CheckButton(ButtonPress button) {
  using enum ButtonPress;
  if (button == Foward || button == Back || button == Left || button == Right) return "direction";
  if (button < Button1 || button > Button21) return {};
  if (std::string known = P_Utility::GetInputButtonName(button); !known.empty()) return known;
  // Index 0 gives "attack1", index 9 "attack10" and index 12 "skill3".
  const int index = int(button) - int(Button1);
  return button == Button21 ? "roll" : (index < 10 ? "attack" : "skill") + text(index % 10 + 1);
}

// Merges a move into the action of its mode, creating the action when needed. Several moves can
// share one action, and a move already listed is not added twice.
void SetActionData(Ref<AIActionData>& action, const Ref<MoveInfo>& move) {
  if (!action) action = make<AIActionData>();
  if (!std::ranges::count(action->moveList, move)) {
    action->moveList.push_back(move);
    action->moveNameList.push_back(move->moveName);
  }
  // The first move that has buttons sets them for the whole action.
  if (action->buttons.empty())
    for (const ButtonPress button : move->buttonExecution) action->buttons.push_back(CheckButton(button));
  if (move->chargeMove && move->chargeTiming > 0.01f) action->pressTime = move->chargeTiming;
  // Comes after the charge time, so the length of the judgment move wins if a move has both. Among
  // several moves, the last one with a time counts.
  if (move->judgmentMove) action->pressTime = move->judgmentMove->moveLength();
  action->autoLoop |= move->canLoopMove;
}

// Moves that are neither attack nor skill need no learning. The others need a skill in the fight
// record that isn't marked useless, so a unit without a record has none of them.
bool hasLearned(const Character& unit, const MoveInfo& move) {
  if (!move.isAttack() && !move.isSkill()) return true;
  const Ref<SkillData> skill = unit.FightRoleVo() ? unit.FightRoleVo()->skills.find(move.CurrentDataID1()) : nullptr;
  return skill && !skill->useless;
}

// Groups the moves by moveMode, which is the key that tasks find them by. Moves without a mode are
// left out.
void UpdateSkillData(AIData& data, const Character& unit, bool checkFightData) {
  if (!unit.moveSetScript()) return;
  for (const Ref<MoveInfo>& move : unit.moveSetScript()->moves) {
    if (move->moveMode.empty() && GlobalData::I()->debugAIInfo) logInfo(move->moveName + " moveMode is Null");
    if (!move->moveMode.empty() && (!checkFightData || hasLearned(unit, *move))) SetActionData(data.ActionDic[move->moveMode], move);
  }
}

// Gathers what the other tasks need into the shared AIData, and hands back the targets in Close.
class AiInitialize : public AiTask {
 public:
  Shared<Ref<TargetController>> targetController;
  SharedCharacter character;
  Shared<float> findDis, findAngle, bodyRadius;
  Shared<Vec3> origPos;
  bool checkFightData = false, storeReduceHp = true, CleanTarget = true;

 private:
  void onAwake() override {
    // Needed only if the tree has not been given an AIData by AITree.
    if (!data()) *aiData = make<AIData>();
  }
  void Init() override {
    *origPos = position();
    // Cleared so that settings from an earlier run don't carry over.
    data()->jsonData = {};
    data()->storesDamage = storeReduceHp;
  }

  TaskStatus onUpdate() override {
    if (!*targetController) *targetController = object().getAbove<TargetController>();
    if (!*character) *character = object().getAbove<Character>();
    const Ref<AiController> aiCtrl = object().getAbove<AiController>();
    const Ref<Character> unit = *character;
    // Tries again at the next update until all parts are there and the body has a size. The radius
    // is read last, as it needs the unit.
    if (!*targetController || !unit || !aiCtrl || (*bodyRadius = unit->BodyRadius()) < 1e-5f) return Running;

    AIData& mind = *data();
    if (const Ref<FightDataVo> record = unit->FightRoleVo()) {
      UpdateSkillData(mind, *unit, checkFightData);
      if (record->aiData) mind.InitJson(record->aiData->data);
      // InitJson must run first, as it supplies these values. Those listed under this task's own
      // name become variables of the tree, so a row can tune a tree that several units use.
      for (const auto& [variable, value] : mind.jsonData[name].members()) tree().setFromText(variable, value.text());
    }
    mind.bodyRadius = *bodyRadius;
    mind.message = aiCtrl->aiMessage;
    mind.guidePosList = aiCtrl->guidePosList;
    mind.myObj = &object();
    mind.myCharacter = unit;
    return Success;
  }

  void Close() override {
    data()->Close();
    // The reference is always dropped, but the targets are cleared only if CleanTarget is set.
    // Otherwise they outlast the tree.
    if (const Ref<TargetController> targets = std::exchange(*targetController, nullptr); targets && CleanTarget) {
      targets->searchTarget = nullptr;
      targets->lockTargets = targets->currentAttackLockTargets = {};
    }
    *character = nullptr;
    data()->storesDamage = false;
  }
};
DESCRIBE("Battle.AI.AiInitialize", AiInitialize, AiTask, targetController, character, findDis, findAngle, bodyRadius, origPos,
         checkFightData, storeReduceHp, CleanTarget);

// Reads the unit's moves again, as they can change during a fight.
class AIDataUpdate : public AiTask {
 public:
  SharedCharacter character;
  bool checkFightData = false, once = false;

 private:
  void Init() override {
    // With `once`, only the first run after a Close goes on, because the exchange returns true
    // from the second run onward.
    if ((std::exchange(isChange, true) && once) || !aiData.bound() || !data() || !*character) return;
    // Emptied first, or moves that the unit no longer has would stay in their actions.
    data()->ActionDic.clear();
    UpdateSkillData(*data(), **character, checkFightData);
  }
  void Close() override { isChange = false; }
  bool isChange = false;
};
DESCRIBE("Battle.AI.AIDataUpdate", AIDataUpdate, AiTask, character, checkFightData, once);

}  // namespace
}  // namespace tasks
