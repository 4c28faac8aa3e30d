// The settings screen: the player's profile, sound, picture, the account, gift codes, and feedback to the makers.
#include "data/GameConfig.h"
#include "data/player/faces.h"
#include "engine/draw/markup.h"
#include "engine/io/device.h"
#include "engine/scene/messages.h"
#include "engine/sound/sound.h"
#include "features/record/debug/switches.h"
#include "features/record/options/account.h"
#include "features/record/options/panels.h"
#include "features/record/profile/portraits.h"
#include "features/town/map/LocalRoleCreater.h"
#include "framework/GameSetting.h"
#include "framework/GlobalData.h"
#include "framework/VersionInit.h"
#include "login/SDK.h"
#include "net/refusal.h"
#include "platform/KestruneSDK.h"
#include "platform/OrvelUtil.h"
#include "platform/events.h"
#include "services/ConstUtility.h"
#include "ui/blocks/drafts.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

namespace record {
namespace {

// A way to contact the makers. The server sends "label|info|value|action". Action 1 copies the value, 2 opens it. Value 0 means the info.
class OptionsTelInfo : public Component {
 public:
  Ref<Text> txt;

  void SetInfo(const std::string& entry) {
    const std::vector<std::string> parts = split(entry, '|');
    object().setActive(parts.size() >= 4);
    if (parts.size() < 4) return;
    setName(txt, parts[0] + parts[1]);
    value = parts[2] == "0" ? parts[1] : parts[2];
    copyOrJump = as<int>(Json(parts[3]));
  }
  void OnClick() {
    if (copyOrJump == copies) {
      OrvelUtil::SetPrimaryClip(value);
      tip()->ViewSys(say("Record/copied"));
    }
    if (copyOrJump == opens && isWebAddress(value)) {
      device().open(value);
      api("Options.clickUrl", {}, {});
    }
  }

 private:
  enum { copies = 1, opens };
  std::string value;
  int copyOrJump = 0;
};

// Gift codes and feedback.
class OptionsAcAndIdea : public Component {
 public:
  enum Panel { code = 1, idea };
  Ref<SceneObject> activityCodePanel, ideaPanel;
  Ref<InputField> txtInputCode, txtInputIdea;
  Ref<Text> txtCodeWarning;
  Ref<Tabs> Ideatab;

  void onCreate() override {
    txtInputCode->onChange.add(this, &OptionsAcAndIdea::ACPanelChangeCode);
    needs("OnClickConfirm", this, [this](bool tell) {
      if (curSelectPanel == code) return len16(txtInputCode->text) >= txtInputCode->limit || unmet(tell, "Record/codeLength");
      return (!isBlank(txtInputIdea->text) || unmet(tell, "Record/writeFirst")) &&
             (IdeaSelectIndex != -1 || unmet(tell, "Record/chooseSubject"));
    });
  }
  void SetPanel(int panel) {
    curSelectPanel = panel;
    show(activityCodePanel, panel == code);
    show(ideaPanel, panel != code);
    txtInputCode->set("");
    keepsWords(txtInputIdea, "feedback");
    setText(txtCodeWarning, "");
    if (txtInputIdea->text.empty()) IdeaSelectIndex = 0;
    Ideatab->set(IdeaSelectIndex);
  }
  void ACPanelChangeCode() { setText(txtCodeWarning, len16(txtInputCode->text) < txtInputCode->limit ? say("Record/codeLength") : ""); }
  void OnClickBtnTypeIdea(int index) { IdeaSelectIndex = index >= 0 && index <= 2 ? index : -1; }
  void OnClickConfirm() {
    if (curSelectPanel == code)
      return api(this, "Gift.getPrize", {{"cdkey", txtInputCode->text}}, [this] {
        txtInputCode->set("");
        setText(txtCodeWarning, "");
        tip()->ViewDialogTop(say("Record/codeGood"));
      });
    api(this, "Gift.feedBack", {{"info", txtInputIdea->text}, {"type", IdeaSelectIndex}}, [sent = whenSent(txtInputIdea)] {
      sent();
      tip()->ViewSys(say("Record/ideaThanks"));
    });
  }

