#include "engine/core/json.h"

#include <rapidjson/error/en.h>
#include <rapidjson/reader.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>
#include <unordered_map>

struct Json::Text : Node { std::string value; };
struct Json::List : Node { std::vector<Json> items; };
struct Json::Members : Node { std::vector<Pair> pairs; };

static const Json nothing = nullptr;

Json::Json(std::string value) : kind_(string) { node_ = new Text{{}, std::move(value)}; }
Json::Json(std::string_view value) : Json(std::string(value)) {}
Json::Json(const char* value) : Json(std::string(value)) {}
Json::Json(std::initializer_list<Field> fields) : kind_(object) {
  auto* node = new Members;
  node->pairs.reserve(fields.size());
  for (const Field& field : fields) node->pairs.emplace_back(field.name, field.value);
  node_ = node;
}

Json Json::list(std::vector<Json> items) {
  Json list;
  list.node_ = new List{{}, std::move(items)};
  list.kind_ = array;
  return list;
}

static bool doubled(const std::vector<Json::Pair>& pairs) {
  if (pairs.size() > 32) {  // by hash, as comparing each with each would take for ever
    std::unordered_map<std::string_view, size_t> seen;
    return !std::ranges::all_of(pairs, [&](auto& pair) { return seen.emplace(pair.first, 0).second; });
  }
  for (size_t i = 1; i < pairs.size(); ++i)
    for (size_t j = 0; j < i; ++j)
      if (pairs[i].first == pairs[j].first) return true;
  return false;
}

Json Json::members(std::vector<Pair> pairs) {
  if (doubled(pairs)) {
    std::unordered_map<std::string, size_t> places;
    std::vector<Pair> last;
    for (Pair& pair : pairs) {
      const auto [place, fresh] = places.emplace(pair.first, last.size());
      if (fresh) last.push_back(std::move(pair));
      else last[place->second].second = std::move(pair.second);
    }
    pairs = std::move(last);
  }
  Json all;
  all.node_ = new Members{{}, std::move(pairs)};
  all.kind_ = object;
  return all;
}

void Json::drop() {
  if (kind_ == string) delete static_cast<Text*>(node_);
  else if (kind_ == array) delete static_cast<List*>(node_);
  else delete static_cast<Members*>(node_);
}

size_t Json::size() const { return kind_ == array ? items().size() : members().size(); }

const Json* Json::find(std::string_view key) const {
  for (const Pair& pair : members())
    if (pair.first == key) return &pair.second;
  return nullptr;
}

const Json& Json::operator[](std::string_view key) const& {
  const Json* value = find(key);
  return value ? *value : nothing;
}
const Json& Json::operator[](int index) const& { return index >= 0 && size_t(index) < items().size() ? items()[size_t(index)] : nothing; }

const Json& Json::at(std::string_view key) const {
  if (const Json* value = find(key)) return *value;
  throw std::out_of_range("no member " + std::string(key));
}

const std::vector<Json>& Json::items() const& {
  static const std::vector<Json> none;
  return kind_ == array ? static_cast<List*>(node_)->items : none;
}
const std::vector<Json::Pair>& Json::members() const& {
  static const std::vector<Pair> none;
  return kind_ == object ? static_cast<Members*>(node_)->pairs : none;
}

void Json::set(std::string_view key, Json value) {
  if (kind_ == null) *this = members({});
  if (kind_ != object) throw std::logic_error("not an object");
  if (const Json* old = find(key)) const_cast<Json&>(*old) = std::move(value);
  else static_cast<Members*>(node_)->pairs.emplace_back(key, std::move(value));
}
void Json::add(Json item) {
  if (kind_ == null) *this = list();
  if (kind_ != array) throw std::logic_error("not an array");
  static_cast<List*>(node_)->items.push_back(std::move(item));
}
void Json::remove(std::string_view key) {
  if (kind_ == object) std::erase_if(static_cast<Members*>(node_)->pairs, [&](const Pair& pair) { return pair.first == key; });
}
void Json::remove(int index) {
  if (index < 0 || size_t(index) >= items().size()) return;
  auto& all = static_cast<List*>(node_)->items;
  all.erase(all.begin() + index);
}

Json Json::copy() const {
  if (kind_ == array) {
    std::vector<Json> all;
    for (const Json& item : items()) all.push_back(item.copy());
    return list(std::move(all));
  }
  if (kind_ == object) {
    std::vector<Pair> all;
    for (const auto& [key, value] : members()) all.emplace_back(key, value.copy());
    return members(std::move(all));
  }
  return *this;
}

const std::string& Json::str() const {
  static const std::string none;
  return kind_ == string ? static_cast<Text*>(node_)->value : none;
}

std::string Json::text() const {
  switch (kind_) {
    case boolean: return int_ ? "true" : "false";
    case int32: case int64: return ::text(int_);
    case real: return ::text(real_);
    default: return str();
  }
}

// --- writing

static void quote(std::string& out, std::string_view text) {
  out += '"';
  for (const char c : text) {
    constexpr std::string_view named = "\b\f\n\r\t", names = "bfnrt";
    if (c == '"' || c == '\\') (out += '\\') += c;
    else if (uint8_t(c) >= 0x20) out += c;
    else if (const size_t at = named.find(c); at != std::string_view::npos) (out += '\\') += names[at];
    else {
      constexpr char hex[] = "0123456789abcdef";
      ((out += "\\u00") += hex[uint8_t(c) >> 4]) += hex[uint8_t(c) & 15];
    }
  }
  out += '"';
}

