/*
 * Implements a JSON value as a tagged union whose strings, arrays and objects live in heap nodes
 * with a reference count. parse() runs a recursive Reader over the text, which gathers items and
 * pairs in vectors and hands them to Json::list() and Json::members(); dump() walks the finished
 * tree back into text. set(), add() and remove() change the shared node in place, so the other
 * holders see it too, and first leave an entry in the thread's open Journal, if there is one. The
 * read() functions convert a value into a typed field and return whether it fits.
 */
#include "engine/core/json.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <stdexcept>
#include <unordered_map>

#include "engine/core/digits.h"
#include "engine/core/journal.h"

// No method here changes the value after construction, so copies can share the node and still
// behave like separate strings.
struct Json::Text : Node {
  std::string value;
};
struct Json::List : Node {
  std::vector<Json> items;
};
// A vector keeps the members in order, at the price of a linear search for each name.
struct Json::Members : Node {
  std::vector<Pair> pairs;
};

// Stands for missing members and items, so operator[] can return a reference. Indexing it gives
// null again, which lets lookups be chained.
static const Json nothing = nullptr;

// The {} initialises the Node base, so refs starts at 1 for this first owner.
Json::Json(std::string value) : kind_(string) { node_ = new Text{{}, std::move(value)}; }
Json::Json(std::string_view value) : Json(std::string(value)) {}
Json::Json(const char* value) : Json(std::string(value)) {}
// Doesn't look for doubled names as members() does: if a name is given twice, find() returns the
// first.
Json::Json(std::initializer_list<Field> fields) : kind_(object) {
  auto* node = new Members;
  node->pairs.reserve(fields.size());
  for (const Field& field : fields) node->pairs.emplace_back(field.name, field.value);
  node_ = node;
}

Json Json::list(std::vector<Json> items) {
  Json list;
  // The node comes before the kind: if new throws, the destructor still sees a null and has
  // nothing to release.
  list.node_ = new List{{}, std::move(items)};
  list.kind_ = array;
  return list;
}

static bool doubled(const std::vector<Json::Pair>& pairs) {
  if (pairs.size() > 32) {  // with a hash table: comparing each with each would take too long
    std::unordered_map<std::string_view, size_t> seen;
    return !std::ranges::all_of(pairs, [&](auto& pair) { return seen.emplace(pair.first, 0).second; });
  }
  // At most 32 pairs get here, so there are at most 32 * 31 / 2 = 496 comparisons, and no
  // allocation.
  for (size_t i = 1; i < pairs.size(); ++i)
    for (size_t j = 0; j < i; ++j)
      if (pairs[i].first == pairs[j].first) return true;
  return false;
}