 private:
  int curSelectPanel = code;
  static inline int IdeaSelectIndex = 0;  // the kind of feedback; kept, as unsent words are
};

class Options : public ViewController {
 public:
  Ref<Tabs> tabBtns;
  Ref<SceneObject> panelMySetting, panelGameSetting, panelAccount, urlCont;
  Ref<CommonCell> commonCell;
  Ref<Text> txt_name, txt_Lv, txt_Id, txt_OpenID, txt_server, txt_vip, text_languageType;
  Ref<Image> countryImage;
  Ref<OptionsTelInfo> cellInfoRes;
  Ref<OptionsPanelSound> sound;
  Ref<OptionsSounds> places;  // switches for town, battle and interface
  Ref<OptionsPicture> picture;
  Ref<OptionsDir> townStick, fightStick;
  Ref<Toggle> toggleHDR, togglePlayerInfo;
  Ref<OptionPhone> panelBindPhone;
  Ref<RegisterForm> conRegisterVisitor;
  Ref<PasswordForm> conChangePwd;
  Ref<OptionsAcAndIdea> optionsAcAndIdea;
  Ref<Button> btnLogout, userAgreementGObj, btnJump, btnUserCentre, btnCallService, btnDebug;

  void onStart() override { messages.add(ConstUtility::MESSAGESETTINGCHANGED, this, &Options::showPicture); }
  void OnBeforeShow() override {
    port<UserPort>()->onValueChangedHead.addOnce(this, &Options::SetHeadIcon);
    port<UserPort>()->onValueChanged.addOnce(this, &Options::SetInfo);
    conRegisterVisitor->onRegistered.addOnce(this, &Options::showAccount);
    OptionPhone::GetBindInfo();
    tabBtns->set(mine);
    show(tabBtns->tab(giftCode), GameConfig::canCDKey());
    OnClickTab(mine);
    setQQURL();
    SetInfo();
    SetHeadIcon();
    SetBtnJump();
    showAccount();
  }
  void OnBeforeHide() override {
    port<UserPort>()->onValueChangedHead.removeAll(this);
    port<UserPort>()->onValueChanged.removeAll(this);
  }

  void OnClickTab(int tab) {
    show(panelMySetting, tab == mine);
    show(panelGameSetting, tab == game);
    show(panelAccount, tab == account);
    show(optionsAcAndIdea, tab >= giftCode);
    if (tab >= giftCode) optionsAcAndIdea->SetPanel(tab == giftCode ? OptionsAcAndIdea::code : OptionsAcAndIdea::idea);
  }
  void OnChangeHead() { OpenUI("ChangeHead", {.parent = container(Layer::FrontTop), .isAdd = true}); }
  void OnResetName() { OpenUI("ResetName", {.parent = container(Layer::FrontTop), .isAdd = true}); }
  void OnChangeCountry() {
    const Ref<ChangeCountryVo> vo = make<ChangeCountryVo>();
    vo->close = {this, &Options::SetSelfCountry};
    OpenUI("ChangeCountry", {.parent = container(Layer::FrontTop), .data = vo, .isAdd = true});
  }
  void OnClickTitles() { OpenUI("title", {.data = "special"}); }
  void OnClickVip() { OpenUI("VIP"); }
  void OnClickRecord() { OpenUI("PlayerInfo"); }
  void OnClickWardrobe() { OpenUI("DressUp"); }
  void OnClickAccount() { OpenUI("Account"); }
  void OnClickDebug() { OpenUI("DebugTools"); }
  void OnClickLanguage() { OpenUI("TipLanguage", {.isAdd = true}); }
  void OnClickSharpness() { OpenUI("TipSharpness", {.isAdd = true}); }
  void onChangHDR() { GameSetting::IsHDR(toggleHDR->isOn()); }
  void OnChangedPlayerInfo() {
    const bool before = std::exchange(sharesData, togglePlayerInfo->isOn());
    if (before == sharesData) return;
    const OrElse asItWas{this, [this, before] { togglePlayerInfo->set(sharesData = before); }};
    api(this, "Options.setPersonal", {{"on_off", int(sharesData)}}, [] {});
  }
  void OnClickUserAgreement() {
    if (links().IsValueTrue(2)) device().open(links().urlAm1);
  }
  void OnClickUserAgreement2() { device().open(links().urlAm2); }
  void OnClickUserBtn() { KestruneSDK::Instance()->showPersonView(); }
  void OnClickCallService() { KestruneSDK::Instance()->showHelpCenter("Main"); }
  void OnLogout() {
    tip()->ViewAnswer(say("Record/askLogOut"), {this, [] { logOut(); }});
  }
  void OnClickExit() {
    tip()->ViewAnswerGo(say("Record/askQuit"), say("Record/quit"), {this, [] { KestruneSDK::Instance()->Exit(); }}, {}, say("Record/stay"));
  }

