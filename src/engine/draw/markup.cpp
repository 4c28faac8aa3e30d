/*
 * Parses texts with tags such as <b> or <color=#FF0000> into runs of one look, and fits named
 * colours to the background. readMarkup() walks through the text, lets readTag() decide whether a
 * "<" begins a tag, and changes the current run through apply(). A stack of open tags holds the
 * look to return to. What isn't a known tag stays visible as text.
 */
#include "engine/draw/markup.h"

#include <cmath>

#include "engine/core/letters.h"

// Counted in bytes from the "<". If no ">" follows within them, the "<" is shown as text, which
// also keeps the search short.
static constexpr size_t longestTag = 200;

struct Tag {
  std::string name, value;
  bool closing = false;
};

// Reads what is between "<" and ">": "color = #FF0000", "/ b", "sprite name=chest". False: it isn't a tag of the game.
static bool readTag(std::string_view inside, Tag& tag) {
  inside = trimmed(inside);
  tag.closing = inside.starts_with('/');
  if (tag.closing) inside = trimmed(inside.substr(1));
  else if (inside.ends_with('/')) inside = trimmed(inside.substr(0, inside.size() - 1));  // <br/>
  // The name ends at the first "=" or space. "sprite name=chest" leaves "name=chest", from which
  // "name" is dropped, so that it reads like "sprite=chest".
  const size_t end = std::min(inside.find_first_of("= "), inside.size());
  tag.name = lower(inside.substr(0, end));
  std::string_view rest = trimmed(inside.substr(end));
  if (tag.name == "sprite" && rest.starts_with("name")) rest = trimmed(rest.substr(4));
  const bool valued = rest.starts_with('=');
  if (valued) rest = trimmed(rest.substr(1));
  if (rest.size() > 1 && rest.front() == '"' && rest.back() == '"') rest = rest.substr(1, rest.size() - 2);
  tag.value = rest;
  // These take no value, so "<b 5>" isn't a tag and stays visible. The names below need one when
  // they open, and none when they close.
  for (const char* name : {"b", "i", "u", "br"})
    if (tag.name == name) return rest.empty();
  for (const char* name : {"size", "color", "sprite", "link"})
    if (tag.name == name) return tag.closing ? rest.empty() : valued && !rest.empty();
  return false;
}

float hueOf(Colour colour) {
  const int high = std::max({colour.r, colour.g, colour.b}), range = high - std::min({colour.r, colour.g, colour.b});
  // Grey has no hue, and would divide by zero below.
  if (!range) return 0;
  const float sixth = high == colour.r   ? float(colour.g - colour.b) / float(range)
                      : high == colour.g ? float(colour.b - colour.r) / float(range) + 2
                                         : float(colour.r - colour.g) / float(range) + 4;
  // Reds with more blue than green come out negative and move up by a full turn: 255, 0, 128 gives
  // -0.5, then 5.5, and so about 330.
  return 60 * (sixth < 0 ? sixth + 6 : sixth);
}

// Texts, tables and the server use pure colours such as #FF0000, which don't fit the game's palette. If a colour is bright and too pure,
// the palette's colour of the same hue replaces it.
Colour ofThePalette(Colour named) {
  struct Hue {
    float to, purest;
    uint32_t colour;
  };
  static constexpr Hue hues[] = {{14, .66f, 0xFF7F6C},  {42, .66f, 0xFFB35C}, {72, .5f, 0xF6DA94},  {165, .55f, 0x83C463},
                                 {250, .55f, 0x7CBEF5}, {330, .5f, 0xC79BFA}, {360, .66f, 0xFF7F6C}};
  // Takes the first row whose upper limit isn't below the hue. Red stands at both ends because its
  // hues lie around 0. The limit of 360 in the last row guarantees a match.
  const Hue& own = *std::ranges::find_if(hues, [hue = hueOf(named)](const Hue& each) { return hue <= each.to; });
  const int high = std::max({named.r, named.g, named.b}), low = std::min({named.r, named.g, named.b});
  // Dark and softer colours stay. For #FF0000 the range 255 is above 0.66 * 255 = 168.3, so it
  // becomes 0xFF7F6C. That colour has a range of 147 and would stay as it is.
  if (high < 0xB0 || float(high - low) <= own.purest * float(high)) return named;
  Colour drawn = own.colour;
  drawn.a = named.a;
  return drawn;
}

static float lightOf(Colour colour) {
  const auto part = [](uint8_t of) { return float(of) / 255 * float(of) / 255; };
  return .2126f * part(colour.r) + .7152f * part(colour.g) + .0722f * part(colour.b);
}
constexpr float mostOnPaper = .175f;

