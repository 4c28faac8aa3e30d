/*
 * Keeps the state of rewarded ads, leads from the tap to the reward, and reminds the player of the
 * month card. SeeAD checks the limits, then either asks for the reward at once or shows the ad and
 * asks when it has ended. Both ways go through ADSadEnd, which repeats the request after a
 * countdown for as long as the reply contains a time. Views that brought a reward are counted in
 * the preferences, and this count triggers the reminder. The answers at the end offer the port to
 * code that doesn't include it.
 */
#include "features/ads/Port_AD.h"

#include "battle/results/questions.h"
#include "battle/session/neighbours.h"
#include "data/Base_init.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "engine/core/log.h"
#include "engine/io/prefs.h"
#include "features/recharge/ChargeCardPort.h"
#include "framework/GlobalData.h"
#include "framework/PortLine.h"
#include "login/ZoneEntry.h"
#include "net/SocketServer.h"
#include "net/refusal.h"
#include "platform/AdManager.h"
#include "platform/SDKConnector.h"
#include "services/Singleton.h"
#include "ui/badges/RedNodeInfoManager.h"
#include "ui/blocks/needs.h"
#include "ui/popups/neighbours.h"
#include "ui/screens.h"

namespace ads {

DESCRIBE("ModelADVo", ModelADVo, void, time, num, max, ratio, awards, open, sdkid, txt, id, param, pic, needAd);
DESCRIBE("ModelADSDKVo", ModelADSDKVo, void, cid, aid, aCo, sdkid);
DESCRIBE("Port_AD", Port_AD, void, numWatchD, maxWatch, LoadADData, LoadadSdks);
PORT(Port_AD, {3, "ads", "LoadADData"}, {4, "adSdks", "LoadadSdks"}).released();

void ModelADVo::afterRead(const Json& from) {
  if (from.has("open")) open = from["open"] == 1;
}

// --- data from the server

void Port_AD::LoadADData(const Json& models) {
  // The global part is optional: without it, the switch and the limits keep their values.
  if (const Json* global = models.find("global")) {
    open = (*global)["open"] == 1;
    read((*global)["maxWatch"], maxWatch);
    read((*global)["eachTip"], eachTip);
  }
  read(models["user"]["numWatchD"], numWatchD);
  for (const auto& [key, model] : models.members())
    if (model.isObject()) LoadModel(key, model);
}

// Fills a known model in place, so a Ref handed out by GetModeAdVo earlier shows the new values
// too.
void Port_AD::LoadModel(const std::string& key, const Json& model) {
  Ref<ModelADVo>& held = dictVo[key];
  if (!held) held = make<ModelADVo>();
  fill(*held, model);
}

// An entry is the same if cid, aid and aCo all agree. It is then updated instead of being listed
// twice.
void Port_AD::LoadadSdks(const Json& list) {
  for (const Json& told : list.items()) {
    const auto same = [&](const Ref<ModelADSDKVo>& sdk) {
      return told["cid"] == sdk->cid && told["aid"] == sdk->aid && told["aCo"] == sdk->aCo;
    };
    if (const auto held = std::ranges::find_if(ListSdkVo, same); held != ListSdkVo.end()) fill(**held, told);
    else ListSdkVo.push_back(makeFrom<ModelADSDKVo>(told));
  }
}

Ref<ModelADVo> Port_AD::GetModeAdVo(std::string_view name) const {
  const auto found = dictVo.find(name);
  return found == dictVo.end() ? nullptr : found->second;
}

// num counts down and numWatchD counts up. A max of 0 means the model has no limit of its own. The
// month card lifts only the limit of the day: with max 5 and num 0 the answer is no even for its
// holder. A null model is checked against the day alone.
bool Port_AD::mayWatch(const Ref<ModelADVo>& vo, bool tell) const {
  const bool usedUp = vo && vo->max > 0 && vo->num < 1;
  const bool sawAll = numWatchD >= maxWatch && !port<recharge::ChargeCardPort>()->holdsMonthCard();
  return !(usedUp || sawAll) || unmet(tell, "Ads/noneLeft");
}

// --- the reward

static Json grantParameters(const Callback<Json&>& own, const char* key, const Json& value) {
  Json parameters = Json::members({});
  own(parameters);
  // Set last, so the caller's own parameters can't replace this one.
  parameters.set(key, value);
  return parameters;
}

// Returns what the caller does after a refusal. It is stored, as the reward is requested only after the ad.
static ErrorReply whoeverAsks() { return Asking::latest ? Asking::latest->orElse : ErrorReply(); }

void Port_AD::SeeAD(const std::string& model, bool isUseTicket, Reply callBack, Callback<Json&> DoJsonData,
                    Callback<const std::string&> adFail) {
  const Ref<ModelADVo> vo = GetModeAdVo(model);
  if (!vo || !mayWatch(vo, true)) return;
  // With a month card or a ticket no ad is shown. The request then names the model's id as typeAd
  // instead of an ad's oid, and the view isn't counted for the reminder.
  if (port<recharge::ChargeCardPort>()->holdsMonthCard() || isUseTicket)
    return ADSadEnd(grantParameters(DoJsonData, "typeAd", vo->id), callBack);

  ADClickData& guard = GetClickData(model);
  const int now = Singleton::curServerTime();
  // The guard lapses by itself, so an ad that never reports its end doesn't block the model for
  // good. With a time_ad_time of 30, a tap at 100 makes further ones void until 129, and 130 works
  // again.
  if (guard.isClick && now - guard.time < port<Base_init>()->time_ad_time) return;

  // Everything is captured by value, as this runs long after SeeAD has returned. whoeverAsks is
  // called now, while the asker is still the latest.
  const auto ended = [this, model, callBack, DoJsonData, adFail, refused = whoeverAsks()](bool successful, const std::string& oid,
                                                                                          int errorCode) {
    // Looks the entry up again instead of capturing guard, as Destroy may have cleared dicSaw in
    // the meantime, which would leave the reference dangling.
    GetClickData(model).isClick = false;
    if (!successful) {
      logInfo(format("ad {0} ended with {1}", oid, errorCode));
      return adFail ? adFail(format("{0}:::{1}", oid, errorCode)) : tip()->ViewSys(say("Ads/brokeOff"));
    }
    // Not used by name, but needed: it carries the stored refusal reply to the request below,
    // where ADSadEnd reads it through whoeverAsks.
    const Asking watched{.insists = true, .orElse = refused};
    ADSadEnd(grantParameters(DoJsonData, "oid", oid), {this, [this, callBack](const Json& reply) { AddSeeADNum(true), callBack(reply); }});
  };
  // This ends an older ad request, which unblocks the screen. So the screen is blocked only afterwards.
  AdManager::I()->ShowRewardedAd(vo->GetJsonParam(), {this, ended}, {forever(), [] { hideLoading(), TipPort::ViewUnblock(); }});
  // Set only after the call above: if that ends an older ad of the same model, its callback clears
  // isClick, which would undo a guard set earlier.
  guard = {true, now};
  showLoading(1);
  TipPort::ViewBlock();
}

void Port_AD::ADSadEnd(const Json& parameters, Reply callBack) {
  // Sends a copy, so the parameters kept for a repeat stay as they are.
  api(this, "ADS.adEnd", parameters.copy(), [this, parameters, callBack, refused = whoeverAsks()](const Json& reply) {
    if (reply.has("time")) waitAndRepeat(reply, parameters, callBack, refused);
    else callBack(reply);
  });
}

// Shows a countdown, then asks again, as the ad network hasn't confirmed the view to the server yet.
void Port_AD::waitAndRepeat(const Json& order, const Json& parameters, Reply callBack, ErrorReply refused) {
  const auto dialog = make<TipDialogVo>();
  dialog->content = order["msg"].text();
  dialog->cancelTime = as<int>(order["time"]);
  dialog->isClickBackClose = false;
  dialog->isHidCancel = true;
  dialog->cancelDownConetent = say("Popups/closesIn", dialog->cancelTime);
  // The callback holds a plain pointer, as a Ref to the dialog inside the dialog's own callback
  // would keep it alive forever. It updates the label until cancelTime is 0, then closes the
  // dialog and sends the same parameters again.
  dialog->onTimeUpdateCancelContent = {this, [this, parameters, callBack, refused, told = dialog.get()](const Ref<Text>& label) {
                                         setText(label, say("Popups/closesIn", told->cancelTime));
                                         if (told->cancelTime) return;
                                         tip()->KillViewDialog();
                                         const Asking watched{.insists = true, .orElse = refused};
                                         ADSadEnd(parameters, callBack);
                                       }};
  tip()->ViewAnswerVO(dialog);
}

static Json lastViews() {
  const std::string stored = RedMessageDataManager::GetFromLocal("ads");
  return Json::parse(stored.empty() ? "{}" : stored);
}

// A last view at 1000 and a time of 60 give 1060, which may already be past. An unknown model and
// one without a stored view give -1.
int Port_AD::GetADNextSeeTime(const std::string& model) const {
  const int last = as<int>(lastViews()[model], -1);
  return GetModeAdVo(model) && last != -1 ? last + GetModeAdVo(model)->time : -1;
}

void Port_AD::SaveADSeeTime(const std::string& model) {
  // All models share one stored object, so it is read, changed and written back whole to keep the
  // times of the others.
  Json views = lastViews();
  views.set(model, Singleton::curServerTime());
  RedMessageDataManager::Save2Local("ads", views.dump());
}

// --- the reminder of the month card

static std::string countKey(std::string_view kind = "") {
  // Each player has keys of their own: for uid 7 they are playerAdNumKey7 and, with the kind Tip,
  // playerAdNumKeyTip7.
  return format("playerAdNumKey{0}{1}", kind, loadedPlayer() ? loadedPlayer()->uid : 0);
}
// Unlike the counts, this key has no uid, so the silence holds for all players of this game on the
// device.
static std::string silenceKey() { return "TipBuyADTime" + SDKConnector::gameName; }

// Reads the stored count on first use; with false it only returns it. Counting stops at
// 10,000,000.
int Port_AD::AddSeeADNum(bool isAdd) {
  if (seeAdNum == -1) seeAdNum = prefs().get(countKey(), 0);
  if (isAdd && seeAdNum <= 9'999'999) prefs().set(countKey(), ++seeAdNum);
  return seeAdNum;
}

// With false this asks whether the reminder is due; with true it records that it has done its
// work, and returns false. It is due once the count exceeds eachTip, so with 10 from the eleventh
// view on, and only while the stored mark is 0.
bool Port_AD::IsTipBuyMthCard(bool isTipOver) {
  if (!mainThere() || port<recharge::ChargeCardPort>()->holdsMonthCard() || eachTip >= AddSeeADNum(false)) return false;
  if (isTipBuyMthCard == -1) isTipBuyMthCard = prefs().get(countKey("Tip"), 0);
  if (!isTipOver) return isTipBuyMthCard == 0;
  prefs().set(countKey("Tip"), isTipBuyMthCard = 1);
  seeAdNum = 1;
  return false;
}

bool Port_AD::TipGoBuyMthCard() {
  // Without a stored time the default of -1 lies in the past, so the question is shown.
  if (prefs().get<int64_t>(silenceKey(), -1) >= Singleton::curServerTime()) return false;
  const auto question = make<TipDialogVo>();
  question->content = say("Ads/cardSpares");
  question->isAnswer = true;
  question->enterBtnName = say("Ads/seeCard");
  question->cancelBtnName = say("Ads/later");
  question->strBtnName3 = say("Ads/notToday");
  question->onEnter = {this, &Port_AD::TipGoBuyMthCardCB};
  question->ActionClick3 = {this, &Port_AD::OnClickCloseTipBuyAD};
  tip()->ViewSeeAD_VO(question);
  return true;
}

// Only this button marks the reminder as done. After the one for later, it can come again at the
// next occasion.
void Port_AD::TipGoBuyMthCardCB() {
  IsTipBuyMthCard(true);
  OpenUI("Charge");
}

// Silences the reminder for 86400 seconds, a full day from the tap and not just until midnight.
void Port_AD::OnClickCloseTipBuyAD() { prefs().set(silenceKey(), text(Func::GetServerUnixTimestamp() + 86400)); }

// The order matters: the port has to exist, then the reminder has to be due, and only then does
// the last call show it and tell whether it did.
static const LoginPopup cardReminder{
    "MonthCard", [] { return port<Port_AD>() && port<Port_AD>()->IsTipBuyMthCard(false) && port<Port_AD>()->TipGoBuyMthCard(); }};

// --- answers for the lower floors

static const Answer answersAds[]{
    {sparedAds, [] { return port<recharge::ChargeCardPort>()->holdsMonthCard(); }},
    {InitAd,
     [](const std::string& userId) {
       const auto& settings = *GlobalData::I();
       AdManager::I()->InitAd({settings.adAppId, settings.adSdkKey, settings.adPlacementId, settings.adScenario, userId});
     }},
    {adOffer,
     [](const std::string& mode) {
       // Before the port exists, or for an unknown model, the answer is an empty offer.
       const Ref<ModelADVo> model = port<Port_AD>() ? port<Port_AD>()->GetModeAdVo(mode) : nullptr;
       return model ? AdOffer{model->open, model->txt} : AdOffer{};
     }},
    {mayWatchAd, [](const std::string& mode, bool tell) { return port<Port_AD>()->mayWatch(mode, tell); }},
    {watchAd,
     [](const std::string& mode, const Json& parameters, Reply granted) {
       // Keeps its own copy of the parameters, as it runs only after the ad has ended.
       const auto add = [parameters](Json& ask) {
         for (const auto& [name, value] : parameters.members()) ask.set(name, value);
       };
       port<Port_AD>()->SeeAD(mode, false, granted, {forever(), add});
     }},
    {fightAdOffered,
     [](const Json& model) {
       // A fight brings its own offer, which is filed under FIGHT, where seeFightAd then finds it.
       if (port<Port_AD>()) port<Port_AD>()->LoadModel(ModelADType::FIGHT, model);
     }},
    {seeFightAd, [](Reply watched) { port<Port_AD>()->SeeAD(ModelADType::FIGHT, false, watched); }},
};

}  // namespace ads
