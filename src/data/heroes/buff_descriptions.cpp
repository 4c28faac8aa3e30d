// Descriptions of buffs, as players read them.
#include <algorithm>
#include <cmath>

#include "data/heroes/HeroTables.h"
#include "data/heroes/User_pet.h"
#include "data/mounts/User_ride.h"
#include "engine/core/log.h"

static std::string inColour(std::string_view colour, std::string_view words) { return format("<color=#{0}>{1}</color>", colour, words); }
static std::string inGreen(std::string_view words) { return inColour("57A64A", words); }
static std::string inOrange(std::string_view words) { return inColour("FF6400FF", words); }

// --- from a row: "#key#" is a parameter

static std::string withParameters(std::string info, const Json& data) {
  // If both levels have the same key, the outer value is shown, because its placeholder is gone
  // before the nested parameters are tried.
  for (const auto& [key, value] : data.members()) info = replaced(info, "#" + key + "#", inGreen(value.text()));
  return data["data"].isObject() ? withParameters(info, data["data"]) : info;  // parameters of the buff that an aura gives
}

// Data parameters go in first, so a data key named ratio or duration wins over the row's own
// field.
std::string Base_skill_buff::GetIntroduce() const {
  std::string words = withParameters(info, columnDocument(data));
  words = replaced(words, "#ratio#", inGreen(text(ratio)));
  return replaced(words, "#duration#", inGreen(duration));
}

std::string Base_skill_buff::GetIntroduce(const Base_pet& pet) const {
  return replaced(GetIntroduce(), "#s_atk#", inGreen(text(pet.Attack)));
}

namespace {
// An attack that grows evenly: base + growth * steps. Steps are the levels above the first, so
// level 10 gives 9.
struct DescribedAttack {
  float base, growth;
  int steps;
  int skillId;
};
}  // namespace

// With base 100, growth 10, 9 steps, a Percentage of 1.5 and 2 in the damage row's data, the
// attack is 190, #s_atk# becomes 285 and #percentage# becomes 570. Without a damage row, #s_atk#
// shows the plain 190.
static std::string withAttack(std::string words, const DescribedAttack& attack) {
  const Ref<Base_skill> skill = HeroTables::ListBaseSkill.find(attack.skillId);
  const Ref<Base_skill_damage> damage = skill ? HeroTables::ListBaseSkillDamage.find(as<int>(skill->damageIds)) : nullptr;
  // Base and growth are made whole before the multiplication, so a growth of 2.25 adds 2 per step
  // here, while #percentage# keeps the fraction.
  const float whole = float(toInt(attack.base) + toInt(attack.growth) * attack.steps);
  words = replaced(words, "#s_atk#", inGreen(text(damage ? whole * damage->Percentage : whole)));
  if (words.find("#percentage#") == std::string::npos) return words;
  int times;
  // The variable times has no value until read succeeds. On failure the placeholder stays in the
  // text.
  if (!damage || !read(Json(damage->data), times)) {
    logError(format("Skill {0} has no whole damage for a buff's description", attack.skillId));
    return words;
  }
  return replaced(words, "#percentage#",
                  inGreen(text(damage->Percentage * (attack.base + attack.growth * float(attack.steps)) * float(times))));
}

// The caller sets the scale of ratio: heroes pass the field as it is, mounts pass it times 100, so
// that 0.25 shows as 25.
static std::string withRow(std::string words, const Base_skill_buff& row, float ratio) {
  const Json data = columnDocument(row.data);
  words = withParameters(words, data);
  if (data.has("Chariothealth")) words = replaced(words, "#data#", inGreen(data["Chariothealth"].text()));
  words = replaced(words, "#ratio#", inColour("FEDE0D", text(ratio)));
  return replaced(words, "#duration#", inColour("FD0000", row.duration));
}

std::string Base_skill_buff::GetIntroduce(const Base_pet& pet, const std::string& pattern, const User_pet& hero) const {
  if (pattern.empty()) return GetIntroduce(pet);
  const std::vector<int> skills = listOf<int>(pet.skillProperty);
  // Takes the second skill if there is one, else the first: "11,12,13" gives 12, "11" gives 11.
  const int skill = skills.empty() ? 0 : skills[skills.size() > 1 ? 1 : 0];
  return withAttack(withRow(pattern, *this, ratio), {pet.Attack, pet.AttackUp, hero.lv - 1, skill});
}

