// The mail screen: the list, the chosen mail beside it, and what can be done with it or with all of them.
#include "engine/io/device.h"
#include "features/mail/MailBLL.h"
#include "services/GameVO.h"
#include "services/Language.h"
#include "ui/badges/RedNodeController.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"
#include "ui/views/renewal.h"

namespace mail {
namespace {

class MailItem : public UIDataController<User_mail> {
 public:
  Ref<Text> txt_Title, txt_From, txt_Time;
  Ref<Image> img_ReadCan, img_ReadOver, img_overdue;
  Ref<RedNodeController> redController;

  void onCreate() override {
    UIDataController::onCreate();
    const Ref<Row> row = object().get<Row>();  // shows its title and face paler while img_ReadOver or img_overdue is on
    row->title = txt_Title;
    row->face = img_ReadCan;
  }
  void UpdateUI() override {
    const User_mail& mail = *Data();
    setText(txt_Title, mail.title);
    setName(txt_From, mail.sname);
    setPicture(img_ReadCan, mail.prizes.empty() ? "symbols/envelope" : "items/chest");
    show(img_ReadOver, !mail.unread());
    show(img_overdue, mail.expired());
    // A mail that is read but neither expired nor collected shows no time, and nor does a
    // collected one that had prizes, unless it has expired.
    show(txt_Time, mail.unread() || mail.expired() || (mail.status == User_mail::Collected && mail.prizes.empty()));
    // From 86400 seconds on, whole days are shown: 200000 seconds left give 2 days, while 5000 are
    // shown as a clock time. UpdateUI is the callback, so the marks of the row are worked out
    // anew.
    countdown(txt_Time, mail.endtime, {this, &MailItem::UpdateUI}, [](int64_t left) {
      return left >= 86400 ? say("Mail/daysLeft", left / 86400)
             : left > 0    ? say("Time/left", Func::dateFormat("xx:xx:xx", left))
                           : say("Time/expired");
    });
    // The path has to match the nodes that the mail's red dots are built with, "m_" and the id,
    // then "mgetPrize".
    redController->SetNodeName("root/mail/m_" + text(mail.id) + "/mgetPrize");
  }
};
DESCRIBE("zelq.ui.mail.MailItem", MailItem, void, txt_Title, txt_From, txt_Time, img_ReadCan, img_ReadOver, img_overdue, redController);

class MailDetail : public UIDataController<User_mail> {
 public:
  Ref<Text> txt_Title, txt_From, txt_Content, txt_Time;
  Ref<CellItemList> itemCells;
  Ref<Image> imgIsGet;
  Ref<Button> Btn_GetMail, Btn_Read, Btn_Del, Btn_Jump;
  Callback<> hasExpired;  // runs if the mail expires while it is open

  void UpdateUI() override {
    const User_mail& mail = *Data();
    for (const Ref<Scroll>& each : object().allBelow<Scroll>()) each->scroll = 0;  // the previous mail may have been longer
    setText(txt_Title, mail.title);
    setName(txt_From, mail.sname);
    setText(txt_Content, mail.content);
    itemCells->setData(mail.waits() ? mail.prizes : "");
    constexpr size_t roomy = 6;  // more prizes get smaller cells, to leave room for the time left
    for (const Ref<CommonCell>& prize : itemCells->commList)
      prize->object().get<Cell>()->side = split(mail.prizes).size() > roomy ? 62 : 96;
    show(imgIsGet, mail.status == User_mail::Collected && !mail.prizes.empty());
    show(txt_Time, mail.unread());
    countdown(txt_Time, mail.endtime, hasExpired,
              [](int64_t left) { return left > 0 ? say("Time/keptFor", Func::dateFormat("xx:xx:xx", left, true)) : say("Time/expired"); });
    show(Btn_GetMail, mail.waits());
    // The condition reads Data() anew instead of keeping the reference above, as it may be checked
    // after this call, when another mail is open.
    needs(Btn_GetMail, this, [this](bool tell) { return !Data()->expired() || unmet(tell, "World/mailExpired"); });
    // A mail whose waits() is true offers Btn_GetMail and neither of the next two buttons. An
    // unread one without it offers both, a read one just Btn_Del.
    show(Btn_Read, mail.unread() && !mail.waits());
    show(Btn_Del, !mail.waits());
    show(Btn_Jump, len16(mail.url) >= 2);
  }
  void OnclickGetBtn() { mails()->GetMailPrize(Data()->id); }
  void onClickRead() { mails()->ReadMail(Data()->id); }
  void Del() { mails()->DelMail(Data()->id); }
  void OnClickUrl() { device().open(Data()->url); }
};
DESCRIBE("zelq.ui.mail.MailDetail", MailDetail, void, txt_Title, txt_From, txt_Content, txt_Time, itemCells, imgIsGet, Btn_GetMail,
         Btn_Read, Btn_Del, Btn_Jump, OnclickGetBtn, onClickRead, Del, OnClickUrl);

// The screen fills in two steps: renew asks MailBLL for the mails, and its onChanged runs
// resetMail, which rebuilds the list and chooses a mail. OnChosen fills the detail panel and
// decides on the two buttons for all mails.
class Mail : public DataListController<MailItem> {
 public:
  Ref<MailDetail> m_MailDetail;
  Ref<Button> btn_AllGet, btn_AllDelect;

