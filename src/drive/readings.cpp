// The file beside a tour has a paragraph for each picture, under the picture's name.
#include <algorithm>
#include <iostream>
#include <sstream>
#include <utility>

#include "drive/reading.h"
#include "engine/core/text.h"
#include "engine/io/files.h"

// Compares two lines. "#" stands for a number that varies, and matches any number.
static bool isLike(std::string_view a, std::string_view b) {
  // If the figure runs to the end of the line, find gives npos, which min turns into the size.
  const auto endOfFigure = [](std::string_view in, size_t at) { return std::min(in.find_first_not_of("#0123456789.,KMB", at), in.size()); };
  size_t i = 0, j = 0;
  while (i < a.size() && j < b.size()) {
    // Once one side has "#", both skip the rest of their figure: "Gold #" matches "Gold 12.5K".
    // Digits before the "#" must still agree, so "1#" matches "123" but not "23".
    if (a[i] == '#' || b[j] == '#') {
      i = endOfFigure(a, i);
      j = endOfFigure(b, j);
    } else if (a[i++] != b[j++]) return false;
  }
  return i == a.size() && j == b.size();
}

// Lists the lines that went and came. Lines that both have in the same order are left out.
template <class Same> static Lines changes(const Lines& from, const Lines& to, const char* went, const char* came, Same same) {
  // common[a][b] is the largest number of lines that from[a...] and to[b...] share in the same
  // order. It is filled from the back, and the spare row and column of zeros let the last lines
  // look one further.
  std::vector<std::vector<int>> common(from.size() + 1, std::vector<int>(to.size() + 1));
  for (size_t a = from.size(); a--;)
    for (size_t b = to.size(); b--;)
      common[a][b] = same(from[a], to[b]) ? common[a + 1][b + 1] + 1 : std::max(common[a + 1][b], common[a][b + 1]);
  Lines all;
  // Walks both lists from the front and gives up the line whose loss keeps more in common; if
  // equal, the old line goes first. From A B C to A C D, B goes and D comes.
  for (size_t a = 0, b = 0; a < from.size() || b < to.size();) {
    if (a < from.size() && b < to.size() && same(from[a], to[b])) {
      ++a;
      ++b;
    } else if (b == to.size() || (a < from.size() && common[a + 1][b] >= common[a][b + 1])) all.push_back(went + from[a++]);
    else all.push_back(came + to[b++]);
  }
  return all;
}

// True for lines about what happened before a picture.
static bool isDeed(std::string_view line) {
  static constexpr std::string_view kinds[] = {"did: ", "fought: ", "told: ", "passed: "};
  return std::ranges::any_of(kinds, [line](std::string_view kind) { return line.starts_with(kind); });
}

// Keeps only the changes if they are at most half as many as the lines seen: with 10 lines, 5
// changes are kept as changes, but 6 make it list the picture in full. The deeds noted so far move
// into this picture, and the list starts empty again.
void Readings::add(const std::string& picture, const Lines& seen, const Picture& before) {
  const Lines changed = changes(before.shown, seen, "gone: ", "", std::equal_to<std::string>());
  const bool isSimilar = changed.size() <= seen.size() / 2;
  const std::string title = picture + (isSimilar ? " after " + before.name : "");
  pictures.push_back({picture, title, isSimilar ? changed : seen, seen, std::exchange(deeds, {})});
}

void Readings::add(const std::string& picture, const Lines& seen) {
  // The very first picture is compared with an empty one. The copy doesn't depend on the vector,
  // which grows in the other add.
  add(picture, seen, pictures.empty() ? Picture() : Picture(pictures.back()));
}

void Readings::addLeft(const std::string& picture, const Lines& seen) {
  // A picture of this name must have been added before, or nothing is recorded.
  const Picture* before = latest(pictures, picture);
  if (before && before->shown != seen) add(picture + "-left", seen, Picture(*before));
}

void Readings::note(const std::string& how, const Lines& what) {
  for (const std::string& each : what) deeds.push_back(how + each);
}

const Readings::Picture* Readings::latest(const std::vector<Picture>& pictures, const std::string& name) {
  // Searches from the back, since a name may occur more than once and the newest picture counts.
  const auto found = std::ranges::find(pictures.rbegin(), pictures.rend(), name, &Picture::name);
  return found == pictures.rend() ? nullptr : &*found;
}

