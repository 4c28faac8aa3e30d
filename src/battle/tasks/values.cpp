// Values and waiting times that a unit's row of base_ai can change, and messages to others.
#include "battle/ai/AiController.h"
#include "battle/objects/dice.h"
#include "battle/session/neighbours.h"
#include "battle/tasks/AiTask.h"
#include "battle/units/Character.h"

// Provides tasks that store a value, wait, or send messages and AI calls, with settings that a
// JSON entry can replace. The entry is read into the fields, and Init then acts on them, so nearly
// all the work is done at the start of a task. Calls to other AIs consist of an event, a key and a
// value. The receiving task listens for such an event in its own tree and writes the value to the
// variable that the key names.
DESCRIBE("Battle.AI.ExternalAICall/callData", AiController::callData, void, aiEvent, aiKey, aiValue);

namespace tasks {
namespace {

template <class T> class AiValue : public AiTask {
 public:
  T value{};
  Shared<T> storeValue;
  // The status is a setting and doesn't depend on the value, so the task can store something and
  // still fail on purpose.
  bool result = true;

 private:
  void InitJson(const Json& entry) override {
    if constexpr (std::is_same_v<T, Vec2> || std::is_same_v<T, Vec3>) {
      // A vector needs exactly one piece for each float, three for Vec3 and two for Vec2. With
      // another count the configured value stays.
      if (pieces(entry).size() == sizeof(T) / sizeof(float)) take(Json::list(pieces(entry)), value);
    } else if (std::is_same_v<T, std::string> || entry.kind() != Json::boolean) take(entry, value);
  }
  void Init() override { *storeValue = value; }
  TaskStatus onUpdate() override { return verdict(result); }
};
DESCRIBE("Battle.AI.AiValueBool", AiValue<bool>, AiTask, value, storeValue, result);
DESCRIBE("Battle.AI.AiValueFloat", AiValue<float>, AiTask, value, storeValue, result);
DESCRIBE("Battle.AI.AiValueInt", AiValue<int>, AiTask, value, storeValue, result);
DESCRIBE("Battle.AI.AiValueString", AiValue<std::string>, AiTask, value, storeValue, result);
DESCRIBE("Battle.AI.AiValueVector2", AiValue<Vec2>, AiTask, value, storeValue, result);
DESCRIBE("Battle.AI.AiValueVector3", AiValue<Vec3>, AiTask, value, storeValue, result);

class AiWait : public AiTask {
 public:
  Shared<float> waitTime = 1.f, randomWaitMin = 1.f, randomWaitMax = 1.f;
  Shared<bool> randomWait;

 private:
  void InitJson(const Json& entry) override {
    // The entry changes only the random range, which has no effect unless randomWait is set.
    take(entry["min"], *randomWaitMin);
    take(entry["max"], *randomWaitMax);
  }
  // The end is fixed once at the start, so later changes to the shared times don't affect a wait
  // in progress.
  void Init() override { until = now() + (*randomWait ? Dice::between(*randomWaitMin, *randomWaitMax) : *waitTime); }
  // The end itself still counts as waiting: a wait of 1 from 10 is over on the first update after
  // 11.
  TaskStatus onUpdate() override { return until < now() ? Success : Running; }
  float until = 0;
};
DESCRIBE("Battle.AI.AiWait", AiWait, AiTask, waitTime, randomWaitMin, randomWaitMax, randomWait);

// Sends messages that a plot may wait for: the task's own, and those of the unit's spawn entry.
class AiMessage : public AiTask {
 public:
  Shared<std::string> message;
  std::string curMessage;
  bool onlyOnce = false;

 private:
  void InitJson(const Json& entry) override { take(entry, curMessage); }
  void Init() override {
    // Joining the three sources with commas lets each of them hold several messages.
    const std::vector<std::string> messageList = listOf<std::string>(*message + "," + curMessage + "," + (data() ? data()->message : ""));
    // The order matters: a start with no messages returns before the flag is set, so it doesn't
    // use up the one sending that onlyOnce allows.
    if (messageList.empty() || (std::exchange(hasSendMessage, true) && onlyOnce)) return;
    for (const std::string& each : messageList) plots().message(each);
  }
  bool hasSendMessage = false;
};
DESCRIBE("Battle.AI.AiMessage", AiMessage, AiTask, message, curMessage, onlyOnce);

// Calls the AIs of the unit's whole wave: now or, with initController, when the unit is removed.
class ExternalAICall : public AiTask {
 public:
  SharedCharacter myCharacter;
  std::vector<AiController::callData> callDatas;
  bool initController = false;

 private:
  // Reads "event,key,value|event,key,value".
  void InitJson(const Json& entry) override {
    // A new entry replaces the configured calls and doesn't add to them. Calls without exactly
    // three parts are dropped.
    callDatas.clear();
    for (const std::string& call : splitAll(entry.text(), "|"))
      if (const std::vector<std::string> parts = listOf<std::string>(call); parts.size() == 3)
        callDatas.push_back({parts[0], parts[1], parts[2]});
  }
  void Init() override {
    const Ref<AiController> controller = *myCharacter ? (*myCharacter)->AiContrl() : nullptr;
    if (!controller) return;
    // Calls for the removal are handed over as they are, while immediate ones are skipped if one
    // of their three parts is empty.
    for (const auto& [event, key, value] : callDatas)
      if (initController) controller->SetDespawnCallData(event, key, value);
      else if (!event.empty() && !key.empty() && !value.empty()) controller->CallWaveAI(event, key, value);
  }
};
DESCRIBE("Battle.AI.ExternalAICall", ExternalAICall, AiTask, myCharacter, callDatas, initController);

// Receives calls of an event. Each call has a key and a value; the value goes into the tree's variable with the key's name.
class ExternalAIReceived : public AiTask {
 public:
  std::string eventName = "event";
  bool unregisterOnEnd = false;

 private:
  void InitJson(const Json& entry) override { take(entry, eventName); }
  void Init() override {
    // The listener stays after the task ends, so calls are also received between runs, until Close
    // removes it.
    if (!eventName.empty()) tree().event(eventName).addOnce(this, &ExternalAIReceived::ReceivedEvent);
  }
  void ReceivedEvent(const Any& key, const Any& value) {
    // The flag only records that a call came; the variable is set right away, without waiting for
    // an update.
    eventReceived = true;
    tree().setFromText(key.json.text(), value.json.text());
  }
  void onEnd() override {
    // The flag is cleared at each end, whatever the setting. With unregisterOnEnd the task stops
    // listening only if a call has come since the last end, so one that is still waiting for its
    // first call stays registered.
    if (std::exchange(eventReceived, false) && unregisterOnEnd) Close();
  }
  void Close() override {
    eventReceived = false;
    tree().event(eventName).removeAll(this);
  }
  bool eventReceived = false;
};
DESCRIBE("Battle.AI.ExternalAIReceived", ExternalAIReceived, AiTask, eventName, unregisterOnEnd);

}  // namespace
}  // namespace tasks
