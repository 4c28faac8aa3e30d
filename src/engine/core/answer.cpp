/*
 * Keeps one map from a question's address to the place of its answer, created on first use because
 * answers are noted while static objects are still being constructed.
 */
#include "engine/core/answer.h"

#include <stdexcept>

static std::map<const void*, std::string>& all() {
  static std::map<const void*, std::string> places;
  return places;
}

const std::map<const void*, std::string>& Answer::places() { return all(); }

void Answer::note(const void* question, const std::source_location& at) {
  const std::string place = at.file_name() + (":" + std::to_string(at.line()));
  const auto [former, isFirst] = all().emplace(question, place);
  if (!isFirst) throw std::logic_error("a question has two answers: " + former->second + " and " + place);
}