// Rebuilds all that a picture showed from the file. A title such as "Bag after Town" starts with
// the lines of the latest Town; "gone: " lines are then taken out and others put at the end. The
// name ends at the first space, so names of pictures mustn't contain one.
std::vector<Readings::Picture> Readings::kept(const std::string& file) {
  std::vector<Picture> all;
  bool begins = true;
  std::istringstream text(isFile(file) ? readFile(file) : "");
  for (std::string line; std::getline(text, line);) {
    if (begins && !line.empty()) {
      const size_t after = line.find(" after ");
      const Picture* before = after == std::string::npos ? nullptr : latest(all, line.substr(after + 7));
      all.push_back({line.substr(0, line.find(' ')), line, {}, before ? before->shown : Lines{}});
    } else if (isDeed(line)) all.back().deeds.push_back(line);
    else if (!line.empty()) {
      all.back().lines.push_back(line);
      Lines& shown = all.back().shown;
      if (!line.starts_with("gone: ")) shown.push_back(line);
      else if (const auto old = std::ranges::find(shown, line.substr(6)); old != shown.end()) shown.erase(old);
    }
    begins = line.empty();
  }
  return all;
}

// Lists the differences, whatever the order of the lines.
static Lines others(Lines from, const Lines& to) {
  Lines came;
  for (const std::string& line : to) {
    const auto old = std::ranges::find_if(from, [&](const std::string& other) { return isLike(other, line); });
    if (old == from.end()) came.push_back("+ " + line);
    else from.erase(old);
  }
  for (std::string& line : from) line = "- " + line;
  from.insert(from.end(), came.begin(), came.end());
  return from;
}

void Readings::end() {
  // Deeds after the last picture have no picture to go with, so they get a paragraph of their own.
  // Call this after the last add.
  if (!deeds.empty()) pictures.push_back({"end", "end", {}, {}, std::exchange(deeds, {})});
}

bool Readings::hold(const std::string& file, std::ostream& answers) const {
  // With "anew" the readings replace the file and nothing is compared. A tour without a file
  // passes too.
  if (const char* reads = getenv("WALLMARCH_READS"); reads && reads == std::string_view("anew")) {
    keep(file);
    return true;
  }
  if (!isFile(file)) return true;
  std::vector<Picture> before = kept(file);
  bool same = true;
  for (const Picture& now : pictures) {
    const auto old = std::ranges::find(before, now.name, &Picture::name);
    // If only changes are in the file, the order of the lines isn't known.
    Lines changed = old == before.end()       ? Lines{"+ the whole picture"}
                    : old->title != old->name ? others(old->shown, now.shown)
                                              : changes(old->shown, now.shown, "- ", "+ ", isLike);
    if (old != before.end()) {
      // Deeds are stored in full, so their order is always compared, even if the picture itself is
      // stored as changes.
      const Lines done = changes(old->deeds, now.deeds, "- ", "+ ", isLike);
      changed.insert(changed.begin(), done.begin(), done.end());
      // A kept picture is used up by its match. Those left after the loop weren't shown this time.
      before.erase(old);
    }
    if (changed.empty()) continue;
    answers << now.name << "\n  " << join(changed, "\n  ") << "\n";
    same = false;
  }
  for (const Picture& old : before) answers << old.name << "\n  - the whole picture\n";
  if (same && before.empty()) return true;
  // Cuts off the folders and the last four characters: "tours/town.txt" becomes "town". Without a
  // slash, npos + 1 is 0 and the name starts at the front.
  const size_t name = file.rfind('/') + 1;
  answers << "Its pictures show something else. If that is meant: ./test --reread " << file.substr(name, file.size() - name - 4) << "\n";
  return false;
}

void Readings::keep(const std::string& file) const {
  std::string all;
  for (const Picture& picture : pictures) {
    // The empty line between pictures is what tells kept() that a new title follows.
    all += (all.empty() ? "" : "\n") + picture.title + "\n";
    for (const std::string& request : picture.deeds) all += request + "\n";
    for (const std::string& line : picture.lines) all += line + "\n";
  }
  if (all.empty()) removeFile(file);
  else writeFile(file, all);
}
