/*
 * Converts award strings, which are lists of "code:count" entries separated by commas, into rich
 * text with icons, into names or into other award strings. Entries are taken apart by parted(),
 * changed one at a time and put together again. Texts with "#name|size#" marks all go through
 * eachMark(), and its callers differ only in what they put in place of a mark.
 */
#include <algorithm>
#include <functional>

#include "data/heroes/PetPort.h"
#include "data/items/ItemPort.h"
#include "data/items/holdings.h"
#include "engine/core/decimal.h"
#include "engine/interface/amounts.h"
#include "services/Language.h"
#include "ui/cells/CommonCellData.h"
#include "ui/func/Func.h"

// --- icons

// Returns an icon for the text engine, which accepts both spellings.
static std::string sprite(std::string_view code, int size, bool spaced = false) {
  // The spaced spelling is used only without a size; a positive size always gives the compact one.
  const std::string name(code);
  if (size > 0) return "<size=" + text(size) + "><sprite name=" + name + "></size>";
  return spaced ? "< sprite name = " + name + " >" : "<sprite name=" + name + ">";
}
// Splits at the first colon, so "a:1:2" becomes "a" and "1:2". The count is empty both without a
// colon and with nothing behind it; callers that need the difference look for the colon
// themselves.
static std::pair<std::string, std::string> parted(std::string_view entry) {  // code, count
  const size_t at = entry.find(':');
  if (at == std::string_view::npos) return {std::string(entry), ""};
  return {std::string(entry.substr(0, at)), std::string(entry.substr(at + 1))};
}

std::string Func::MoneyItem2Icon(std::string_view code, int size) {
  const auto [name, count] = parted(code);
  return sprite(name, size, name != "gold" && code.find(':') != std::string_view::npos);
}
std::string Func::MoneyItemToIcon(std::string_view awards, int size, std::string_view mid, bool isChangeNum, std::string_view lastEmpty) {
  std::string all;
  for (const std::string& entry : splitAll(awards, ",")) {
    const auto [code, count] = parted(entry);
    const bool counted = entry.find(':') != std::string::npos;
    // The text in mid follows the icon even if the entry has no count.
    all += sprite(code, size, counted) + std::string(mid);
    // With isChangeNum a count of 1234 is shortened to 1.23K, otherwise it is written in full with
    // separators.
    if (counted) all += isChangeNum ? NumAddUint(as<double>(Json(count))) : withSeparators(text(as<int64_t>(Json(count))));
    // This follows the last entry too, unlike the space in StrToIconTxt(), which stands only
    // between entries.
    all += lastEmpty;
  }
  return all;
}
std::string Func::StrToIconTxt(std::string_view items, char split, std::string_view space, int size, bool showHas) {
  std::vector<std::string> all;
  for (const std::string& entry : splitAll(items, std::string_view(&split, 1))) {
    const auto [code, count] = parted(entry);
    all.push_back(MoneyItem2Icon(code, size) + withSeparators(count) +
                  (showHas ? "/" + NumAddUintComm(double(heldOf(std::string(code)))) : ""));
  }
  return join(all, space);
}

// Replaces each "#name|size#" in a text.
static std::string eachMark(std::string_view text, std::string (*shown)(std::string_view name, int size)) {
  // The range from 'A' to 'z' also contains the underscore, which codes such as pf_1030 need. A
  // space or any character beyond ASCII ends the attempt to read a mark.
  const auto fits = [](char c) { return (c >= 'A' && c <= 'z') || c == '|' || (c >= '0' && c <= '9'); };
  std::string all;
  for (size_t at = 0; at < text.size();) {
    // From here, from is the first character after the leading #, of which several in a row count
    // as one, and to is the end of the name and size.
    size_t from = at, to;
    while (from < text.size() && text[from] == '#') ++from;
    for (to = from; to < text.size() && fits(text[to]); ++to) {}
    // Without a complete mark only one character is copied and the search goes on right behind it.
    // In "#5 #gold#" the first # is therefore kept as text, and the mark after the space is still
    // found.
    if (from == at || to == from || to == text.size() || text[to] != '#') {
      all += text[at++];
      continue;
    }
    const std::vector<std::string> pieces = split(text.substr(from, to - from), '|');
    all += shown(pieces.empty() ? "" : pieces[0], pieces.size() > 1 ? as<int>(Json(pieces[1])) : 0);
    // Continues after the closing #, so that it can't open another mark.
    at = to + 1;
  }
  return all;
}
std::string Func::GetIconRichText(std::string_view text) {
  return eachMark(text, [](std::string_view name, int size) { return sprite(name, size); });
}
// Prevents line breaks, both at spaces and between Chinese characters.
static std::string onOneLine(std::string_view text) {
  constexpr uint32_t firstChinese = 0x2E80, wordJoiner = 0x2060, hardBlank = 0xA0;
  std::string all;
  for (size_t at = 0; at < text.size();) {
    const uint32_t character = nextCharacter(text, at);
    // The joiner goes before the character, so it also binds a Chinese character to a Latin letter
    // or a digit in front of it.
    if (character >= firstChinese) addCharacter(all, wordJoiner);
    addCharacter(all, character == ' ' ? hardBlank : character);
  }
  return all;
}
std::string Func::GetNameRichText(std::string_view text) {
  return eachMark(text, [](std::string_view code, int num) {
    // The code and number are put together as an award entry, so "pf_1030|5" is looked up as
    // "pf_1030:5". A mark without a number has 0 here and shows the name alone.
    const std::string name = GetAwardName(CommonCellData(Any(format("{0}:{1}", code, num))));
    return onOneLine(num > 1 ? name + " ×" + NumAddUint(num) : name);
  });
}
std::string Func::StringToItemString(std::string_view text) {
  return eachMark(text, [](std::string_view name, int) { return std::string(name) + ":"; });
}

