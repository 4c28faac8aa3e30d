// Notes each change of a document on its thread, so that all of them can be taken back; it costs what changed, not what there is.
//   Journal journal; … journal.undo();
#pragma once
#include "engine/core/json.h"

class Journal {
 public:
  struct Change {
    enum Kind : uint8_t { added, replaced, removed } kind;
    Json document;     // the list or object whose item or member it was
    size_t place;      // in it
    std::string name;  // of the member
    Json before;
  };

  Journal() : outer(std::exchange(open, this)) {}
  ~Journal() { open = outer; }
  Journal(const Journal&) = delete;
  const std::vector<Change>& changes() const { return all; }
  void undo(size_t from = 0);  // the latest first

 private:
  friend class Json;
  static constinit thread_local Journal* open;
  Journal* outer;
  std::vector<Change> all;
};