  void onCreate() override {
    DataListController::onCreate();
    renewAt(*this, "Mail_Get_Red");
    m_MailDetail->hasExpired = {this, [this] { tellChosen(); }};
  }
  void OnBeforeShow() override {
    OnChosen(nullptr);  // empty until the mails arrive
    mails()->onChanged.addOnce(this, &Mail::resetMail);
    renew();
  }
  void renew() override {
    // Kept by id, since the index may belong to another mail once the new list is sorted.
    if (chosen >= 0) reading = dataList[size_t(chosen)]->id;
    mails()->GetMails();
  }
  void resetMail() {
    // Deleted mails stay in user_mail with a changed status until the next list replaces them, so
    // they are left out here.
    SetList(mails()->user_mail, [](const User_mail& mail) { return mail.status != User_mail::Deleted; });
    // exchange also resets reading to 0, so the id serves for one refresh. If mail 7 was open and
    // is still listed, it stays chosen and the list isn't sent to its top. Otherwise the first
    // unexpired mail is taken, or index 0 if there is none.
    auto first = std::ranges::find_if(dataList, [id = std::exchange(reading, 0)](const Ref<User_mail>& mail) { return mail->id == id; });
    first == dataList.end() ? ReloadToTop() : Reload();
    if (first == dataList.end()) first = std::ranges::find_if(dataList, [](const Ref<User_mail>& mail) { return !mail->expired(); });
    choose(first == dataList.end() ? 0 : int(first - dataList.begin()));
  }
  void OnChosen(const Ref<User_mail>& mail) override {
    showData(m_MailDetail, mail);
    // The buttons for all mails follow the chosen one: unread offers collecting, read offers
    // deleting, and an expired mail or null offers neither.
    show(btn_AllGet, mail && mail->unread() && !mail->expired());
    show(btn_AllDelect, mail && !mail->unread() && !mail->expired());
  }

  void OneKeyGet() { mails()->OneKeyGetMail(); }
  void OnClickOneKeyDelete() {
    tip()->ViewAnswerUnless(text(UserVO::uid) + "deleteMail", say("Mail/askDeleteRead"), {this, &Mail::OneKeyDelete});
  }
  void OneKeyDelete() {
    const std::string done = ids([](const User_mail& mail) { return !mail.unread(); });
    // An empty list of ids isn't sent; the player gets a message instead.
    if (done.empty()) tip()->ViewSys(say("Mail/nothingToDelete"));
    else mails()->DelMailBuyIDS(done);
  }

 private:
  int reading = 0;  // id of the mail that was open before a refresh
};
DESCRIBE("zelq.ui.mail.Mail", Mail, DataListController<MailItem>, m_MailDetail, btn_AllGet, btn_AllDelect, OneKeyGet, OnClickOneKeyDelete);

}  // namespace
}  // namespace mail