// The last value of a doubled name wins, but at the place of the first: a=1, b=2, a=3 becomes a=3,
// b=2.
Json Json::members(std::vector<Pair> pairs) {
  if (doubled(pairs)) {
    std::unordered_map<std::string, size_t> places;
    std::vector<Pair> last;
    for (Pair& pair : pairs) {
      // last.size() is the index that a fresh pair is about to get. The name is copied into the
      // map, because the pair is moved from right after.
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

// Node has no virtual destructor, so the kind has to select the real type. Deleting a list or an
// object destroys its children, which can lead back here.
void Json::drop() {
  if (kind_ == string) delete static_cast<Text*>(node_);
  else if (kind_ == array) delete static_cast<List*>(node_);
  else delete static_cast<Members*>(node_);
}

size_t Json::size() const { return kind_ == array ? items().size() : members().size(); }

// The pointer leads into the vector of pairs, so adding or removing members of the same object can
// make it invalid. Other kinds have no members and give nullptr.
const Json* Json::find(std::string_view key) const {
  for (const Pair& pair : members())
    if (pair.first == key) return &pair.second;
  return nullptr;
}

const Json& Json::operator[](std::string_view key) const& {
  const Json* value = find(key);
  return value ? *value : nothing;
}
// The sign is checked before the cast, which would turn -1 into a huge index.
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
  // A null has no node, so it gets a new one. Copies taken of it earlier stay null.
  if (kind_ == null) *this = members({});
  if (kind_ != object) throw std::logic_error("not an object");
  auto& pairs = static_cast<Members*>(node_)->pairs;
  const auto old = std::ranges::find(pairs, key, &Pair::first);
  const bool isNew = old == pairs.end();
  // The entry must come before the change, because it needs the old value. Its copy of *this
  // shares the node and so keeps it alive. Setting an equal plain value or the same shared content
  // leaves no entry.
  if (Journal::open && (isNew || !old->second.same(value)))
    Journal::open->all.push_back({isNew ? Journal::Change::added : Journal::Change::replaced, *this, size_t(old - pairs.begin()),
                                  std::string(key), isNew ? Json() : old->second});
  if (isNew) pairs.emplace_back(key, std::move(value));
  else old->second = std::move(value);
}
void Json::add(Json item) {
  if (kind_ == null) *this = list();
  if (kind_ != array) throw std::logic_error("not an array");
  auto& all = static_cast<List*>(node_)->items;
  // Must run before push_back(), while size() is still the index that the new item will get.
  if (Journal::open) Journal::open->all.push_back({Journal::Change::added, *this, all.size(), {}, {}});
  all.push_back(std::move(item));
}
void Json::remove(std::string_view key) {
  if (kind_ != object) return;
  auto& pairs = static_cast<Members*>(node_)->pairs;
  const auto old = std::ranges::find(pairs, key, &Pair::first);
  if (old == pairs.end()) return;
  // Stores the index and the value before erase() destroys the pair and moves the later ones down.
  if (Journal::open) Journal::open->all.push_back({Journal::Change::removed, *this, size_t(old - pairs.begin()), old->first, old->second});
  pairs.erase(old);
}
void Json::remove(int index) {
  // items() is empty for other kinds, so this check also protects the cast to List below.
  if (index < 0 || size_t(index) >= items().size()) return;
  auto& all = static_cast<List*>(node_)->items;
  const auto old = all.begin() + index;
  if (Journal::open) Journal::open->all.push_back({Journal::Change::removed, *this, size_t(index), {}, *old});
  all.erase(old);
}

// Arrays and objects get new nodes at every level. A string may keep sharing its node, since it
// isn't changed in place.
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

// The :: selects the free functions instead of this method. Null, arrays and objects end in str(),
// which is empty for them.
std::string Json::text() const {
  switch (kind_) {
    case boolean: return int_ ? "true" : "false";
    case int32:
    case int64: return ::text(int_);
    case real: return ::text(real_);
    default: return str();
  }
}

// --- writing

static void quote(std::string& out, std::string_view text) {
  out += '"';
  for (const char c : text) {
    // The two strings match by position: a newline is the third in one, and its letter n is the
    // third in the other.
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
  // exchange() yields the opening bracket before the first item and a comma before each later one.
  // Without items it never runs, so the last line must add both brackets.
  char between = '[';
  if (json.kind() == Json::null) out += "null";
  else if (json.kind() == Json::string) quote(out, json.str());
  else if (json.kind() == Json::real) {
    // A number without point or exponent gets ".0" added: 5 becomes 5.0, which parse() reads as a
    // real again and not as an integer.
    const std::string number = json.text();
    if (number.find_first_of("in") != std::string::npos) out += "null";  // "inf" or "nan", which JSON doesn't have
    else out += number.find_first_of(".e") == std::string::npos ? number + ".0" : number;
  } else if (json.plain()) out += json.text();
  else if (json.isArray()) {
    for (const Json& item : json.items()) {
      out += std::exchange(between, ',');
      dump(out, item);
    }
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

// --- reading

namespace {
// Reads a text that it doesn't own and that must outlive it. Each method starts at the position
// "at" and leaves it behind what it has read; errors leave through fail(), which adds this
// position.
class Reader {
 public:
  explicit Reader(std::string_view text) : begin(text.data()), at(begin), end(begin + text.size()) {}
  Json document() {
    Json all = value();
    if (peek()) fail("more than one value");
    return all;
  }

 private:
  static constexpr int deepest = 500;          // limited, because reading and destroying are recursive
  static constexpr int mostParts = 2'000'000;  // objects and arrays; limited, because an empty one takes 3 bytes of text, but 60 of memory

  [[noreturn]] void fail(const char* what) const {
    throw std::invalid_argument(std::string(what) + " at byte " + std::to_string(at - begin));
  }
  char peek() {  // the next character that isn't blank; 0: the end
    while (at != end && (*at == ' ' || *at == '\n' || *at == '\r' || *at == '\t')) ++at;
    // 0 means the end to the callers, so a real zero byte must be refused, or the text behind it
    // would be ignored.
    if (at != end && !*at) fail("a stray sign");
    return at == end ? '\0' : *at;
  }
  Json word(std::string_view expected, Json meant) {
    // Compares only the length of the word. In "truex" the x is left over and fails in the
    // caller's next check.
    if (std::string_view(at, size_t(end - at)).substr(0, expected.size()) != expected) fail("an unknown word");
    at += expected.size();
    return meant;
  }
  Json value() {
    switch (peek()) {
      case '{': return object();
      case '[': return array();
      case '"': {
        std::string text;
        string(text);
        return Json(std::move(text));
      }
      case 't': return word("true", true);
      case 'f': return word("false", false);
      case 'n': return word("null", nullptr);
      // Anything unknown comes here too, even the end of the text, and number() fails because it
      // finds no digit.
      default: return number();
    }
  }
  bool opens(char closing) {  // false: the object or array is empty
    if (++depth > deepest) fail("too deep");
    if (++parts > mostParts) fail("too many parts");
    ++at;
    // Empty brackets end here: goesOn() won't be called for them, so this has to skip the closing
    // one and lower the depth itself.
    return peek() != closing || (++at, --depth, false);
  }
  bool goesOn(char closing) {  // called after each value; false: it was the last one
    const char next = peek();
    if (next != ',' && next != closing) fail(closing == '}' ? "missing , or }" : "missing , or ]");
    ++at;
    // After a comma the caller's loop expects another value or name, so "[1,]" fails there.
    return next == ',' || (--depth, false);
  }
  Json array() {
    std::vector<Json> items;
    // Taken before opens() raises the depth, so arrays side by side share an entry while nested
    // ones use others. The depth is at most 500 here, the last index.
    uint8_t& usual = lists[size_t(depth)];
    if (opens(']')) {
      items.reserve(usual);
      do items.push_back(value());
      while (goesOn(']'));
      // After an array of 1000 items, the next one at this depth reserves only 16.
      usual = uint8_t(std::min(items.size(), size_t(16)));
    }
    return Json::list(std::move(items));
  }
  Json object() {
    std::vector<Json::Pair> pairs;
    uint8_t& usual = sizes[size_t(depth)];
    pairs.reserve(usual);
    if (opens('}')) do {
        if (peek() != '"') fail("missing name");
        // Filled in place. The references stay valid during value(), because nested objects have
        // vectors of their own.
        auto& [name, to] = pairs.emplace_back();
        string(name);
        if (peek() != ':') fail("missing :");
        ++at;
        to = value();
      } while (goesOn('}'));
    // 255 is the most that uint8_t holds; 300 would be stored as 44.
    usual = uint8_t(std::min(pairs.size(), size_t(255)));
    return Json::members(std::move(pairs));
  }

  Json number() {
    const char* const from = at;
    const auto digits = [&] {
      const char* const first = at;
      while (at != end && *at >= '0' && *at <= '9') ++at;
      if (at == first) fail(first == from ? "no value" : "missing digit");
    };
    if (at != end && *at == '-') ++at;
    // No digit may follow a leading 0: "01" ends after the 0, and the caller then fails at the 1.
    if (at != end && *at == '0') ++at;
    else digits();
    bool whole = true;
    if (at != end && *at == '.') {
      ++at;
      whole = false;
      digits();
    }
    if (at != end && (*at == 'e' || *at == 'E')) {
      ++at;
      whole = false;
      if (at != end && (*at == '+' || *at == '-')) ++at;
      digits();
    }
    int64_t exact = 0;
    // Fewer than 18 characters are at most 17 digits, which can't overflow int64_t.
    if (whole && at - from < 18) {  // the fast way, for nearly all numbers
      const bool minus = *from == '-';
      for (const char* digit = from + minus; digit != at; ++digit) exact = exact * 10 + (*digit - '0');
      return minus ? -exact : exact;
    }
    // A whole number that doesn't fit into int64_t goes on and becomes a real.
    if (whole && readNumber({from, at}, exact)) return exact;
    double real = 0;
    if (!readNumber({from, at}, real)) real = std::strtod(std::string(from, at).c_str(), nullptr);  // out of range: becomes 0 or infinite
    if (std::isinf(real)) fail("a number too large");
    return real;
  }

  void string(std::string& all) {  // all: must be empty
    const char* from = ++at;
    const auto plain = [&] {
      while (at != end && *at != '"' && *at != '\\' && uint8_t(*at) >= 0x20) ++at;
    };
    plain();
    // Without an escape a single copy is enough; at++ also steps over the closing quote.
    if (at != end && *at == '"') {
      all.assign(from, at++);
      return void();
    }
    // Each round appends the stretch before the character that stopped plain(), then handles that
    // character. The end must be checked first, as the later checks read *at.
    for (;; plain()) {
      all.append(from, at);
      if (at == end) fail("an open string");
      if (uint8_t(*at) < 0x20) fail("a control sign in a string");
      if (*at++ == '"') return;
      escape(all);
      from = at;
    }
  }
  void escape(std::string& all) {
    constexpr std::string_view names = "\"\\/bfnrt", meant = "\"\\/\b\f\n\r\t";
    // At the end of the text this is 0, which isn't among the names and so fails below.
    const char name = at == end ? '\0' : *at++;
    if (name == 'u') {
      uint32_t code = hex();
      // Characters above U+FFFF come as two escapes that carry 10 bits each. D83D and DE00 leave
      // 0x3D and 0x200, which join to 0xF600; adding 0x10000 gives U+1F600.
      if (code >> 10 == 0xD800 >> 10) {
        if (end - at < 6 || at[0] != '\\' || at[1] != 'u') fail("half a letter");
        at += 2;
        const uint32_t second = hex();
        if (second >> 10 != 0xDC00 >> 10) fail("half a letter");
        code = 0x10000 + ((code & 0x3FF) << 10 | (second & 0x3FF));
      } else if (code >> 10 == 0xDC00 >> 10) fail("half a letter");
      return addCharacter(all, code);
    }
    const size_t which = names.find(name);
    if (which == names.npos) fail("an unknown escape");
    all += meant[which];
  }
  uint32_t hex() {
    uint32_t code = 0;
    // from_chars() also accepts fewer digits, as in "12G4", so it must have stopped exactly behind
    // the fourth.
    if (end - at < 4 || std::from_chars(at, at + 4, code, 16).ptr != at + 4) fail("a broken escape");
    at += 4;
    return code;
  }

  const char *const begin, *at, *const end;
  int depth = 0, parts = 0;
  // Sizes of the last object and array at each depth. The next one often has the same size.
  uint8_t sizes[deepest + 1] = {}, lists[deepest + 1] = {};
};
}  // namespace

Json Json::parse(std::string_view text) { return Reader(text).document(); }

// --- reading values into fields

static std::string_view digitsOf(const std::string& text) {
  const std::string_view digits = trimmed(text);
  // starts_with() serves as the count of characters to skip: 1 for "+5", otherwise 0. The result
  // points into the text.
  return digits.substr(digits.starts_with('+'));
}

bool read(const Json& from, double& to) {
  if (from.kind() == Json::string) return readNumber(digitsOf(from.str()), to);
  if (from.kind() == Json::real) to = from.real_;
  else if (from.kind() == Json::int32 || from.kind() == Json::int64) to = double(from.int_);
  else return false;
  return true;
}

bool read(const Json& from, int64_t& to) {
  if (from.kind() == Json::int32 || from.kind() == Json::int64) {
    to = from.int_;
    return true;
  }
  double real;
  if (from.kind() == Json::string && readNumber(digitsOf(from.str()), to)) return true;  // exact even with many digits
  // Only whole numbers pass: 3.0 gives 3, 3.5 fails. NaN fails too, since it differs from itself.
  // The limit keeps the cast within int64_t, which ends near 9.22e18.
  if (!read(from, real) || real != std::trunc(real) || std::abs(real) > 9e18) return false;
  to = int64_t(real);
  return true;
}

bool read(const Json& from, int32_t& to) {
  int64_t wide;
  // The cast keeps the low 32 bits, so a number that is too large changes: 4294967296 becomes 0
  // and is refused.
  if (!read(from, wide) || wide != int32_t(wide)) return false;
  to = int32_t(wide);
  return true;
}

bool read(const Json& from, float& to) {
  double wide;
  if (!read(from, wide)) return false;
  to = float(wide);
  return true;
}

bool read(const Json& from, bool& to) {
  double value;
  // Numbers are tried before the words, also those in strings: 2 gives true, 0 gives false.
  if (from.kind() == Json::boolean) to = from.int_;
  else if (read(from, value)) to = value != 0;
  else if (sameWord(from.str(), "true")) to = true;
  else if (sameWord(from.str(), "false")) to = false;
  else return false;
  return true;
}

bool read(const Json& from, std::string& to) {
  if (!from.plain()) return false;
  to = from.text();
  return true;
}

// int_ shares its bytes with real_ and node_, so this compares the bits of a real and the address
// of a node. Two separate arrays with equal items therefore differ.
bool Json::same(const Json& other) const {  // a null compares by its kind alone: after a move it still has old data
  return kind_ == other.kind_ && (kind_ == null || (kind_ == string ? str() == other.str() : int_ == other.int_));
}
bool Json::operator==(int value) const {
  int64_t number;
  return read(*this, number) && number == value;
}

// An object counts as one piece. Pieces of text stay strings, which listOf() converts afterwards.
std::vector<Json> pieces(const Json& list) {
  if (list.isArray()) return list.items();
  std::vector<Json> all;
  if (list.isObject()) all.push_back(list);
  else
    for (std::string& piece : split(list.text())) all.emplace_back(std::move(piece));
  return all;
}
