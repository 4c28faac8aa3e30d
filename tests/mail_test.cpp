/*
 * Drives the mail feature in two ways. Cases built on Mailbox open the real screen against a guest
 * server, press its buttons and compare what is on screen with what the server holds. Cases built
 * on Port_ have no server: a hook answers requests with a prepared reply, so single rules of
 * status, order and templates can be checked directly. Both meet in mails(), whose user_mail list
 * is what the screen shows, row by row. With Mailbox, a reply has to be let in with pass() before
 * its effects can be checked.
 */
#include "features/mail/MailBLL.h"

#include "engine/io/device.h"
#include "engine/io/prefs.h"
#include "services/Singleton.h"
#include "tests/guest.h"
#include "tests/stage.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace {

struct Mailbox : Stage {
  Guest guest;
  explicit Mailbox(int width = 1280) : Stage(width) {
    // The red dots are set up before the screen opens, as several cases read them with isRed after
    // the first list has arrived.
    redV2()->Init();
    redV2()->UpdateAll();
    open("Mail");
    pass();
  }
  // The first settle lets a click take effect, so that its request is already pending when the
  // wait begins; otherwise the wait could end at once. The second lets the screen take in the
  // reply.
  void pass() {
    settle();
    guest.until([] { return !SocketServer::isWaiting(); });
    settle();
  }
  // The number of rows comes from the list and the titles from the screen. Each title is followed
  // by a comma and a space, the last one too, so expected strings end that way.
  std::string rows() {
    std::string all;
    for (size_t i = 0; i < mails()->user_mail.size(); ++i) all += play("text Mail/tbView/" + text(i) + "/txt_Title") + ", ";
    return all;
  }
  std::string title() { return play("text Mail/m_MailDetail/txt_Title"); }
  void press(const char* button) {
    click(button);
    pass();
  }
  void awarded() {
    play("wait TipAwardNew");
    shot("mail-award");
    close("TipAwardNew");
    wait(.4);
  }
  // The path must exist even while the element is hidden, as the found object is used directly.
  bool can(const char* button) { return Drive::find("Mail/" + std::string(button)).object->box->reallyShown(); }
  // Asks the server's world, not the client's copy, so a check on it proves what was really paid.
  int64_t gold() { return as<int64_t>(Json(guest.world.command("get user.gold"))); }
};

// The mail port without a server: the test answers its requests.
struct Port_ {
  // Static, so it outlives a case. A case that sends requests has to set it before the first of
  // them.
  static inline Json reply;
  Port_() {
    DataPort::CreatPort_DataPort();
    DataPort::New("MailBLL");
    // Ends of mails are measured against this clock: with 1000 as the present, a mail that ends at
    // 999 has expired.
    Singleton::curServerTime(1000);
    // The callback runs inside the request, so its outcome can be checked on the next line.
    // Returning true marks the request as dealt with.
    answeredOffline = [](const std::string&, const Json&, const Reply& then, bool) { return then(reply), true; };
  }
  ~Port_() {
    answeredOffline = {};
    loop.destroyEnded();
  }
  static Json mail(int status, int endtime, int id, const char* prizes = "") {
    return {{"id", id}, {"status", status}, {"expirationTime", endtime}, {"prizes", prizes}};
  }
  // Hands the list straight to the callback of the mail request, so nothing is sent and reply
  // isn't used.
  static void load(std::vector<Json> list) { mails()->GetMails_cb({{"list", Json::list(std::move(list))}}); }
};

}  // namespace

