// The chat: how senders and messages are read, what the port keeps, what the window sends, and the broadcasts.
#include "data/player/UserPort.h"
#include "engine/draw/markup.h"
#include "features/chat/ChatFly.h"
#include "features/chat/town/ChatMain.h"
#include "features/chat/town/ChatWorldScroll.h"
#include "features/chat/window/ChatAll.h"
#include "features/chat/window/ChatList.h"
#include "features/chat/window/ChatPrivateController.h"
#include "features/chat/wording.h"
#include "features/friends/SocialBLL.h"
#include "features/notice/NotePort.h"
#include "net/ports.h"
#include "services/Singleton.h"
#include "shell/HudPlace.h"
#include "tests/game.h"
#include "tests/hostile.h"
#include "ui/badges/Port_RedMessageV2.h"

using namespace chat;

namespace {
// The game starts at level 20, from which the tests lower or raise the level where a refusal or a
// jump depends on it. Lines can be put straight into the chat port, or typed into the real window
// with a server behind it.
struct Talk : Game {
  Talk() : Game({.level = 20}) {}
  // Waits for 20 bubbles in the world channel before it returns, so a test may use
  // bubbleList.back() at once and compare sizes without the first load interfering.
  Ref<ChatAll> window() {
    play("open Chat");
    play("wait Chat/control");
    soon([] { return ChatAll::instance->worldChannel->bubbleList.size() == 20; });
    settle();
    return ChatAll::instance;
  }
  void soon(const std::function<bool()>& done) { REQUIRE(drive.until(done, 10)); }
  // Hands the line to the port as if the server had pushed it, so none of the checks made when
  // sending apply. The name and msg are set last and replace any in more.
  static void hear(const std::string& name, const std::string& msg, Json more = Json::members({})) {
    more.set("name", name);
    more.set("msg", msg);
    chats()->Received("worldChat", more);
  }
  // The uid serves as the channel too. The lines may be a list, as in a loaded conversation, or a
  // single line, as in a push.
  static Json partner(const std::string& uid, int state, Json lines) {
    return {{"userName", "Lord " + uid}, {"lv", "9"}, {"vip", "0"}, {"state", state}, {"pet", 1}, {"channel", uid}, {"Chat", lines}};
  }
  static Json whisper(const std::string& uid, bool isRead = false) {
    return {{"name", "Lord"}, {"msg", "hi"}, {"type", "1"}, {"channel", uid}, {"time", 5}, {"isread", isRead}, {"uid", uid}};
  }
};

// Gives the text that is left after the markup is read: tags that count vanish, a picture becomes
// U+FFFC, and tags that don't count stay as readable text.
std::string seenOf(const std::string& markup) {
  std::string shown;
  readMarkup(markup, {}, false, shown);
  return shown;
}
}  // namespace

TEST_CASE("every known layout of a sender's text is read, and of any other only the name") {
  struct Case {
    const char *text, *read;  // name|level|time|uid|portrait|vip
  };
  // Fields are told apart by their form, so a layout may lack the level or the time:
  // "Oda,08:30,3,2" has a portrait and vip but no level or uid. A missing number shows as 0 and a
  // missing text as nothing. A comma within the name or a level of eleven digits fits no layout,
  // and then even the readable fields are dropped.
  for (const Case each : {Case{"Oda,12,<color=#FFFFFF>08:30</color>,1005,3,2,Oda", "Oda|12|08:30|1005|3|2"},
                          {"Oda,12,08:30,1005,p_1004,0", "Oda|12|08:30|1005|p_1004|0"},
                          {"Oda,12,08:30,1005", "Oda|12|08:30|1005||0"},
                          {" <color=#FFFFFFFF>Herald</color>,1,08:30", "Herald|1|08:30|||0"},
                          {"[08:30] Vip2 Oda,1005", "Vip2 Oda|0|08:30|1005||0"},
                          {"Oda,08:30,3,2", "Oda|0|08:30||3|2"},
                          {"Oda,08:30,p_1005:0", "Oda|0|08:30||p_1005:0|0"},
                          {"Oda,12,1005,3,2", "Oda|12||1005|3|2"},
                          {"O,da,12,08:30,1005,3,2", "O|0||||0"},
                          {"O,7,12,08:30,1005,3,2", "O|0||||0"},
                          {"Oda,99999999999,08:30,1005", "Oda|0||||0"},
                          {"Oda,12", "Oda|0||||0"}}) {
    const Sender sender = Sender::parse(each.text);
    CHECK(join({sender.name, text(sender.lv), sender.time, sender.uid, sender.portrait, text(sender.vip)}, "|") == each.read);
    CHECK_FALSE(sender.isSystem);
  }
  // A name alone or a level of 0 marks the system. Herald above has level 1 and no uid, and is
  // still not the system.
  CHECK(Sender::parse("Oda").isSystem);
  CHECK(Sender::parse("Oda,0,08:30").isSystem);
}