// On paper and gold, letters are dark. There a named colour is darkened, too, and keeps its hue.
static Colour asInk(Colour named) {
  // lightOf() grows with the square of the channels, hence the root. White has light 1, so its
  // channels are scaled by 0.418 to 106. The limits prevent a division by zero, and keep dark
  // colours from becoming brighter.
  const float part = std::sqrt(std::min(1.f, mostOnPaper / std::max(.01f, lightOf(named))));
  for (uint8_t* const each : {&named.r, &named.g, &named.b}) *each = uint8_t(float(*each) * part);
  return named;
}

static void apply(const Tag& tag, const Look& look, Run& run) {
  if (tag.name == "b") run.face = run.face == Face::title ? Face::title : Face::heavy;
  if (tag.name == "i") run.slanted = true;
  if (tag.name == "u") run.underlined = true;
  if (tag.name == "color" && colourFrom(tag.value, run.colour)) {
    // Judged by the colour of the whole text, not of the run: dark letters without an outline
    // count as ink.
    const bool isInk = lightOf(look.colour) < mostOnPaper && look.outline == 0;
    run.colour = isInk ? asInk(run.colour) : ofThePalette(run.colour);
  }
  if (tag.name == "link") {
    run.link = tag.value;
    run.underlined = true;
  }
  if (tag.name == "size") {
    // A percentage refers to the size around the tag, so nested ones multiply: 150% of 24 is 36,
    // and 50% inside that is 18. A value that isn't above 0 changes nothing.
    const bool part = tag.value.ends_with('%');
    const float value = as<float>(Json(std::string_view(tag.value).substr(0, tag.value.size() - part)));
    if (value > 0) run.size = std::clamp(part ? run.size * value / 100 : value, 8.f, 200.f);
  }
}

std::vector<Run> readMarkup(std::string_view text, const Look& look, bool plain, std::string& shown) {
  Run now;
  now.face = look.face;
  now.size = look.size;
  now.colour = look.colour;
  std::vector<Run> runs;
  std::vector<std::pair<std::string, Run>> open;  // each open tag, with the look before it
  // Ends the current run at the end of `shown` and begins the next with the same look. Empty runs
  // are dropped. `next` is where the new run begins in the given text.
  const auto close = [&](size_t next) {
    now.to = shown.size();
    if (now.to > now.from) runs.push_back(now);
    now.from = now.to;
    now.source = next;
  };
  for (size_t at = 0; at < text.size();) {
    const size_t next = plain ? text.size() : std::min(text.find('<', at), text.size());
    shown += text.substr(at, next - at);
    if ((at = next) == text.size()) break;
    const size_t end = text.substr(at, longestTag).find('>');
    Tag tag;
    if (end == std::string_view::npos || !readTag(text.substr(at + 1, end - 1), tag)) {
      // Shows the "<" alone and goes on behind it, so a tag later in the same stretch is still
      // found.
      shown += text[at++];
      continue;
    }
    // The text before the tag becomes a run of its own. The line break or the sprite's placeholder
    // is then added and closed below, so it also gets its own run.
    close(at);
    if (tag.name == "br") shown += '\n';
    if (tag.name == "sprite" && !tag.closing) {
      shown += "\uFFFC";
      now.sprite = tag.value;
    }
    close(at += end + 1);
    now.sprite.clear();
    if (tag.name == "br" || tag.name == "sprite") continue;
    if (!tag.closing) {
      // Remembers the look before the tag changes it. Tags nested deeper than 100 still apply, but
      // aren't recorded.
      if (open.size() < 100) open.emplace_back(tag.name, now);
      apply(tag, look, now);
      continue;
    }
    // Finds the innermost open tag of this name. Tags that were opened inside it end with it: in
    // "<b><i>x</b>y", y is neither bold nor slanted. A closing tag without an opening one has no
    // effect, and isn't shown.
    const auto opened = std::find_if(open.rbegin(), open.rend(), [&](const auto& each) { return each.first == tag.name; });
    if (opened == open.rend()) continue;
    Run before = opened->second;
    before.from = now.from;
    before.source = now.source;
    now = before;
    // base() points one element behind the reverse iterator's, hence the -1.
    open.erase(opened.base() - 1, open.end());
  }
  close(text.size());
  return runs;
}

// Blank also holds for an empty text, and for one of tags around nothing, such as "<b></b>".
bool isBlank(std::string_view text) {
  std::string shown;
  readMarkup(text, {}, false, shown);
  for (size_t at = 0; at < shown.size();)
    if (!isBlankLetter(nextCharacter(shown, at))) return false;
  return true;
}
