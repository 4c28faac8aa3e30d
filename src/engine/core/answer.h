// Answers a question of a lower floor. Write this into any source file:
//   static const Answer tellsWanted{sweptFor, [] { return RaidsV2VO::wanted; }};
// A second answer stops the program at startup. A test may replace an answer: sweptFor = [] { return 7; };
#pragma once
#include <map>
#include <source_location>
#include <string>
#include <type_traits>

#include "engine/core/question.h"

class Answer {
 public:
  template <class R, class... A>
  Answer(Question<R(A...)>& question, std::type_identity_t<R (*)(A...)> answer, std::source_location at = std::source_location::current()) {
    note(&question, at);
    question = answer;
  }
  static const std::map<const void*, std::string>& places();  // from a question's address to its answer's place: "src/main.cpp:118"

 private:
  static void note(const void* question, const std::source_location& at);  // throws std::logic_error if the question already has an answer
};
