/*
 * Turns the text of a sequence into steps. parseSequence cuts it at ";", and parseStep cuts each
 * piece at "->", then "@", then the brackets and commas. One bad step throws, so the caller gets
 * no steps at all. The pieces are views into the text; only the finished step holds copies.
 */
#include "engine/sequence/sequence.h"

#include <stdexcept>

#include "engine/core/json.h"

// Splits the text at each `sign` that is outside of all brackets.
static std::vector<std::string_view> splitOutside(std::string_view text, std::string_view sign) {
  std::vector<std::string_view> pieces;
  size_t from = 0;
  int depth = 0;
  for (size_t at = 0; at < text.size(); ++at) {
    // Signs inside brackets don't split: "a,(b,c)" gives "a" and "(b,c)".
    depth += (text[at] == '(') - (text[at] == ')');
    if (depth != 0 || !text.substr(at).starts_with(sign)) continue;
    pieces.push_back(trimmed(text.substr(from, at - from)));
    from = at + sign.size();
  }
  pieces.push_back(trimmed(text.substr(from)));
  return pieces;
}

static std::string_view inBrackets(std::string_view call) {
  const size_t open = call.find('(');
  if (open == std::string_view::npos || !call.ends_with(')')) throw std::invalid_argument(format("{0} lacks a bracket", call));
  return trimmed(call.substr(open + 1, call.size() - open - 2));
}

static std::string messageIn(std::string_view call) {
  if (!call.starts_with("Message(")) throw std::invalid_argument(format("{0} is no message", call));
  return std::string(inBrackets(call));
}

static SequenceStep parseStep(std::string_view text) {
  constexpr std::string_view required = "required ";
  SequenceStep step;
  step.required = text.starts_with(required);
  if (step.required) text.remove_prefix(required.size());

  // "->" is split off first, so "@" has to stand before it.
  const std::vector<std::string_view> ends = splitOutside(text, "->"), parts = splitOutside(ends[0], "@");
  if (ends.size() > 1) step.announces = messageIn(ends[1]);
  // What can be read as a number is a time; anything else must be a Message(…), or messageIn
  // throws.
  if (parts.size() > 1 && !read(Json(parts[1]), step.at)) step.awaits = messageIn(parts[1]);
  step.command = trimmed(parts[0].substr(0, parts[0].find('(')));
  // Brackets are required even without parameters. "A()" has none, while "A(x,,y)" has three, the
  // second of them empty.
  if (const std::string_view all = inBrackets(parts[0]); !all.empty())
    for (const std::string_view one : splitOutside(all, ",")) step.parameters.emplace_back(one);
  return step;
}

Sequence parseSequence(std::string_view text) {
  Sequence steps;
  for (const std::string_view piece : splitOutside(text, ";"))
    if (!piece.empty()) steps.push_back(parseStep(piece));
  return steps;
}
