// Types odd texts into the game's fields: others must read what was typed, or the player must read why not.
#include "data/general.h"
#include "engine/core/letters.h"
#include "engine/core/text.h"
#include "tests/content.h"
#include "tests/game.h"

namespace {

// One input field and how to use it: form + "/" + field is the path to type into, form + "/" +
// press the button that sends. When the way ends in a dialog, form names that dialog, as with
// TipResetName, which is reached through GuildInformation.
struct Asked {
  std::vector<std::string> way;  // steps to the field
  std::string form, field, press;
  const char* kept;   // for the lever "get": the latest text that others read
  const char* taken;  // a name that another player or guild has; empty: the field isn't for names
  bool mayBeEmpty = false;
};

struct Odd {
  std::string typed, read;  // read: what others see
  bool isName = true;       // false: refused in fields for names
};

// Returns whether the thing is there, even if something covers it for a moment.
bool stands(const std::string& path) {
  try {
    return Drive::there(path).object->active();
  } catch (const std::exception&) {
    return false;
  }
}

const Asked fields[]{
    {{"open ResetName"}, "ResetName", "resetName", "onClickSure", "user.name", "Norise"},
    {{"open MissionResetName"}, "MissionResetName", "resetName", "onClickSure", "user.name", "Norise"},
    {{"open GuildInformation", "wait GuildInformation/information/OnClickResetName", "click GuildInformation/information/OnClickResetName"},
     "TipResetName",
     "input",
     "OnClickEnter",
     "guilds[user.gid].name",
     "Salt and Rope"},
    {{"open GuildInformation"},
     "GuildInformation/information",
     "txtContentNote",
     "OnClickSaveNotes",
     "when(guilds[user.gid].motto, text(guilds[user.gid].motto), guilds[user.gid].note)",
     "",
     true},
    {{"open GuildInformation"}, "GuildInformation/information", "txtContentNeiBu", "OnClickSaveNotes", "guilds[user.gid].innote", "", true},
    {{"open GuildMessage"}, "GuildMessage", "txtInput", "OnClickSendMessage", "join(guild_posts, 'info')", ""},
    {{"open GuildMember", "wait GuildMember/tabCont/1", "click GuildMember/tabCont/1", "wait GuildMember/btnRecruit",
      "click GuildMember/btnRecruit"},
     "GuildMember/sendMessagePanel",
     "txtInput",
     "ClickSendMsg",
     "json(shared.chat[count(shared.chat) - 1]).msg",
     ""},
    {{"open Chat"}, "Chat", "input", "OnClickSendWorld", "json(shared.chat[count(shared.chat) - 1]).msg", ""},
    {{"open Chat", "wait Chat/onClickWorldTalk", "click Chat/onClickWorldTalk"},
     "WorldTalk",
     "info",
     "Send",
     "json(shared.chat[count(shared.chat) - 1]).msg",
     ""},
    {{"open Chat", "wait Chat/tabController/2", "click Chat/tabController/2"},
     "Chat/guildChannel",
     "input",
     "OnClickSend",
     "join(chat_guild_lines, 'msg')",
     ""},
    {{"server call Chat.hear with line = {fid = 4, speaker = 4, name = \"Ulfgar\", msg = \"Well?\", jump = 0}", "open Chat",
      "wait Chat/tabController/1", "click Chat/tabController/1", "wait Chat/chatPrivateController/partners/tbView/0",
      "click Chat/chatPrivateController/partners/tbView/0"},
     "Chat/chatPrivateController",
     "input",
     "OnClickSendPrivate",
     "join(chat_whispers, 'msg')",
     ""},
    {{"open Options", "wait Options/tabBtns/4", "click Options/tabBtns/4"},
     "Options/optionsAcAndIdea",
     "txtInputIdea",
     "OnClickConfirm",
     "join(feedback, 'info')",
     ""},
};

struct Typing : Game {
  Typing() : Game({.level = 30, .veteran = true}) {
    lever("set user.spar = 100000");
    lever("give i_1043:50,i_1044:50");
  }
  // The steps run only when the field isn't there yet, and an open step is passed over when its
  // view is already shown: "open Chat" becomes the question "shown Chat", since substr(5) drops
  // "open ". The wait at the end is needed because stands() is true even for a covered field.
  Ref<InputField> reach(const Asked& each) {
    const std::string path = each.form + "/" + each.field;
    if (!stands(path))
      for (const std::string& step : each.way)
        if (!step.starts_with("open ") || play("shown " + step.substr(5)) != "true") {
          play(step);
          settle();
        }
    play("wait " + path);
    return Drive::there(path).object->getBelow<InputField>();
  }
  void leave() {
    // Dialogs come before the views they were opened from, such as TipResetName before
    // GuildInformation. A view that a new row in fields opens has to be listed here too, or it
    // stays open into the next row.
    for (const char* view : {"TipResetName", "WorldTalk", "Chat", "GuildMessage", "GuildMember", "GuildInformation", "ResetName",
                             "MissionResetName", "Options"})
      if (play(std::string("shown ") + view) == "true") {
        CloseUI(view, true);
        wait(1);
      }
  }
};

}  // namespace