TEST_CASE("a collected prize is paid and shown, and the next mail opens") {
  Mailbox box;
  CHECK(box.rows() == "Your pay, Repairs, Concerning the wheels, A letter, ");
  const int64_t before = box.gold();
  box.press("Mail/m_MailDetail/Btn_GetMail");
  CHECK(box.gold() == before + 1600);
  box.awarded();
  CHECK(box.rows() == "Repairs, Concerning the wheels, A letter, Your pay, ");
  CHECK(box.title() == "Repairs");
  // The collected mail has sunk to the last row, index 3, and its own dot is out. The dot of the
  // whole mailbox stays lit, as other mails still wait.
  CHECK(!isRed("root/mail/m_" + text(mails()->user_mail[3]->id) + "/mgetPrize"));
  CHECK(isRed("root/mail"));
  box.shot("mail");
}

TEST_CASE("the mail screen offers nothing until the mails have arrived") {
  Mailbox box;
  // The constructor has already opened the screen and got its list. It is opened anew with a hook
  // that takes requests without calling back, so it is caught between asking and receiving.
  box.close("Mail");
  answeredOffline = [](const std::string&, const Json&, const Reply&, bool) { return true; };  // no reply ever comes
  box.open("Mail");
  CHECK(!box.can("m_MailDetail"));
  CHECK(!box.can("btn_AllGet"));
  answeredOffline = {};
}

TEST_CASE("all prizes are collected at once; deleting read mails asks first, until the question is switched off") {
  Mailbox box;
  // The player's choice is kept in the preferences under the user's id. One left by an earlier
  // case would suppress the question expected below.
  prefs().remove(text(UserVO::uid) + "deleteMail");
  box.press("Mail/btn_AllGet");
  box.awarded();
  // The order is that of the start: with all mails dealt with together, none sinks below the
  // others as after a single collection.
  CHECK(box.rows() == "Your pay, Repairs, Concerning the wheels, A letter, ");
  CHECK(!box.can("btn_AllGet"));
  CHECK(!isRed("root/mail"));
  box.shot("mail-collected");

  box.press("Mail/btn_AllDelect");
  box.play("wait TipDialog");
  box.shot("mail-question");
  box.click("TipDialog/toggle");
  box.press("TipDialog/btnEnter");
  CHECK(box.can("tbView/nothing"));
  CHECK(!box.can("m_MailDetail"));
  box.shot("mail-none");

  // The mailbox is empty by now, so the server sends a letter and the list is fetched by hand.
  // Reading the letter first makes it one that the delete button removes.
  box.guest.world.command("call Mail.send with letter = letters[2]");
  mails()->GetMails();
  box.pass();
  box.press("Mail/m_MailDetail/Btn_Read");
  box.press("Mail/btn_AllDelect");  // deletes without asking, as the player has turned the question off
  CHECK(box.can("tbView/nothing"));
  CHECK(!UIViewManager::HasPanelActiv("TipDialog"));
}