TEST_CASE("codes become pictures, and no other markup of a player counts") {
  // Tags go in any case of letters, and so does everything from the ampersand to the last
  // semicolon, which takes the a with it.
  CHECK(ClearRichText("<SIZE=40>big</Size> &#60; a;b") == "big b");
  // A code is a slash and exactly four digits: /12 is too short and stays, while /12345 gives the
  // picture /1234 followed by a plain 5.
  CHECK(FormatMessage("a/0007b /12 /12345") == "a<sprite name=/0007>b /12 <sprite name=/1234>5");
  // The player's link and br remain visible as text and the line break turns into a space. 9999
  // has the form of a code but no picture, so it stays as written.
  CHECK(seenOf(drawnMessage("<link=goto>x</link>\n<br>/0001/9999")) == "<link=goto>x</link> <br>\uFFFC/9999");
  // The limit counts characters, not bytes: the sprite tag takes 19 and 城 is the twentieth, so 墙
  // gives way to the ellipsis.
  CHECK(seenOf(drawnMessage("<sprite name=chest>城墙", 20)) == "<sprite name=chest>城…");
}

TEST_CASE_FIXTURE(Talk, "the chat keeps a limited number of lines, and none from blocked players unless sent with a horn") {
  chats()->ClearWorldData();
  // Of the 51 lines, "0" is dropped from the front when "50" arrives. The list of all channels has
  // its own, lower limit of 30.
  for (int i = 0; i < 51; ++i) hear("Oda,12,08:30,112,1,0,Oda", text(i));
  CHECK(chats()->worldChat.size() == 50);
  CHECK(chats()->worldChat.front().msg == "1");
  CHECK(chats()->allChat.size() == 30);

  // The leading comma makes the sender's name empty, and such a line isn't kept.
  hear(",Oda,12,08:30,112,1,0", "by nobody");
  CHECK(chats()->worldChat.back().msg == "50");

  // Eve's uid is 12. Oda has level 12 and uid 112, so a comparison with the wrong field or with
  // part of an id would silence her too.
  socials()->BlackFriends.push_back(makeFrom<User_social_black>(Json{{"fid", 12}}));
  hear("Eve,9,08:30,12,1,0,Eve", "blocked");
  CHECK(chats()->worldChat.back().msg == "50");
  hear("Eve,9,08:30,12,1,0,Eve", "cried", {{"horn", 1}});
  CHECK(chats()->worldChat.back().msg == "cried");
  hear("Oda,12,08:30,112,1,0,Oda", "later");
  // The horn's line stays on the banner although "later" came after it, since a plain line without
  // ChatType doesn't replace it.
  CHECK(ChatWorldScroll::instance->txtContent->text == "<color=#ffff3a>cried</color>");
  CHECK(hudPlace("WorldChat")->shown());
  wait(5.3);
  CHECK_FALSE(ChatWorldScroll::instance->object().active());
  CHECK_FALSE(hudPlace("WorldChat")->shown());
  CHECK(seenOf(ChatMain::instance->bubbleList.back()->curText->text) == "Oda: later");
  socials()->onBlocked("999");  // redraws the remaining lines immediately
  // The port still holds up to 30 lines here, but the town draws no more than 20 bubbles. The
  // blocked uid 999 has said nothing, so the redraw removes no line of its own.
  CHECK(ChatMain::instance->bubbleList.size() == 20);
  CHECK(ChatRed::instance->red->news);
  for (const bool isNews : {false, true}) {  // a line without ChatType was said before, so the banner skips it
    hear("Oda,12,08:30,112,1,0,Oda", "again", isNews ? Json{{"ChatType", "worldChat"}} : Json::members({}));
    CHECK(ChatWorldScroll::instance->object().active() == isNews);
  }

  chats()->ClearWorldData();
  // The line has no name, but the player's own uid makes it MyMsg, and its text is wrapped in
  // white. The next line has a name that reads as empty and is dropped, which leaves one.
  chats()->LoadGuildChatData(Json{{"msg", "six"}, {"type", 1}, {"uid", loadedPlayer()->uid}});
  chats()->LoadGuildChatData(Json{{"name", ",Oda,12,08:30,112,1,0"}, {"msg", "by nobody"}});
  CHECK(chats()->guildChat.size() == 1);
  CHECK(chats()->guildChat.back().type == ChatMsgType::MyMsg);
  CHECK(chats()->guildChat.back().msg == "<color=#FFFFFFFF>six</color>");
  CHECK(chats()->allChat.empty());

  // Closed conversations are recognised by whole ids, and a stranger's first line is kept.
  socials()->uSocial->fchat = "112";
  // 112 is closed and 12 isn't, though "12" is a part of "112": a plain search in the text of
  // fchat would drop both. The line of 12 has been read, so no red dot is due.
  chats()->SetPrivateN(Json::list({partner("12", 1, Json::list({whisper("12", true)})), partner("112", 1, {})}));
  REQUIRE(chats()->ListChatUserPrivate.size() == 1);
  CHECK_FALSE(chats()->IsShowRed());
  // "1" is a part of "112" as well, so this push must leave fchat alone. It also comes from
  // somebody without a conversation, which has to be created without losing the line.
  chats()->Received("privateChat", partner("1", 1, whisper("1")));
  CHECK(socials()->uSocial->fchat == "112");
  chats()->Received("privateChat", partner("112", 1, whisper("112")));
  CHECK(socials()->uSocial->fchat == "");  // the conversation opens again
  CHECK(chats()->partnerOf("1")->chatData.size() == 1);
  CHECK(chats()->IsShowRed());
  CHECK(isRed(dotOf("1")));
}

