// What popups are told when they open.
#pragma once
#include <map>

#include "engine/interface/widgets.h"

enum class TipDialogVoType { NORMAL, RICH };

// A question, a notice or an error. What is left empty has its default.
struct TipDialogVo : Object {
  std::string title, content;
  bool isAnswer = false;         // with an enter button
  float align = .5f;             // of the text: 0 at the left
  Callback<> onEnter, onCancel;  // once the dialog has closed
  Callback<> onCancelEmpty;      // instead of onCancel, for a tap beside it
  std::string enterBtnName, cancelBtnName;
  bool isHidCancel = false;
  bool isClickBackClose = true;  // by the back key and a tap beside it
  bool isAlwaysShow = false;     // of the top one: nothing closes it

  bool isShowToggle = false, toggleIsOn = false;
  std::string toggleStr;
  Callback<bool> toggleChange;  // its state, when enter is taken

  TipDialogVoType type = TipDialogVoType::NORMAL;  // RICH: the enter button shows what it costs
  std::string enterContent, icon, num;

  std::string strBtnName3;  // a third button, which closes the dialog too
  Callback<> ActionClick3;
  bool isShowMoreBtn = false;
  Callback<> evtShowMoreBtn;  // leaves the dialog open; without it the strengthen guide opens
  std::string openViewName;   // opened by enter
  Any openViewData;

  std::string enterDownContent, cancelDownConetent;  // lines under the buttons
  int cancelTime = -1;                               // a countdown in seconds, told each second with the line under the cancel button
  Callback<const Ref<Text>&> onTimeUpdateCancelContent;
};

struct TipSimpleVo : Object {  // a notice of the launch
  std::string content;
  Callback<> onCancel;
  bool isHidCancel = false;
};
struct GoodTipVO : Object {  // good news, with a head if there is one
  GoodTipVO() = default;
  explicit GoodTipVO(std::string info, std::string url = {}) : url(std::move(url)), info(std::move(info)) {}
  std::string url, info;
};
struct TipBriefVO : Object {
  TipBriefVO(std::string title, std::string content, Vec2 position)
      : title(std::move(title)), content(std::move(content)), position(position) {}
  std::string title, content;
  Vec2 position;  // what is held down
};
struct CardHeroStatusVo : Object {    // what the player has of a hero while awards are shown
  int pid = -1, card = -1, grow = 0;  // card: shards
  bool hasHero = false;
};
struct TipAwardNewVo : Object {
  TipAwardNewVo();
  std::string award, title;
  bool isClickItem = false;     // a tap on a cell tells of it
  bool isShowCloseBtn = false;  // nothing but that button closes it
  Callback<int> CB_Again;       // once more, numAgain times
  std::string strAgain;
  int numAgain = 0;
  Callback<> CloseCB;
  std::map<int, Ref<CardHeroStatusVo>> dicCardHeroStatus;  // by hero; counted up by what is shown, for whoever opened it
};
struct TipAwardInfoVo : Object {
  explicit TipAwardInfoVo(std::string info);
  std::string info, title;
  bool isTitleLight = false;
  Callback<> CloseCB, OnDestroyA;
  std::map<int, Ref<CardHeroStatusVo>> dicCardHeroStatus;
  void award(const std::string& awards);  // heroes with their growth
  const std::string& award() const { return award_; }

 private:
  std::string award_;
};
struct TipUserInfoOpenVO : Object {  // a player's card
  Json player;
  Any guildVo;
};
struct Tip_TeamLvUpVO : Object {
  int oldLv = 0;
  int mid = -1;  // what this mission opens is told too
};
struct TipSelectNumVO : Object {
  Any itemObj;
  int currNum = 0;
  int64_t maxNum = 0;
  Callback<int> CloseCB;
};
struct AD_SubCDVO : Object {  // cutting a timer short by an ad, an item or gems
  Ref<Object> dataAD;
  int adMoney = 0, adSubSecond = 0;
  std::string title;
  int64_t timeCur = 0;
  Callback<> CB_TimeEnd;
  Callback<const Ref<Object>&> CB_MoneySubAD;
  Callback<bool, Callback<int64_t>> CB_OnCLickSeeAD;
};