static void dump(std::string& out, const Json& json) {
  char between = '[';
  if (json.kind() == Json::null) out += "null";
  else if (json.kind() == Json::string) quote(out, json.str());
  else if (json.kind() == Json::real) {
    const std::string number = json.text();
    if (number.find_first_of("in") != std::string::npos) out += "null";  // there is no infinity in a document
    else out += number.find_first_of(".e") == std::string::npos ? number + ".0" : number;
  } else if (json.plain()) out += json.text();
  else if (json.isArray()) {
    for (const Json& item : json.items()) out += std::exchange(between, ','), dump(out, item);
    out += json.items().empty() ? "[]" : "]";
  } else {
    between = '{';
    for (const auto& [key, value] : json.members()) {
      out += std::exchange(between, ',');
      quote(out, key);
      out += ':';
      dump(out, value);
    }
    out += json.members().empty() ? "{}" : "}";
  }
}

std::string Json::dump() const {
  std::string out;
  ::dump(out, *this);
  return out;
}

// --- parsing

// Fills a document from the parser's events: what is finished lies on one stack until its list or object takes it.
struct Filler : rapidjson::BaseReaderHandler<rapidjson::UTF8<>, Filler> {
  static constexpr int deepest = 500;  // a document ends as deep as it began, on the program's own stack
  std::vector<Json> values;
  std::vector<std::string> keys;
  int depth = 0;

  template <class V> bool put(V&& value) { return values.emplace_back(std::forward<V>(value)), true; }
  bool Null() { return put(nullptr); }
  bool Bool(bool value) { return put(value); }
  bool Int(int value) { return put(value); }
  bool Uint(unsigned value) { return put(value); }
  bool Int64(int64_t value) { return put(value); }
  bool Uint64(uint64_t value) { return value <= INT64_MAX ? put(int64_t(value)) : put(double(value)); }
  bool Double(double value) { return put(value); }
  bool String(const char* text, unsigned size, bool) { return put(std::string(text, size)); }
  bool Key(const char* text, unsigned size, bool) { return keys.emplace_back(text, size), true; }
  bool StartObject() { return ++depth <= deepest; }
  bool StartArray() { return ++depth <= deepest; }
  bool EndArray(unsigned count) {
    --depth;
    const auto from = values.end() - count;
    std::vector<Json> items(std::make_move_iterator(from), std::make_move_iterator(values.end()));
    values.erase(from, values.end());
    return put(Json::list(std::move(items)));
  }
  bool EndObject(unsigned count) {
    --depth;
    std::vector<Json::Pair> pairs;
    pairs.reserve(count);
    auto key = keys.end() - count;
    for (auto value = values.end() - count; value != values.end(); ++value, ++key) pairs.emplace_back(std::move(*key), std::move(*value));
    keys.erase(keys.end() - count, keys.end());
    values.erase(values.end() - count, values.end());
    return put(Json::members(std::move(pairs)));
  }
};

Json Json::parse(std::string_view text) {
  Filler filler;
  rapidjson::Reader reader;
  rapidjson::MemoryStream stream(text.data(), text.size());
  if (const auto result = reader.Parse<rapidjson::kParseIterativeFlag>(stream, filler); !result)
    throw std::invalid_argument(std::string(rapidjson::GetParseError_En(result.Code())) + " at byte " + std::to_string(result.Offset()));
  return std::move(filler.values.back());
}

// --- the reading rule

template <class N> static bool number(std::string_view text, N& to) {
  N value{};
  if (text.starts_with('+')) text.remove_prefix(1);
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (text.empty() || error != std::errc() || end != text.data() + text.size()) return false;
  to = value;
  return true;
}

bool read(const Json& from, double& to) {
  if (from.kind() == Json::string) return number(trimmed(from.str()), to);
  if (from.kind() == Json::real) to = from.real_;
  else if (from.kind() == Json::int32 || from.kind() == Json::int64) to = double(from.int_);
  else return false;
  return true;
}

bool read(const Json& from, int64_t& to) {
  if (from.kind() == Json::int32 || from.kind() == Json::int64) return to = from.int_, true;
  double real;
  if (from.kind() == Json::string && number(trimmed(from.str()), to)) return true;  // a long one exactly
  if (!read(from, real) || real != std::trunc(real) || std::abs(real) > 9e18) return false;
  return to = int64_t(real), true;
}

bool read(const Json& from, int32_t& to) {
  int64_t wide;
  if (!read(from, wide) || wide != int32_t(wide)) return false;
  return to = int32_t(wide), true;
}

bool read(const Json& from, float& to) {
  double wide;
  if (!read(from, wide)) return false;
  return to = float(wide), true;
}

bool read(const Json& from, bool& to) {
  double value;
  if (from.kind() == Json::boolean) to = from.int_;
  else if (read(from, value)) to = value != 0;
  else if (sameWord(from.str(), "true")) to = true;
  else if (sameWord(from.str(), "false")) to = false;
  else return false;
  return true;
}

bool read(const Json& from, std::string& to) {
  if (!from.plain()) return false;
  return to = from.text(), true;
}

bool Json::same(const Json& other) const { return kind_ == other.kind_ && (kind_ == string ? str() == other.str() : int_ == other.int_); }
bool Json::operator==(int value) const {
  int64_t number;
  return read(*this, number) && number == value;
}

std::vector<Json> pieces(const Json& list) {
  if (list.isArray()) return list.items();
  std::vector<Json> all;
  if (list.isObject()) all.push_back(list);
  else for (std::string& piece : split(list.text())) all.emplace_back(std::move(piece));
  return all;
}