TEST_CASE("each state of a mail shows its own time and buttons") {
  Stage stage;
  Port_ mailbox;
  struct Case {
    int status, left;
    const char *prizes, *time, *buttons;
  };
  // The cases stand in the order in which the mailbox sorts, by status and then by end, so row i
  // shows case i. 3690 seconds are 1 h 1 min 30 s, hence "01:01:"; 86460 are a day and a minute,
  // and 172799 one second less than two days, so both give "1 d".
  static constexpr Case cases[] = {{0, 3690, "gold:5,i_1101:2", "01:01:", "Btn_GetMail btn_AllGet"},
                                   {0, 86460, "", "1 d", "Btn_Read Btn_Del btn_AllGet"},
                                   {1, 172800, "gold:5", "", "Btn_GetMail btn_AllDelect"},
                                   {2, -1, "gold:5", "Expired", "Collected Btn_Del"},
                                   {2, 172799, "", "1 d", "Btn_Del btn_AllDelect"}};
  std::vector<Json> list;
  for (const Case& each : cases)
    list.push_back({{"id", int(list.size()) + 1},
                    {"status", each.status},
                    {"expirationTime", 1000 + each.left},
                    {"prizes", each.prizes},
                    {"sname", "Oda"},
                    {"title", "Letter"},
                    {"content", "Hello."}});
  Port_::reply = {{"list", Json::list(std::move(list))}};
  stage.open("Mail");
  for (size_t i = 0; i < std::size(cases); ++i) {
    const std::string row = "Mail/tbView/" + text(i);
    stage.click(row);
    const auto seen = [](const std::string& path) { return Drive::find(path).object->box->reallyShown(); };
    // "Collected" is a caption and not a button, so it is recognised by the end of the detail
    // view's text.
    std::string buttons = stage.play("text Mail/m_MailDetail").ends_with("Collected") ? "Collected" : "";
    // The names are joined in this fixed order, without their path, so the expected strings must
    // follow it. Btn_Jump is looked for although no case expects it: these mails have no link.
    for (const char* button : {"m_MailDetail/Btn_GetMail", "m_MailDetail/Btn_Read", "m_MailDetail/Btn_Del", "m_MailDetail/Btn_Jump",
                               "btn_AllGet", "btn_AllDelect"})
      if (seen("Mail/" + std::string(button))) buttons += (buttons.empty() ? "" : " ") + splitAll(button, "/").back();
    CHECK_MESSAGE(buttons == cases[i].buttons, row);
    std::string time = seen(row + "/txt_Time") ? stage.play("text " + row + "/txt_Time") : "";
    // A clock time has eight characters, while "Expired" has seven and "1 d" three, so those stay
    // whole. The seconds can change while the test runs.
    if (time.size() == 8) time.resize(6);  // cuts off the seconds
    CHECK_MESSAGE(time == cases[i].time, row);
    stage.shot("mail-state-" + text(i));
  }
}

TEST_CASE("texts of other players are shown as they typed them, and a mail's link opens the browser") {
  struct Browser : Device {
    std::string opened;
    bool open(const std::string& address) override {
      opened = address;
      return true;
    }
  } browser;
  setDevice(&browser);
  Stage stage;
  Port_ mailbox;
  // The mail has neither title nor link of its own. Its mid of 1 leads to the template with id 1,
  // which supplies both.
  Port_::reply = Json::parse(R"({"baselist": [{"id": 1, "title": "空谷渡口之围大捷报", "url": "https://wall.example"}],
    "list": [{"id": 5, "mid": 1, "sname": "<size=90>Oda</size>"}]})");
  stage.open("Mail");
  CHECK(stage.play("text Mail/tbView/0/txt_Title") == "空谷渡口之围大捷报");
  CHECK(stage.play("text Mail/m_MailDetail/txt_Title") == "空谷渡口之围大捷报");
  // If the size tag in the sender's name were obeyed, the text would be much taller than 40.
  for (const char* name : {"Mail/tbView/0/txt_From", "Mail/m_MailDetail/txt_From"}) CHECK(Drive::find(name).object->box->at.h < 40);
  stage.click("Mail/m_MailDetail/Btn_Jump");
  CHECK(browser.opened == "https://wall.example");
  // browser is a local object, so the device has to be reset before it goes out of scope.
  setDevice(nullptr);
}

TEST_CASE("captions made from names of fields are in the player's language") {
  Stage stage;
  Port_ mailbox;
  Port_::reply = Json::parse(R"({"list": [{"id": 5, "title": "空谷渡口之围", "sname": "战争议会", "content": "大人：渡口已重回我们手中。",
    "prizes": "gold:5,i_1101:2", "expirationTime": 90000}]})");
  // Terms and language are set before the screen opens, so that its captions are made from them.
  addTerms("zh-CN", PackedContent::document("texts.zh_cn", "texts"));
  GlobalData::I()->currentLanguage(LanguageType::zh_CN);
  stage.open("Mail");
  stage.shot("mail-chinese");
  CHECK(stage.play("text Mail/btn_AllGet") == "全部领取");
  CHECK(stage.play("text Mail/m_MailDetail/Btn_GetMail") == "领取");
}