TEST_CASE_FIXTURE(Talk, "a thousand hostile lines don't break the chat window") {
  const Ref<ChatAll> chat = window();
  // These are copies from before the flood, compared at the end to see that the window's frame and
  // input haven't been pushed about.
  const Rect frame = chat->objCloseMask->at, field = chat->input->at;
  // Each line is checked right after it is drawn, while it is still the last bubble. Later lines
  // push it out, as the channel keeps 20.
  for (int i = 0; i < 1000; ++i) {
    chats()->Received("worldChat", hostileLine(i));
    loop.step(.02);
    const Balloon& last = *chat->worldChannel->bubbleList.back();
    REQUIRE(last.object().box->at.h < 450);
    REQUIRE(last.background->at.right() <= frame.right());
    // A bubble has links exactly when its line has a jump, so a link written into a message must
    // not become one.
    REQUIRE(last.curText->laid().links.empty() == !last.line.jump);
  }
  shot("chat_hostile");
  CHECK(chat->worldChannel->chatContent->children().size() == 20);
  CHECK(chat->objCloseMask->at.h == frame.h);
  CHECK(chat->input->at.y == field.y);
  CHECK(isAtEnd(*chat->worldChannel->bar));
}

TEST_CASE_FIXTURE(Talk, "the chat window sends only what is allowed, and follows new lines unless the player has scrolled back") {
  const Ref<ChatAll> chat = window();
  // Returns whether the words became the last world line. The result of until is ignored because a
  // refused line never arrives and simply uses up the time; the short wait lets the window draw an
  // accepted one.
  const auto says = [&](const std::string& words) {
    chat->input->set(words);
    chat->OnClickSendWorld();
    drive.until([&] { return chats()->worldChat.back().msg == words; }, 1);
    wait(.3);
    return chats()->worldChat.back().msg == words;
  };
  // Scrolls away from the end. Neither the lines requested after the reconnection nor a new one
  // from somebody else may move the position, but the player's own line does.
  chat->worldChannel->bar->scrollTo(100);
  play("server close");  // the game reconnects by itself, and requests what was said again
  wait(3);
  hear("Oda,12,08:30,112,1,0,Oda", "far below");
  wait(.3);
  CHECK(chat->worldChannel->bar->scroll == 100);
  CHECK(says("first"));
  CHECK(chat->input->text == "");
  CHECK(isAtEnd(*chat->worldChannel->bar));
  CHECK(Sender::parse(chats()->worldChat.back().name).isOwn());
  // Resets what the server remembers of the last line, so the refusal of "too soon" has to come
  // from the game's own interval.
  play("server set chat_voice.spokeAt = 0");
  CHECK_FALSE(says("too soon"));
  wait(5);
  // A timeEndJY of -1 bans the player, and 0 lifts the ban again. Each obstacle is removed before
  // the next is tried, so that a refusal has one cause.
  port<UserPort>()->SetJinYanData({{"timeEndJY", -1}});
  CHECK_FALSE(says("banned"));
  port<UserPort>()->SetJinYanData({{"timeEndJY", 0}});
  loadedPlayer()->lv = 4;
  CHECK_FALSE(says("too young"));
  loadedPlayer()->lv = 20;
  loadedPlayer()->name = "Somebody else";
  CHECK_FALSE(says("in another's name"));

  chat->input->set("ab");
  // Puts the caret between a and b. The first code goes in there and the caret moves behind it, so
  // the second follows it: a, /0002, /0000, b.
  chat->input->key("left");
  click("Chat/OnInputExpressionClick");
  click("Chat/expressionPanel/hearts");
  click("Chat/expressionPanel/thumb-up");
  CHECK(chat->input->text == "a/0002/0000b");
  // A code has five characters and would make 101, so it is refused whole instead of being cut
  // into a broken one.
  chat->input->set(std::string(96, 'x'));
  click("Chat/expressionPanel/hearts");
  CHECK(chat->input->text.size() == 96);

  // Four of the five typed characters are kept, which makes 99 characters but 106 bytes: the limit
  // must not count bytes.
  chat->input->set(std::string(95, 'x'));
  chat->input->type("城あ한😀Ж");  // as from an input method or the clipboard; no font has the emoji
  CHECK(chat->input->text.substr(95) == "城あ한Ж");

  // A message of nothing but a code leaves no text to fly, so it makes no cell. In the second,
  // /0001 and the line break vanish, while /0 is too short for a code and stays.
  chat->chatFly->sendChatFly("/0001");
  chat->chatFly->sendChatFly("hi/0001 th\nere/0");
  REQUIRE(chat->chatFly->ShowCells.size() == 1);
  CHECK(chat->chatFly->ShowCells[0]->text == "hi there/0");
}

