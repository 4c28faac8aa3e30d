// Records: a port's records, as the server sends them. List: a plain list of records.
#pragma once
#include "engine/core/describe.h"

// Stores Refs to Object whatever T is. So all types share the same code, which saves compile time.
template <class T> class List {
 public:
  size_t size() const { return all.size(); }
  bool empty() const { return all.empty(); }
  Ref<T> operator[](size_t index) const { return static_cast<T*>(all[index].get()); }
  struct Iterator {
    const Ref<Object>* at;
    Ref<T> operator*() const { return static_cast<T*>(at->get()); }
    Iterator& operator++() {
      ++at;
      return *this;
    }
    bool operator!=(const Iterator& other) const { return at != other.at; }
  };
  void add(Ref<T> record) { all.push_back(std::move(record)); }
  void clear() { all.clear(); }
  Iterator begin() const { return {all.data()}; }
  Iterator end() const { return {all.data() + all.size()}; }

  std::vector<Ref<Object>> all;
};

class AnyRecords {
 public:
  struct Change {
    std::vector<Ref<Object>> added, changed;
  };
  AnyRecords(const Type* const* type, size_t key, std::vector<Ref<Object>>& all);
  ~AnyRecords();
  // Takes one object or an array. Updates existing records in place, because screens hold them, and appends new ones. An object without an
  // id is logged and left out.
  Change merge(const Json& from);
  Change replace(const Json& from);  // for a list that the server sends whole
  Ref<Object> remove(int id);        // returns the removed record
  void clear();
  Object* find(int id) const;
  void sort(bool (*less)(void* rule, Object* a, Object* b), void* rule);  // stable

 protected:
  void add(const Ref<Object>& record);

 private:
  void place();
  int& idOf(Object* object) const;
  const Type* const* type;
  size_t key;
  std::vector<Ref<Object>>& all;
  struct Places* places;
};

template <class T, int T::*idField> class Records : public List<T>, public AnyRecords {
 public:
  using AnyRecords::clear;
  using AnyRecords::remove;
  using List<T>::all;
  void add(Ref<T> record) { AnyRecords::add(record); }  // replaces a record with the same id
  Records() : AnyRecords(&Described<T>::type, std::bit_cast<size_t>(idField), List<T>::all) {}
  Records(const Records&) = delete;
  Ref<T> find(int id) const { return static_cast<T*>(AnyRecords::find(id)); }
  template <class Less> void sort(Less less) {
    AnyRecords::sort([](void* less, Object* a, Object* b) { return (*static_cast<Less*>(less))(*static_cast<T*>(a), *static_cast<T*>(b)); },
                     &less);
  }
};