TEST_CASE("a prize is shown even if the mailbox was closed meanwhile") {
  Mailbox box;
  // A plain click, unlike press, doesn't wait for the reply, so the screen closes while the
  // request is still on its way.
  box.click("Mail/m_MailDetail/Btn_GetMail");
  box.close("Mail");
  box.pass();
  box.awarded();
  CHECK(mails()->user_mail.size() == 4);
  CHECK(mails()->user_mail[3]->status == User_mail::Collected);
}

TEST_CASE("a new mail first lights the red dot, and appears with the next list") {
  Mailbox box;
  // Collecting everything puts the dot out first, so the dot awaited below can come from nothing
  // but the new mail.
  mails()->OneKeyGetMail();
  box.pass();
  CHECK(!isRed("root/mail"));
  box.guest.world.command("call Mail.send with letter = letters[2]");
  CHECK(box.guest.until([] { return isRed("root/mail"); }));
  CHECK(mails()->user_mail.size() == 4);
  mails()->GetMails();
  box.pass();
  CHECK(box.rows() == "A letter, Your pay, Repairs, Concerning the wheels, A letter, ");
  CHECK(box.title() == "A letter");
}

TEST_CASE("a refused request changes nothing, and its button works again") {
  Mailbox box;
  // Affects one request only: the same button succeeds further down without another command.
  box.guest.world.command("error The quartermaster sleeps.");
  box.press("Mail/m_MailDetail/Btn_GetMail");
  CHECK(box.play("text TipDialogTop/txtContent") == "The quartermaster sleeps.");
  box.press("TipDialogTop/btnCancel");
  CHECK(box.title() == "Your pay");
  box.press("Mail/m_MailDetail/Btn_GetMail");
  CHECK(box.title() == "Repairs");
}

TEST_CASE("a prize is paid once if the connection breaks while it is collected") {
  Mailbox box;
  const int64_t before = box.gold();
  box.guest.world.command("drop 1");  // loses the reply
  box.click("Mail/m_MailDetail/Btn_GetMail");
  REQUIRE(box.guest.until([&] { return box.guest.world.command("get user.gold") == text(before + 1600); }));  // the server got the request
  // The server has paid by now, but the client doesn't know. Gold that is still before + 1600
  // after the reconnection shows that nothing was paid twice, and the title that the client learnt
  // of the payment in the end.
  box.guest.world.command("close");
  box.wait(GlobalData::I()->timeWait4Server);
  box.pass();
  CHECK(box.gold() == before + 1600);
  CHECK(box.guest.until([&] { return box.title() == "Repairs"; }));
}

TEST_CASE_FIXTURE(Port_, "a mail's status follows what the server confirms") {
  struct Case {
    void (MailBLL::*ask)(int);
    const char* reply;
    int status;
  };
  // A prize counts as collected (2) if reason is 1 and awards.ok is 1; with either one lacking,
  // the status stays 0. A list of deleted mails has an effect only together with a confirmed
  // prize, and then turns the status to 3.
  for (const Case& each : {Case{&MailBLL::GetMailPrize, R"({"reason": 1, "awards": {"ok": 1}})", 2},
                           {&MailBLL::GetMailPrize, R"({"reason": 1, "awards": {"ok": 0}})", 0},
                           {&MailBLL::GetMailPrize, R"({"reason": "0", "awards": {"ok": 1}})", 0},
                           {&MailBLL::GetMailPrize, R"({"reason": 1})", 0},
                           {&MailBLL::GetMailPrize, R"({"deleteMails": [{"id": 5}]})", 0},
                           {&MailBLL::GetMailPrize, R"({"reason": 1, "awards": {"ok": 1}, "deleteMails": [{"id": 5}]})", 3},
                           {&MailBLL::ReadMail, R"({"Mail": 1})", 1},
                           {&MailBLL::ReadMail, "{}", 0},
                           {&MailBLL::DelMail, R"({"reason": 1})", 3},
                           {&MailBLL::DelMail, "{}", 0}}) {
    load({mail(0, 2000, 5)});
    reply = Json::parse(each.reply);
    // Taken before the request, so that the check sees the same mail even if it leaves the list.
    const Ref<User_mail> held = mails()->user_mail.find(5);
    (mails().get()->*each.ask)(5);
    CHECK_MESSAGE(held->status == each.status, each.reply);
  }
  load({mail(0, 2000, 5), mail(1, 2000, 6), mail(0, 2000, 7)});
  // Mail 5 goes from 0 to 3 and then to 2, mail 6 from 1 to 3, and mail 7 is named nowhere. The
  // "x" matches no mail and is passed over.
  reply = Json::parse(R"({"deleteMails": [{"id": 5}, {"id": 6}], "ids": "5,x"})");
  mails()->OneKeyGetMail();
  CHECK(mails()->user_mail.find(5)->status == 2);  // first marked as deleted, then as collected
  CHECK(mails()->user_mail.find(6)->status == 3);
  CHECK(mails()->user_mail.find(7)->status == 0);
}

