// A JSON value. Copies share the content of arrays and objects. Members keep their order, and 1 and 1.0 stay different.
#pragma once
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/text.h"

class Json {
 public:
  enum Kind : uint8_t { null, boolean, int32, int64, real, string, array, object };
  using Pair = std::pair<std::string, Json>;
  struct Field;  // a name with its value: {"id", text(id)}

  Json() = default;
  Json(std::nullptr_t) {}
  template <std::integral N> Json(N value)
      : kind_(std::same_as<N, bool>                    ? boolean
              : std::in_range<int32_t>(int64_t(value)) ? int32
                                                       : int64),
        int_(int64_t(value)) {}
  Json(double value) : kind_(real), real_(value) {}
  Json(std::string value);
  Json(std::string_view value);
  Json(const char* value);
  Json(std::initializer_list<Field> members);
  static Json list(std::vector<Json> items = {});
  static Json members(std::vector<Pair> pairs);  // if a name occurs twice, the last one counts
  static Json parse(std::string_view text);      // throws std::invalid_argument with the position

  Json(const Json& other) : kind_(other.kind_), int_(other.int_) {
    if (shared()) ++node_->refs;
  }
  Json(Json&& other) noexcept : kind_(std::exchange(other.kind_, null)), int_(other.int_) {}
  Json& operator=(Json other) noexcept {
    std::swap(kind_, other.kind_);
    std::swap(int_, other.int_);
    return *this;
  }
  ~Json() {
    if (shared() && --node_->refs == 0) drop();
  }

  Kind kind() const { return kind_; }
  bool isNull() const { return kind_ == null; }
  bool isObject() const { return kind_ == object; }
  bool isArray() const { return kind_ == array; }
  bool plain() const { return kind_ != null && kind_ < array; }
  size_t size() const;  // of an array or object, otherwise 0
  bool has(std::string_view key) const { return find(key); }
  const Json* find(std::string_view key) const;
  const Json& operator[](std::string_view key) const&;  // a missing member reads as null
  const Json& operator[](const char* key) const& { return (*this)[std::string_view(key)]; }
  const Json& operator[](int index) const&;    // a missing item reads as null
  const Json& at(std::string_view key) const;  // throws if it is missing
  const std::vector<Json>& items() const&;     // empty if it isn't an array
  const std::vector<Pair>& members() const&;   // empty if it isn't an object

  // These return copies, for a temporary document: for (… : Json::parse(text)["rows"].items())
  Json operator[](std::string_view key) && { return std::as_const(*this)[key]; }
  Json operator[](const char* key) && { return std::as_const(*this)[std::string_view(key)]; }
  Json operator[](int index) && { return std::as_const(*this)[index]; }
  std::vector<Json> items() && { return std::as_const(*this).items(); }
  std::vector<Pair> members() && { return std::as_const(*this).members(); }

  // All copies share the change. A null becomes an object or a list.
  void set(std::string_view key, Json value);
  void add(Json item);
  void remove(std::string_view key);
  void remove(int index);
  Json copy() const;  // a deep copy

  std::string text() const;        // of a plain value, otherwise empty
  const std::string& str() const;  // of a string, otherwise empty; without a copy
  std::string dump() const;
  bool same(const Json& other) const;  // the same shared content, or equal plain values
  bool operator==(int value) const;    // as read() does: 1 and "1" are equal
  bool operator==(std::string_view value) const { return plain() && text() == value; }
  bool operator==(const char* value) const { return *this == std::string_view(value); }

 private:
  struct Node {
    uint32_t refs = 1;
  };
  struct Text;
  struct List;
  struct Members;
  bool shared() const { return kind_ >= string; }
  void drop();

  Kind kind_ = null;
  union {
    int64_t int_ = 0;
    double real_;
    Node* node_;
  };
  friend bool read(const Json&, int64_t&);
  friend bool read(const Json&, double&);
  friend bool read(const Json&, bool&);
};

struct Json::Field {
  const char* name;
  Json value;
};

// Reads a value into a field; the field's type decides what is accepted. False: it can't be read, and the field stays unchanged.
bool read(const Json& from, bool& to);
bool read(const Json& from, int32_t& to);
bool read(const Json& from, int64_t& to);
bool read(const Json& from, float& to);
bool read(const Json& from, double& to);
bool read(const Json& from, std::string& to);
inline bool read(const Json& from, Json& to) {
  to = from;
  return true;
}
std::vector<Json> pieces(const Json& list);  // an array's items, the pieces of text with commas, or the single value

template <class T> T as(const Json& from, T otherwise = {}) {
  read(from, otherwise);
  return otherwise;
}
template <class T> std::vector<T> listOf(const Json& from) {  // "12,,15" gives 12 and 15
  std::vector<T> all;
  for (const Json& piece : pieces(from)) all.push_back(as<T>(piece));
  return all;
}
