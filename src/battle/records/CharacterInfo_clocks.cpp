// Cool-downs and charges, and the cool-downs and gauges that a side shares.
#include "battle/buffs/modifiers.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/MoveInfo.h"
#include "battle/units/Character.h"
#include "framework/TimeManager.h"

// --- cool-downs

float CharacterInfo::GetMoveCD(MoveKey key) {
  // Nothing is stored without a fighter, so the cool-down can still be read once there is one.
  if (!character) return never;
  // A shared cool-down goes first. The move isn't looked up then, and the fighter's own clock
  // stays as it is.
  if (const std::optional<float> cd = MoveCDPublic(key)) return *cd;
  MoveClock& known = clock(key);
  if (known.cd) return *known.cd;
  const Ref<MoveInfo> move = character->GetMove(key.hash);
  if (!move) return never;
  // Keeps a time that UseMove() noted before the cool-down was first read. Otherwise the move
  // counts as unused, and lastUse() has a value from now on.
  known.usedTime = known.usedTime.value_or(never);
  return *(known.cd = move->cdOnUsage);
}

// Returns the cool-down with buffs. They can't shorten it to less than a fifth.
float CharacterInfo::GetCD(MoveKey move) {
  constexpr float least = 0.2f;
  const float cd = GetMoveCD(move);
  // With a cool-down of 10, a buff of -3 and one of -0.6, 10 - 3 - 6 = 1 is raised to 2. `never`
  // has to be passed on untouched, because the lower limit would turn it into a fifth of itself
  // and callers couldn't recognise it.
  return cd == never ? never : std::max(cd + buffs().cd.current() + cd * buffs().cd.currentMultiply(), cd * least);
}

float CharacterInfo::GetLaveCD(MoveKey move, float cd) {
  if (cd < 0) return -1;
  // The side's time of use counts first, then the fighter's own, then none at all.
  const float used = GetMoveUseTimePublic(move).value_or(lastUse(move).value_or(never));
  // With 8 seconds, used at 100 and asked at 103, 8 - 103 + 100 leaves 5.
  return std::clamp(cd - TimeManager::fixedTimeUnPause() + used, 0.f, cd);
}

std::optional<float> CharacterInfo::lastUse(MoveKey move) const {
  const auto found = clocks.find({currentCombatStance, move.hash});
  return found == clocks.end() ? std::nullopt : found->second.usedTime;
}

float CharacterInfo::UseMove(MoveKey move) {
  const float now = TimeManager::fixedTimeUnPause();
  // Only the time of use can be shared. The charges below are taken from the fighter's own clock
  // in either case.
  if (!SetMoveUseTimePublic(move)) clock(move).usedTime = now;
  // Has to be counted before chargesSince moves, as the count is derived from it.
  const int left = GetCurrentMoveTimes(move);
  const float each = GetMoveTimesCD(move);
  // Moving the start by one charge keeps the progress towards the next. With at most 3 charges, 10
  // seconds each, a start at 0 and the time 24, 2 are left; the start moves to 10, which leaves 1
  // and 4 seconds of progress. With all 3 there at time 100, the surplus time must not count, so
  // the start becomes 100 - 10 * 2 = 80, which leaves 2.
  if (left < GetMoveTimes(move)) clock(move).chargesSince += each;
  else clock(move).chargesSince = now - each * float(left - 1);
  return now;
}

// --- charges: one comes back after each charge cool-down, counted from chargesSince

CharacterInfo::Charges CharacterInfo::baseCharges(MoveKey key) {
  if (!character) return {};
  // A reference into the clock, so the emplace below stores what was read. A move that isn't found
  // is not stored and is looked up again next time.
  std::optional<Charges>& known = clock(key).charges;
  if (known) return *known;
  const Ref<MoveInfo> move = character->GetMove(key.hash);
  return move ? known.emplace(Charges{move->times, move->timesCD}) : Charges();
}

int CharacterInfo::GetMoveTimes(MoveKey move) {
  const int base = baseCharges(move).times;
  // Tested before the buffs, so they can't give a limit to a move that has none.
  if (base < 1) return -1;
  // A base of 2 with buffs of 1 and 0.5 gives 2 + 1 + 1 = 4. Buffs can bring it down to 0, but not
  // to -1, which would mean no limit.
  return std::max(0, base + toInt(buffs().moveTimes.current()) + toInt(buffs().moveTimes.currentMultiply() * float(base)));
}

