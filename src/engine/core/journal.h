// Records all changes of JSON documents on the current thread, so that they can be undone. The cost depends on the number of changes,
// not on the size of the documents.
//   Journal journal; … journal.undo();
#pragma once
#include "engine/core/json.h"

class Journal {
 public:
  struct Change {
    enum Kind : uint8_t { added, replaced, removed } kind;
    Json document;     // the list or object that was changed
    size_t place;      // index of the item or member
    std::string name;  // of the member; empty in a list
    Json before;
  };

  Journal() : outer(std::exchange(open, this)) {}
  ~Journal() { open = outer; }
  Journal(const Journal&) = delete;
  const std::vector<Change>& changes() const { return all; }
  void undo(size_t from = 0);  // undoes all changes from this index on, the latest first

 private:
  friend class Json;
  static constinit thread_local Journal* open;
  Journal* outer;
  std::vector<Change> all;
};