int64_t Func::GetUserHasNum(std::string_view code) { return ItemPort::GetUserHasNum(code); }

// --- award texts

std::string Func::GetAwardName(const CommonCellData& award) { return award.name + (award.strType == "pf" ? say("Games/shard") : ""); }

// An entry may end in "-" and a career. It is kept without that ending if the career is the main
// role's, so for career 2 "a:1-2" becomes "a:1" and "a:1-3" is dropped. Entries without an ending
// suit everyone. Without a main role the career is empty, and entries made for a certain career
// are dropped.
std::vector<std::string> Func::GetAwardSubEquipList(std::string_view award) {
  const Ref<User_pet> role = port<PetPort>() ? port<PetPort>()->GetRoleMain() : nullptr;
  const std::string career = role && role->BasePet() ? text(role->BasePet()->career) : "";
  std::vector<std::string> kept;
  for (const std::string& entry : splitAll(award, ",")) {
    if (entry.find("n_") != std::string::npos) continue;
    const std::vector<std::string> pieces = splitAll(entry, "-");
    if (pieces.size() < 2) kept.push_back(entry);
    else if (pieces[1] == career) kept.push_back(pieces[0]);
  }
  return kept;
}
std::string Func::GetAwardSubEquipString(std::string_view award) { return join(GetAwardSubEquipList(award)); }

// The codes keep the order in which they first appear. "a:2,b:1" and "a:3" add up to 5 of a,
// followed by 1 of b.
std::string Func::List2AwardsString(const std::vector<std::string>& awards, char toarr) {
  std::vector<std::pair<std::string, int>> sums;
  for (const std::string& award : awards)
    for (const std::string& entry : ::split(award, toarr)) {
      const auto [code, count] = parted(entry);
      auto sum = std::ranges::find(sums, code, &std::pair<std::string, int>::first);
      if (sum == sums.end()) sum = sums.insert(sums.end(), {code, 0});
      sum->second += as<int>(Json(count));
    }
  std::vector<std::string> all;
  for (const auto& [code, count] : sums) all.push_back(code + ":" + text(count));
  return join(all);
}

static std::string rewritten(std::string_view awards,
                             const std::function<std::string(const std::string& code, const std::string& count)>& entry) {
  std::vector<std::string> all;
  for (const std::string& each : splitAll(awards, ",")) {
    const auto [code, count] = parted(each);
    all.push_back(entry(code, count));
  }
  return join(all);
}
std::string Func::AwardStringDiscount(std::string_view awards, float discount) {
  return rewritten(awards, [&](const std::string& code, const std::string& count) {
    // Rounds up, so a discount of 0.5 turns 5 into 3, and a positive count can't fall to 0 while
    // the discount is positive. The exact factor matters: 0.8f widened directly to double is
    // slightly more than 0.8, and 10 times that would round up to 9 instead of 8.
    return code + ":" + text(toInt(std::ceil(as<double>(Json(count)) * decimalOf(discount))));
  });
}

// The result has the form p_id_phase_growth, with the count behind it if there was one. Entries
// without "p_" keep their code.
std::string Func::ConverstOrgAward2CommonCellData(const std::string& awards) {
  if (awards.find("p_") == std::string::npos) return awards;
  return rewritten(awards, [](const std::string& code, const std::string& count) {
    const std::string ending = count.empty() ? "" : ":" + count;
    if (code.find("p_") == std::string::npos) return code + ending;
    const std::vector<std::string> pieces = splitAll(code, "_");
    // The hero is looked up only for a code of two parts, as longer ones bring their own growth.
    const Ref<Base_pet> hero = pieces.size() == 2 ? PetPort::ListBaseAll.find(as<int>(Json(pieces[1]))) : nullptr;
    // Growth is the last part of a code with three or four parts, otherwise the hero's own. It is
    // at least 1, also for an unknown hero.
    const int grow = std::max(1, pieces.size() > 3    ? as<int>(Json(pieces[3]))
                                 : pieces.size() == 3 ? as<int>(Json(pieces[2]))
                                 : hero               ? hero->grow
                                                      : 0);
    // The phase always comes from the growth table, even if the code already has one: in
    // p_1030_2_7 the 2 is replaced by the phase of growth 7. A growth without a row gets phase 1.
    const Ref<Base_grow> row = PetPort::ListBaseGrow.first([&](const Base_grow& each) { return each.grow == grow; });
    return pieces[0] + "_" + pieces[1] + "_" + text(row ? row->phase : 1) + "_" + text(grow) + ending;
  });
}