TEST_CASE_FIXTURE(Port_, "mails are sorted by urgency, and those that need nothing have no red dot") {
  // Sorted by status, then by end, then by the higher id. Status 0 gives 2 (999), 6 (1000), 9 and
  // 4 (both 2000), 3 (2900); status 1 gives 7 and 8; status 2 gives 1. No dot for 2, which has
  // expired, for 7, read and without a prize, or for 1, already collected.
  load({mail(1, 2000, 7), mail(0, 2900, 3), mail(0, 2000, 4), mail(0, 2000, 9), mail(1, 2001, 8, "gold:5"), mail(2, 2000, 1, "gold:5"),
        mail(0, 999, 2), mail(0, 1000, 6)});
  std::string order, red;
  for (const Ref<User_mail> mail : mails()->user_mail) {
    order += text(mail->id) + " ";
    if (MailBLL::IsMailRed(mail)) red += text(mail->id) + " ";
  }
  CHECK(order == "2 6 9 4 3 7 8 1 ");
  CHECK(red == "6 9 4 3 8 ");
}

TEST_CASE_FIXTURE(Port_, "the check each minute reports a new mail once") {
  int told = 0;
  mails()->OnMailCheckNew.add(forever(), [&] { ++told; });
  // The comma operator fixes the order: reset the counter, run the check, return what it counted.
  // The mails seen stay known from one call to the next, so mail 7 isn't reported when its status
  // turns from 2 to 0.
  const auto check = [&](std::vector<Json> list) { return told = 0, mails()->CheckForMail(Json::list(std::move(list))), told; };
  CHECK(check({}) == 0);
  CHECK(check({mail(2, 0, 5), mail(0, 0, 6)}) == 1);
  CHECK(check({mail(2, 0, 5), mail(0, 0, 6)}) == 0);
  CHECK(check({mail(2, 0, 7)}) == 0);
  CHECK(check({mail(0, 0, 7)}) == 0);
}

TEST_CASE_FIXTURE(Port_, "mails take their common title and end from a template") {
  // Mail 8 takes title and end from template 1, and the template's "3000", a string, replaces its
  // own 5. No template has the id 2, so mail 9 keeps its own values.
  mails()->GetMails_cb(
      Json::parse(R"({"baselist": [{"id": 1, "title": "Festival", "prizes": "gold:5", "endtime": "3000", "url": "https://a"}],
    "list": [{"id": 8, "mid": 1, "title": "", "expirationTime": 5}, {"id": 9, "mid": 2, "title": "Own", "expirationTime": 5}]})"));
  CHECK(mails()->user_mail.find(8)->title == "Festival");
  CHECK(mails()->user_mail.find(8)->endtime == 3000);
  CHECK(mails()->user_mail.find(9)->title == "Own");
  CHECK(mails()->user_mail.find(9)->endtime == 5);
}