TEST_CASE_FIXTURE(Talk, "a chat page also loads lines older than one that has already arrived") {
  play("server call Guild.enter with guild = guilds[1001], post = 0");
  const std::string oda = R"(name = "Oda,12,08:30,15,1,0")",
                    toGuild = "server call Chat.tellGuild with line = {gid = 1001, uid = 15, type = 0, ";
  // This line is told before the window exists and the next one after it, so the guild's page has
  // to combine loaded and pushed lines in the right order.
  play(toGuild + oda + R"(, msg = "early"})");
  const Ref<ChatAll> chat = window();
  play(toGuild + oda + R"(, msg = "late"})");
  // Opens the page, gives it time to load, and joins Oda's lines in the order of the bubbles, so
  // that a line shown twice or out of place changes the result.
  const auto tells = [&](ChatJumpType page, const Ref<ChatList>& list) {
    chat->JumpType(int(page));
    wait(1);
    std::string said;
    for (const Ref<Balloon>& each : list->bubbleList)
      if (each->sender.name == "Oda") said += each->line.msg + " ";
    return said;
  };
  CHECK(tells(ChatJumpType::GUILD, chat->guildChannel) == "early late ");
  // These lines are only stored on the server. The call of hear then delivers "late" by itself, so
  // the page must still load the older "early" and must not show "late" twice.
  for (const char* words : {"early", "late"})
    play("server call Chat.remember with speaker = 15, line = {" + oda + ", msg = \"" + words + "\"}");
  hear("Oda,12,08:30,15,1,0", "late");
  wait(.3);
  CHECK(tells(ChatJumpType::NOT, chat->worldChannel) == "early late ");
}

