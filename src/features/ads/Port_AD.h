// Rewarded ads: what each feature's ad gives, how many a day, and the request for the reward.
//   port<ads::Port_AD>()->SeeAD(ads::ModelADType::SPEED_UP, isTicket, {this, &X::granted}, {this, [](Json& ask) { ask.set("id", 3); }});
// The server gives the reward in "after ADS.granted", by model.name.
#pragma once
#include <map>

#include "framework/port.h"
#include "net/refusal.h"

namespace ads {

struct ModelADType {
  static constexpr const char *FIGHT = "fight", *SHOP = "shop", *HOMEWARE = "homeWare", *HOMEUP = "homeUp", *MAPCOLLECT = "mapCollect",
                              *MAPUP = "mapUp", *Book = "book", *TURNTABLE = "turntable", *ADAWARD = "adAward", *EQ_FREE = "eqFree",
                              *EQ_TIME = "eqTime", *EQ_RE = "eqRe", *CHARGE_CARD = "chargeCard", *LADDER_COUNT = "ladderCount",
                              *SPEED_UP = "speedUp", *FORGE_SPEEDUP = "equipSpeedUp";
};

// One feature's ad.
struct ModelADVo : Object {
  int id = 0, max = 0, needAd = 0;
  int time = 0;   // seconds between two views
  int num = 0;    // views left
  int ratio = 0;  // multiplies the award
  bool open = true;
  std::string awards, sdkid, txt, param, pic;
  void afterRead(const Json& from);
  Json ParamJD() const { return param.empty() ? Json() : Json::parse(param); }
  std::string GetJsonParam() const { return id ? Json{{"t", id}}.dump() : "{}"; }
};

struct ModelADSDKVo : Object {
  int cid = 0, aid = 0;
  std::string aCo, sdkid;
  Json ToJson() const { return {{"cid", cid}, {"aid", aid}, {"aCo", aCo}, {"sdkid", sdkid}}; }
};

// Guards against a second tap while a model's ad is under way.
struct ADClickData {
  bool isClick = false;
  int time = -1;
};

class Port_AD : public Port {
 public:
  static constexpr const char* ticket = "i_1046";
  bool open = false;
  int maxWatch = 30, numWatchD = 0;  // how many ads the player may see a day, and has seen today
  int eachTip = 10;                  // ads after which the month card is recommended
  std::vector<Ref<ModelADSDKVo>> ListSdkVo;

  void LoadADData(const Json& models);
  void LoadModel(const std::string& key, const Json& model);
  void LoadadSdks(const Json& list);
  Ref<ModelADVo> GetModeAdVo(std::string_view name) const;
  int GetModeAdVo_ID(std::string_view name) const { return GetModeAdVo(name) ? GetModeAdVo(name)->id : 0; }
  bool IsOpen(std::string_view name) const { return GetModeAdVo(name) && GetModeAdVo(name)->open; }
  // Returns whether the player may see another ad today. Each model has a limit, and so has the day. tell: shows why not.
  bool mayWatch(const Ref<ModelADVo>& model, bool tell) const;
  bool mayWatch(std::string_view name, bool tell) const { return mayWatch(GetModeAdVo(name), tell); }
  ADClickData& GetClickData(const std::string& model) { return dicSaw[model]; }

  // DoJsonData adds the feature's own parameters to the request for the reward. adFail replaces the message to the player.
  void SeeAD(const std::string& model, bool isUseTicket, Reply callBack, Callback<Json&> DoJsonData = {},
             Callback<const std::string&> adFail = {});
  void ADSadEnd(const Json& parameters, Reply callBack);
  int GetADNextSeeTime(const std::string& model) const;  // time of the next ad; -1: now
  void SaveADSeeTime(const std::string& model);

  // --- after many ads, a reminder of the month card
  int AddSeeADNum(bool isAdd);
  bool IsTipBuyMthCard(bool isTipOver);
  bool TipGoBuyMthCard();
  void TipGoBuyMthCardCB();
  void OnClickCloseTipBuyAD();
  void Destroy() override {
    dictVo.clear();
    dicSaw.clear();
    ListSdkVo.clear();
  }

 private:
  void waitAndRepeat(const Json& order, const Json& parameters, Reply callBack, ErrorReply refused);
  std::map<std::string, Ref<ModelADVo>, std::less<>> dictVo;
  std::map<std::string, ADClickData> dicSaw;
  int seeAdNum = -1, isTipBuyMthCard = -1;  // -1: not yet read from the preferences
};

}  // namespace ads