float CharacterInfo::GetMoveTimesCD(MoveKey move) {
  const float base = baseCharges(move).timesCD;
  // Only the proportional part is made a whole number: 10 with buffs of -0.5 and 0.2 gives 10 -
  // 0.5 + 2 = 11.5.
  return base + (buffs().moveTimesCD.current() + float(toInt(base * buffs().moveTimesCD.currentMultiply())));
}

int CharacterInfo::GetCurrentMoveTimes(MoveKey move) {
  const int most = GetMoveTimes(move);
  if (most < 0) return 1;
  const float each = GetMoveTimesCD(move);
  // Also keeps the division below from dividing by zero.
  if (each <= 0) return 0;
  // Time goes on counting when all charges are there, so the result is cut to the maximum.
  return std::min(most, toInt((TimeManager::fixedTimeUnPause() - clock(move).chargesSince) / each));
}

float CharacterInfo::GetCurrentMoveTimesCD(MoveKey move) {
  const int most = GetMoveTimes(move);
  const float each = GetMoveTimesCD(move);
  if (most <= 0 || each <= 0) return 0;
  const float since = TimeManager::fixedTimeUnPause() - clock(move).chargesSince;
  // 24 seconds after the start, with 10 for each charge, 4 have passed towards the next and 6
  // remain. With all charges there, nothing is awaited and the answer is 0.
  return since / each >= float(most) ? 0 : each - std::fmod(since, each);
}

// --- values that a side shares

// Sets a function. Without overrideFun, one that is set already stays.
template <class Function> static void hookUp(Function& place, Function function, bool overrideFun) {
  if (overrideFun || !place) place = std::move(function);
}

const CharacterInfo::Shared& CharacterInfo::sharedFor(int move) const {
  // Stands in for moves without an entry. Its functions are all empty, so callers take their
  // fallback, and asking adds nothing to the map.
  static const Shared nothing;
  const auto found = shared.find(move);
  return found == shared.end() ? nothing : found->second;
}

void CharacterInfo::SetGaugePointsPublicFun(std::string_view moveName, Ask ask, bool overrideFun) {
  hookUp(shared[nameHash(moveName)].gaugeMax, std::move(ask), overrideFun);
}

void CharacterInfo::SetGetCurrentGaugePointsPublicFun(std::string_view moveName, Ask ask, bool overrideFun) {
  hookUp(shared[nameHash(moveName)].gauge, std::move(ask), overrideFun);
}

void CharacterInfo::SetSetCurrentGaugePointsPublicFun(std::string_view moveName, std::function<void(float)> tell, bool overrideFun) {
  hookUp(shared[nameHash(moveName)].setGauge, std::move(tell), overrideFun);
}

void CharacterInfo::SetMoveCDPublicFun(MoveKey move, Ask ask, bool overrideFun) {
  hookUp(shared[move.hash].cd, std::move(ask), overrideFun);
}

void CharacterInfo::SetMoveUseTimePublicFun(MoveKey move, Ask ask, bool overrideFun) {
  hookUp(shared[move.hash].usedTime, std::move(ask), overrideFun);
}

void CharacterInfo::SetMoveUseTimePublicAct(MoveKey move, std::function<void()> tell, bool overrideFun) {
  hookUp(shared[move.hash].use, std::move(tell), overrideFun);
}

float CharacterInfo::GaugePointsPublic(std::string_view moveName) const {
  const Ask& ask = sharedFor(nameHash(moveName)).gaugeMax;
  return ask ? ask() : currentGaugePointsMax();
}

float CharacterInfo::GetCurrentGaugePointsPublic(std::string_view moveName) const {
  const Ask& ask = sharedFor(nameHash(moveName)).gauge;
  return ask ? ask() : currentGaugePoints();
}

void CharacterInfo::SetCurrentGaugePointsPublic(std::string_view moveName, float value) {
  // Either the side or the fighter gets the value, not both.
  if (const auto& tell = sharedFor(nameHash(moveName)).setGauge) tell(value);
  else currentGaugePoints(value);
}

std::optional<float> CharacterInfo::MoveCDPublic(MoveKey move) const {
  const Ask& ask = sharedFor(move.hash).cd;
  return ask ? std::optional(ask()) : std::nullopt;
}

std::optional<float> CharacterInfo::GetMoveUseTimePublic(MoveKey move) const {
  const Ask& ask = sharedFor(move.hash).usedTime;
  return ask ? std::optional(ask()) : std::nullopt;
}

bool CharacterInfo::SetMoveUseTimePublic(MoveKey move) {
  const auto& tell = sharedFor(move.hash).use;
  // The function gets no time; UseMove() only learns from the result whether to note its own.
  if (tell) tell();
  return bool(tell);
}