TEST_CASE_FIXTURE(Talk, "calls in the chat lead to the guild's card and to the boss") {
  const Ref<ChatAll> chat = window();
  play("server call Chat.botCalls");
  soon([&] { return chat->worldChannel->bubbleList.back()->line.jump == ChatBubble::guild; });
  chat->worldChannel->bubbleList.back()->OnClickJump();
  play("wait TipGuildInfo");
  close("TipGuildInfo");
  wait(1);

  const Ref<ChatList> list = window()->worldChannel;
  // A jump of 1 marks the line as a call to the boss, so the click opens WorldBoss and not the
  // guild's card.
  hear("Oda,12,08:30,4,1,0,Oda", "to the boss", {{"jump", 1}});
  settle();
  loadedPlayer()->lv = 60;
  list->bubbleList.back()->OnClickJump();
  soon([] { return bool(UIViewManager::FindPanel("WorldBoss")); });
  CHECK(UIViewPipeline::Get("WorldBoss").object);
}

TEST_CASE_FIXTURE(Talk, "broadcasts are due at their intervals, within their dates and hours") {
  const Ref<notice::NotePort> notes = notice::notes();
  // The hours are seconds of the day: 36000 to 39600 is ten to eleven o'clock. The interval,
  // every, is in seconds too.
  const auto note = [](int id, int every, const char* until = "2099-01-01 00:00:00", bool on = true) {
    return Json{{"id", id},        {"title", "n"},    {"content", text(id)}, {"breakTime", every},
                {"time_s", 36000}, {"time_e", 39600}, {"endtime", until},    {"isSwitch", on}};
  };
  // Sets the clock to that second of the day, lets the port choose its next time, and returns the
  // seconds until then.
  const auto waitAt = [&](int second) {
    Singleton::curServerTime(Singleton::dayZero() + second);
    notes->SetNextTime();
    return notes->nextTime - Singleton::curServerTime();
  };
  notes->Destroy();
  // Just 1 and 6 can be due: 2 has no interval, 3 ended in 2001, 4 has no end date and 5 is
  // switched off.
  notes->Load(Json::list(
      {note(1, 600), note(2, 0), note(3, 5, "2001-01-01 00:00:00"), note(4, 5, ""), note(5, 5, "2099-01-01", false), note(6, 600)}));
  CHECK(waitAt(36000) == 86400);
  CHECK(waitAt(39600) == 86400);
  // The steps count from the start of the hours. At 36600 a step has just been reached and the
  // next is 600 away; at 36250 the next is 36600, so 350 remain.
  CHECK(waitAt(36600) == 600);
  CHECK(waitAt(36250) == 350);
  CHECK(join(notes->listTmp) == "n 1,n 6");
  notes->listWait.clear();
  // Moves the clock exactly to the due time. Both notes share it, so both must be queued and said
  // in one run.
  Singleton::curServerTime(notes->nextTime);
  notes->runSchedule();
  CHECK(notes->listWait.size() == 2);
  CHECK(chats()->sysChat.back().msg == "n 6");

  play(R"(server call Chat.announce with whom = 0, msg = "Roses")");
  soon([&] { return std::ranges::count(notes->listData, "Roses") == 1; });
  const auto told = [](const char* words) { return std::ranges::count(chats()->sysChat, words, &ChatData::msg); };
  soon([&] { return told("Roses") == 1; });
  play("server close");  // after a lost connection the player gets the missed broadcasts, and none twice
  play(R"(server call Chat.announce with whom = 0, msg = "Thorns")");
  soon([&] { return told("Thorns") == 1; });
  CHECK(told("Roses") == 1);
  play("server call Ranking.first with who = me, board = 4, mark = 2, waves = 170");
  // Only the end is compared, so it doesn't matter how the sentence names the player.
  soon([&] { return notes->listData.front().ends_with(" is the first to survive 170 waves on the Barrow Road!"); });
}

TEST_CASE_FIXTURE(Talk, "the developer's panel sends test lines on each channel") {
  play("open ChatTest");
  play("wait ChatTest/msg");
  play("type ChatTest/msg probe");
  click("ChatTest/onClickWorld");
  click("ChatTest/onClickSys");
  // The world line was clicked first, so once the system line is back, a world line would have
  // arrived too. This makes the check for its absence meaningful: without uid and tname it isn't
  // sent.
  soon([&] { return !chats()->sysChat.empty() && chats()->sysChat.back().msg == "probe"; });
  CHECK(chats()->worldChat.back().msg != "probe");
  play("type ChatTest/uid 4");
  play("type ChatTest/tname Ulf");
  click("ChatTest/onClickWorld");
  click("ChatTest/onClickUser");
  soon([&] { return bool(chats()->partnerOf("4")); });
  CHECK(chats()->worldChat.back().msg == "probe");
}