TEST_CASE("no name can look like another's or like the realm's staff, and every offered name is allowed") {
  const struct {
    const char *name, *other;
    bool same;
  } pairs[]{{"Alice", "AIice", true},        {"Alice", "Аlice", true},        {"Alice", "АLICE", true},      {"Tom", "Torn", true},
            {"Norise", "n0rise", true},      {"Ella", "Elia", false},         {"Ian", "Lan", false},         {"Zoe", "Zoé", false},
            {"Oak  Gate", "oak gate", true}, {"北境长城", "北境长城 ", true}, {"Oak Gate", "Oakgate", false}};
  for (const auto& [name, other, same] : pairs) CHECK_MESSAGE(sameName(name, other) == same, name, " and ", other);
  const struct {
    const char *name, *word;
    bool refused;
  } words[]{{"Moderat0r", "moderator", true},
            {"The HeraId", "herald", true},
            {"HЕRALD", "herald", true},
            {"War  Council", "war council", true},
            {"Bill", "|", false},
            {"Oak|Gate", "|", true},
            {"Harold", "herald", false}};
  for (const auto& [name, word, refused] : words) CHECK_MESSAGE(namesLike(name, word) == refused, name, " and ", word);

  useContent();
  static const Table<Base_name> names{"base_name"};
  static const Table<Base_name_filter> filters{"base_name_filter"};
  // Pairs each row's name1 with every row's name2 and name3, so the work grows with the square of
  // the table: 10 rows and 5 filter words would make 10 * 10 * 2 * 5 = 1000 checks.
  for (const Ref<Base_name>& first : names.all())
    for (const Ref<Base_name>& second : names.all())
      for (const std::string& name : {first->name1 + second->name2, first->name1 + second->name3})
        for (const Ref<Base_name_filter>& word : filters.all()) CHECK_MESSAGE(!namesLike(name, word->fname), name, " holds ", word->fname);
}

TEST_CASE_FIXTURE(Typing, "a draft stays until it is sent, and is gone afterwards") {
  for (const Asked& each : fields) {
    if (*each.taken) continue;  // a field for names
    CAPTURE(each.form);
    CAPTURE(each.field);
    lever("time +60");
    const std::string begin = reach(each)->text, typed = "Half a thought";
    play("type " + each.form + "/" + each.field + " " + typed);
    if (each.form == "WorldTalk") {
      // The key alone must not send anything, so the count of i_1043 has to be the same before and
      // after it.
      const std::string horns = world.command("get owned('i_1043')");
      reach(each)->key("enter");  // like the key "Done" of a phone's keyboard
      wait(1);
      CHECK(world.command("get owned('i_1043')") == horns);
    }
    leave();
    CHECK(reach(each)->text == typed);
    click(each.form + "/" + each.press);
    wait(.5);
    leave();
    // Once sent, a text leaves the field as it began. The two guild notes are the exception: their
    // fields show the saved text, so "Half a thought" is there again.
    CHECK(reach(each)->text == (each.mayBeEmpty ? typed : begin));
    leave();
  }
}

TEST_CASE("others read odd texts as they were typed, or the player reads why not") {
  // None of these may hold a comma, because latest() cuts at the last one. An empty read means
  // that nothing is left to show others, which is refused except where mayBeEmpty is set.
  const std::vector<Odd> texts{
      {"    ", ""},
      {"　　　", ""},
      {"\u200B\u200B\u2060", ""},
      {"🙂🏰", ""},
      {" Oak Gate　", "Oak Gate"},
      {"<b>Oak</b>", "<b>Oak</b>", false},
      {"{0} %s {", "{0} %s {"},
      {"\"Oak\" '--", "\"Oak\" '--"},
      {"Oak🙂🏰tree", "Oaktree"},
      {"שלום Oaks مرحبا", "Oaks"},
      {std::string(1000, 'W'), std::string(1000, 'W')},
  };
  Typing game;
  for (const Asked& each : fields) {
    std::vector<Odd> odds = texts;
    // Near copies of a name in use, such as "N0rise" for "Norise", all to be refused. They go into
    // odds, a copy made for each field, so they don't reach the next field.
    if (*each.taken)
      for (const std::string& name : {replaced(each.taken, " ", "  ") + " ", tidiedLower(each.taken), replaced(each.taken, "o", "0")})
        odds.push_back({name, "", false});
    for (const auto& [typed, read, isName] : odds) {
      const std::string path = each.form + "/" + each.field;
      CAPTURE(path);
      CAPTURE(typed);
      game.lever("time +60");
      const Ref<InputField> field = game.reach(each);
      // Drafts stay in the field, so what an earlier text left there is cleared before typing.
      field->set("");
      field->type(typed);
      const auto latest = [&] {
        // The kept expression may give a whole list joined by commas, of which the last entry
        // counts. Without a comma rfind gives npos, and npos + 1 wraps to 0, so the whole text is
        // taken.
        const std::string all = Json::parse(game.world.command(std::string("get ") + each.kept)).text();
        return tidied(all.substr(all.rfind(',') + 1));
      };
      const std::string before = latest();
      // For example, "<b>Oak</b>" is refused in ResetName, where taken is set, but kept as typed
      // in Chat. Four spaces are refused in Chat, yet empty the guild's note. A refusal must leave
      // the kept text as it was, so before is read ahead of the click.
      const bool isRefused = (read.empty() && !each.mayBeEmpty) || (!isName && *each.taken);
      const std::string wanted = isRefused ? before : cut16(read, 0, field->limit);
      game.click(each.form + "/" + each.press);
      game.wait(.5);
      CHECK(latest() == wanted);
      if (isRefused) CHECK(game.play("text TipSys") != "");
      game.wait(5.5);  // until the tip is gone, and the player may write again
    }
    game.leave();
  }
}
