/*
 * Turns the bonus texts of a table row into the stats and buffs that count for one receiver. A
 * text is first split into entries, which the Memo members hold. The getters then filter the
 * entries by receiver, and the stat getters also by percentage, before the rest becomes a
 * Property. The entries know nothing of a receiver, so the same lists serve different pairs of
 * _self and _who.
 */
#include "data/stats/PropertyJson.h"

#include <algorithm>

#include "services/Language.h"

DESCRIBE("PropertyJson", PropertyJson, void, property, propertyUp);

PropertyJsonOV::PropertyJsonOV(std::string_view _str, float _value) : strType(_str), value(_value) {
  const std::vector<std::string> parts = split(_str, '_');
  if (parts.size() > 1) targetTo = as<int>(parts[1]);
  if (parts.empty()) return;
  isPerShowUI = parts[0].find('%') != std::string::npos;
  const std::vector<std::string> pieces = split(parts[0], '%');
  // Text after the sign, as in "a%b", makes a second piece, so isPer stays false although
  // isPerShowUI is true.
  isPer = isPerShowUI && pieces.size() == 1;
  if (!pieces.empty()) namePropertyValue = pieces[0];
}

std::string PropertyJsonOV::NameUI() const {
  static constexpr struct {
    int from, to, text;
  } names[] = {{1, 6, 1060}, {10, 10, 1066}, {11, 16, 1067}, {20, 20, 1073}};
  if (!targetTo) return nameProperty();
  // Texts within a range are consecutive: target 12 gives 1067 + 12 - 11 = 1068. Target 7 lies in
  // no range and ends with an empty name.
  for (const auto& [from, to, first] : names)
    if (targetTo >= from && targetTo <= to) return say(TextId(first + targetTo - from));
  return "";
}

void BuffJsonOV::AddBuffTarget(std::string_view _target) {
  for (const int target : listOf<int>(_target)) {
    if (std::ranges::count(listBuffTarget, target)) return;
    listBuffTarget.push_back(target);
  }
}

// One accepted target is enough. An empty list matches nobody, so GetBuff has to tell isFor
// separately that a buff is untargeted.
bool BuffJsonOV::ISInBuffTage(const IPropertyJson& _ip) const {
  return std::ranges::any_of(listBuffTarget, [&](int target) { return _ip.IsTargetToProperty(target); });
}

// An empty column and "0" both mean no bonuses and skip the parser.
static Json document(const std::string& text) { return text.empty() || text == "0" ? Json() : Json::parse(text); }

static const std::vector<PropertyJsonOV>& statEntries(const Memo<std::vector<PropertyJsonOV>>& memo, const std::string& text) {
  return memo([&] {
    std::vector<PropertyJsonOV> all;
    for (const auto& [key, value] : document(text).members())
      if (key != "buffs" && key != "target" && !value.isArray()) all.emplace_back(key, as<float>(value));
    return all;
  });
}
const std::vector<PropertyJsonOV>& PropertyJson::DicProperty() const { return statEntries(_dicProperty, property); }
const std::vector<PropertyJsonOV>& PropertyJson::DicPropertyUp() const { return statEntries(_dicPropertyUp, propertyUp); }

const std::vector<BuffJsonOV>& PropertyJson::DicBuffs() const {
  return _dicBuffs([&] {
    std::vector<BuffJsonOV> all;
    const Json text = document(property);
    for (const Json& buff : pieces(text["buffs"])) {
      const int id = as<int>(buff["id"]);
      auto held = std::ranges::find(all, id, &BuffJsonOV::buffId);
      // Entries with the same id share one buff: id 3 for target 2 and again for target 20 becomes
      // a single buff for both. Inserting can move the elements, so `held` must take the returned
      // iterator.
      if (held == all.end()) held = all.insert(held, BuffJsonOV{id, {}});
      held->AddBuffTarget(buff["target"].text());
    }
    return all;
  });
}

// Returns whether a bonus of _self counts for _who or, if _who is null, for _self. A bonus without a target is for _self alone.
template <class Accepts> static bool isFor(const IPropertyJson* _self, const IPropertyJson* _who, bool untargeted, Accepts accepts) {
  return _who ? accepts(*_who) : untargeted || (_self && accepts(*_self));
}

static Property chosen(const std::vector<PropertyJsonOV>& entries, bool isPer, const IPropertyJson* _self, const IPropertyJson* _who) {
  std::vector<Json::Pair> taken;  // if a stat comes twice, the last one counts
  // Targets are gone from the names here. For a _self that accepts 20, "crit":0.01 and
  // "crit_20":0.05 are both taken as crit, and the result is 0.05, not 0.06.
  for (const PropertyJsonOV& entry : entries)
    if (entry.isPer == isPer && isFor(_self, _who, !entry.targetTo, [&](auto& one) { return one.IsTargetToProperty(entry.targetTo); }))
      taken.emplace_back(entry.namePropertyValue, entry.value);
  Property property;
  if (!taken.empty()) property.InitValueFromJson(Json::members(std::move(taken)));
  return property;
}
Property PropertyJson::GetProperty(const IPropertyJson* _self, const IPropertyJson* _who) const {
  return chosen(DicProperty(), false, _self, _who);
}
// "pAtk%":0.1 arrives in the ordinary pAtk field as 0.1, so don't add this record to the flat one
// of GetProperty.
Property PropertyJson::GetPropertyPer(const IPropertyJson* _self, const IPropertyJson* _who) const {
  return chosen(DicProperty(), true, _self, _who);
}
Property PropertyJson::GetPropertyUp(const IPropertyJson* _self, const IPropertyJson* _who) const {
  return chosen(DicPropertyUp(), false, _self, _who);
}
Property PropertyJson::GetPropertyPerUp(const IPropertyJson* _self, const IPropertyJson* _who) const {
  return chosen(DicPropertyUp(), true, _self, _who);
}

std::vector<BuffJsonOV> PropertyJson::GetBuff(const IPropertyJson* _self, const IPropertyJson* _who) const {
  std::vector<BuffJsonOV> all = DicBuffs();
  std::erase_if(all, [&](const BuffJsonOV& buff) {
    return buff.buffId < 1 || !isFor(_self, _who, buff.listBuffTarget.empty(), [&](auto& one) { return buff.ISInBuffTage(one); });
  });
  return all;
}
