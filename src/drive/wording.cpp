/*
 * Turns texts, pictures and models into short words that keep what their look tells: a red text
 * gets "(red)" behind it, and pictures and models stand in braces. Texts and pictures share one
 * way of naming colours, which leaves out weak ones. Running times and fight numbers are replaced
 * in a separate step on plain text. Nothing is stored between calls, so their order doesn't
 * matter.
 */
#include "drive/wording.h"

#include <algorithm>

#include "engine/core/text.h"
#include "engine/draw/markup.h"
#include "stage/persons/PersonModel.h"

// Returns the name of a strong colour, as it has a meaning. "": brass, pale or dark, which is only decoration.
static std::string colourName(Colour colour) {
  const int high = std::max({colour.r, colour.g, colour.b}), low = std::min({colour.r, colour.g, colour.b}), range = high - low;
  // Dark means a highest part below 128, pale a range below 37% of it: 200, 150, 140 has a range
  // of 60, less than 74, and gets no name.
  if (high < 128 || range < high * .37) return {};
  // Each number is the upper end of a range of hues, so the order must stay ascending: 20 is
  // orange, 40 has no name. Red stands at both ends of the circle.
  static constexpr std::pair<float, const char*> names[] = {{15, "red"},    {36, "orange"}, {50, ""},        {70, "yellow"},
                                                            {170, "green"}, {260, "blue"},  {345, "purple"}, {360, "red"}};
  return std::ranges::find_if(names, [hue = hueOf(colour)](const auto& each) { return hue <= each.first; })->second;
}

// Replaces times, which run on, and all numbers in a fight: 9 d 23:59:38 becomes 9 d 0:00, and 1,335/4,012 becomes #/#.
std::string steady(const std::string& text, bool inFight) {
  const auto isDigit = [&](size_t at) { return at < text.size() && text[at] >= '0' && text[at] <= '9'; };
  std::string out;
  for (size_t at = 0; at < text.size();) {
    size_t end = at;
    bool isTime = false;  // also for 42 s and 5 h 41 min
    while (isDigit(end)) ++end;
    while (end > at && text[end] == ':' && isDigit(end + 1) && isDigit(end + 2)) {
      end += 3;
      isTime = true;
    }
    // The s must end the word: "42 s" becomes "0:00 s", but "3 swords" stays.
    isTime |= end > at && text.compare(end, 2, " s") == 0 && (end + 2 == text.size() || text[end + 2] == ' ');
    // Minutes count only after hours, so "10 min" alone stays as it is.
    isTime |= end > at && text.compare(end, 4, " min") == 0 && std::string_view(text).substr(0, at).ends_with(" h ");
    while (inFight && end > at && (isDigit(end) || ((text[end] == ',' || text[end] == '.') && isDigit(end + 1)))) ++end;
    if (end == at) out += text[at++];
    else {
      out += inFight ? "#" : isTime ? "0:00" : text.substr(at, end - at);
      at = end;
    }
  }
  return out;
}

std::string wordsOf(std::string_view text, const Look& look, bool plain) {
  std::string shown, said;
  for (const Run& run : readMarkup(text, look, plain, shown)) {
    const std::string colour = colourName(run.colour);
    said += !run.sprite.empty() ? "{" + run.sprite + "}" : shown.substr(run.from, run.to - run.from);
    // Looks at all that was said so far, so blanks at the start get no colour.
    if (!colour.empty() && !trimmed(said).empty()) said += "(" + colour + ")";
  }
  return std::string(trimmed(replaced(said, "\n", " ")));
}

std::string pictureName(std::string_view name, Colour tint) {
  // Without a slash, npos + 1 is 0 and own is the whole name. Such a picture is never called dark.
  const std::string_view own = name.substr(name.find('/') + 1);
  const bool isDark = own != name && std::max({tint.r, tint.g, tint.b}) < 160;
  const std::string colour = isDark ? "dark" : colourName(tint);
  return own.empty() || own.starts_with("plain-") ? "" : "{" + std::string(own) + (colour.empty() ? "" : " " + colour) + "}";
}

// "Wolf(Clone)" gives "Wolf", and a name without a bracket stays whole.
std::string modelName(const SceneObject& made) { return made.name.substr(0, made.name.find('(')); }

// Names the model, and the weapon and clothes that were loaded with it.
std::string figureName(const PersonModel& person) {
  // The closing brace must stay last: walkerName removes it to add the clothes.
  return "{" + join(person.Data ? person.Data->Data2ListURL() : std::vector{modelName(person.object())}, " ") + "}";
}