 private:
  enum Tab { mine, game, account, giftCode, feedback };
  static const ServerCallBackVo& links() { return GlobalData::I()->serverCallBackVo; }
  static bool hasOwnAccount() { return !SDK::uid.empty(); }  // false: a publisher's kit keeps the account and its password
  static void logOut() {
    town::LocalRoleCreater::SavePos(true);
    const Ref<KestruneSDK> kit = KestruneSDK::Instance();
    kit->logout(true);
    kit->adjust(AdjustLogout());
  }
  static std::string languageName() {
    const std::string code = languageCode(GlobalData::I()->currentLanguage());
    if (const Ref<VersionVo> version = VersionInit::versionVo())
      for (const LanguageListLabelVo& label : version->listVo)
        if (label.key == code) return label.name;
    return say("Record/thisLanguage");
  }

  void SetInfo() {
    const User& user = *loadedPlayer();
    setName(txt_name, user.name);
    setText(txt_Lv, text(user.lv));
    setText(txt_Id, text(user.uid));
    setText(txt_vip, say("Vip/mark") + text(user.vip));
    setName(txt_OpenID, SDKConnector::openid);
    setName(txt_server, say("Record/realm") + UserVO::zoneName);
    setText(text_languageType, languageName());
    SetSelfCountry();
    showPicture();
  }
  void showPicture() {
    toggleHDR->set(GameSetting::IsHDR());
    picture->onEnable();
  }
  void SetHeadIcon() {
    commonCell->Data(portraitOf(UserPort::ListBaseAvatar.find(loadedPlayer()->avatar)));
    commonCell->onPointerClick = {this, &Options::OnChangeHead};
  }
  void SetSelfCountry() {
    setPicture(countryImage, flagOf(loadedPlayer()->country));
    countryImage->symbol.clear();
  }
  void SetBtnJump() {
    show(btnLogout, SDKConnector::CanLogout());
    show(userAgreementGObj, links().IsValueTrue(2));
    show(btnJump, links().IsValueTrue(3));
    show(btnUserCentre, !hasOwnAccount());
    show(btnCallService, !hasOwnAccount());
    show(btnDebug, debugToolsAreOn());
  }
  void showAccount() {
    show(panelBindPhone, GameVO::accountBindType != AccountBindType::None);
    show(conRegisterVisitor, hasOwnAccount() && SDK::isVisitor);
    show(conChangePwd, hasOwnAccount() && !SDK::isVisitor);
  }
  void setQQURL() {
    show(urlCont, false);
    const Asking own{.unseen = true};
    api(this, "Options.getSetInfo", {}, [this](const Json& reply) {
      std::vector<std::string> entries = split(reply["settingInfo"].text(), '#');
      entries.resize(std::min<size_t>(entries.size(), 3));
      show(urlCont, !entries.empty());
      showCopies(cellInfoRes, entries, [](OptionsTelInfo& row, const std::string& entry, int) { row.SetInfo(entry); });
      panelBindPhone->SetIsGetAward(as<int>(reply["bindAw"]));
      if (reply.has("personaldata")) togglePlayerInfo->set(sharesData = reply["personaldata"] == 1);
    });
  }
  bool sharesData = false;  // the server's value
};

DESCRIBE("zelq.ui.option.OptionsTelInfo", OptionsTelInfo, void, txt, OnClick);
DESCRIBE("zelq.ui.option.OptionsAcAndIdea", OptionsAcAndIdea, void, activityCodePanel, ideaPanel, txtInputCode, txtInputIdea,
         txtCodeWarning, Ideatab, ACPanelChangeCode, OnClickBtnTypeIdea, OnClickConfirm);
DESCRIBE("zelq.ui.option.Options", Options, ViewController, tabBtns, panelMySetting, panelGameSetting, panelAccount, urlCont, commonCell,
         txt_name, txt_Lv, txt_Id, txt_OpenID, txt_server, txt_vip, text_languageType, countryImage, cellInfoRes, sound, places, picture,
         townStick, fightStick, toggleHDR, togglePlayerInfo, panelBindPhone, conRegisterVisitor, conChangePwd, optionsAcAndIdea, btnLogout,
         userAgreementGObj, btnJump, btnUserCentre, btnCallService, btnDebug, OnClickTab, OnChangeHead, OnResetName, OnChangeCountry,
         OnClickWardrobe, OnClickTitles, OnClickVip, OnClickRecord, OnClickDebug, OnClickAccount, OnClickLanguage, OnClickSharpness,
         onChangHDR, OnChangedPlayerInfo, OnClickUserAgreement, OnClickUserAgreement2, OnClickUserBtn, OnClickCallService, OnLogout,
         OnClickExit);

}  // namespace
}  // namespace record