std::string Base_skill_buff::GetIntroduce(const Ref<Base_ride>& ride, const std::string& pattern, int level) const {
  if (!ride || pattern.empty()) return pattern;
  const bool magic = ride->Attack <= 0;
  // Levels 0 and 1 both give 0 steps, so growth is never subtracted.
  const DescribedAttack attack{magic ? ride->mAtk : ride->Attack, magic ? ride->mAtkUp : ride->AttackUp, std::max(level, 1) - 1,
                               ride->skillId()};
  return withAttack(withRow(pattern, *this, ratio * 100), attack);
}

// --- at a level: "#hp,*,100,FD1#" is the parameter hp times 100, rounded down to one decimal

static std::string roundedAs(float value, std::string_view how) {
  // FU rounds up and FD down, to the number of decimals that follows: 12.37 becomes 12.4 with FU1
  // and 12.3 with FD1. Anything else leaves the value unrounded.
  const bool up = how.starts_with("FU");
  if (!up && !how.starts_with("FD")) return text(value);
  const int digits = std::clamp(as<int>(how.substr(2)), 0, 9);
  const float scale = std::pow(10.f, float(digits));
  return decimals((up ? std::ceil(value * scale) : std::floor(value * scale)) / scale, digits, digits);
}

// Two parts are a name and a rounding, three a name, an operator and a number, four all of these.
// With "hp,*,100,FD1", 0.1234 becomes 12.34 and then 12.3.
static std::string workedOut(float value, const std::vector<std::string>& parts) {
  if (parts.size() == 3 || parts.size() == 4) {
    if (parts[1] == "*") value *= as<float>(parts[2]);
    if (parts[1] == "/") value /= as<float>(parts[2]);
  }
  return parts.size() == 2 || parts.size() == 4 ? roundedAs(value, parts.back()) : text(value);
}

std::string User_skill_buff::Rep(std::string_view placeholder) const {
  const std::vector<std::string> parts = split(placeholder);
  const std::string& key = parts[0];
  if (key == "ratio") return workedOut(Ratio(), parts);
  if (key == "cd") return workedOut(CD(), parts);
  if (key == "duration") return workedOut(Duration(), parts);
  if (key == "freq") return workedOut(Frequence(), parts);

  // A nested string wins even over an own value. Otherwise the nested value counts only if there
  // is no own one. An own value that isn't a real is shown as its text, without the formula.
  const Json &own = Values()[key], &nested = Values()["data"][key];
  if (nested.kind() == Json::string) return nested.text();
  if (own.isNull()) return workedOut(as<float>(nested), parts);
  return own.kind() == Json::real ? workedOut(as<float>(own), parts) : own.text();
}

// Tells parameters from the "#" of colour tags: "hp,*,100,FD1" passes, but "FF0000>" fails at the
// ">".
static bool isPlaceholder(std::string_view words) {
  const auto inName = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; };
  const auto inFormula = [&](char c) { return inName(c) || c == ',' || c == '*' || c == '/' || c == '.'; };
  return !words.empty() && inName(words[0]) && std::ranges::all_of(words, inFormula);
}

std::string User_skill_buff::Info() const {
  const Ref<Base_skill_buff> row = BaseSkillBuff();
  if (!row) return "";
  const std::vector<std::string> pieces = splitAll(row->info, "#");
  std::string words = pieces.empty() ? "" : pieces[0];
  for (size_t i = 1; i < pieces.size(); ++i) {
    // The last piece has no closing "#", so it can't be a placeholder. Pieces that aren't
    // placeholders get back the "#" that the split removed.
    if (i + 1 == pieces.size() || !isPlaceholder(pieces[i])) {
      words += "#" + pieces[i];
      continue;
    }
    words += inOrange(Rep(pieces[i]));
    // The piece after a placeholder is plain text, since the "#" before it was the closing one;
    // the extra step keeps it from being tested.
    words += pieces[++i];
  }
  return words;
}
