// The data of many popups.
#pragma once
#include <map>

#include "engine/interface/widgets.h"

enum class TipDialogVoType { NORMAL, RICH };

// A question, a notice or an error. Empty fields have defaults.
struct TipDialogVo : Object {
  std::string title, content;
  bool isAnswer = false;         // has an enter button
  float align = .5f;             // of the text: 0 left, .5 centred
  Callback<> onEnter, onCancel;  // run once the dialog has closed
  Callback<> onCancelEmpty;      // replaces onCancel for the back key and for a tap beside the dialog
  std::string enterBtnName, cancelBtnName;
  bool isHidCancel = false;
  bool isClickBackClose = true;  // the back key and a tap beside it close it
  bool isAlwaysShow = false;     // top dialog only: the player can't close it

  bool isShowToggle = false, toggleIsOn = false;
  std::string toggleStr;
  Callback<bool> toggleChange;  // gets the check box's state when enter is pressed

  TipDialogVoType type = TipDialogVoType::NORMAL;  // RICH: the enter button shows what it costs
  std::string enterContent, icon, num;

  std::string strBtnName3;  // a third button, which closes the dialog too
  Callback<> ActionClick3;
  bool isShowMoreBtn = false;
  Callback<> evtShowMoreBtn;  // leaves the dialog open; without it the strengthen guide opens
  std::string openViewName;   // a view that the enter button opens
  Any openViewData;

  std::string enterDownContent, cancelDownConetent;  // lines under the buttons
  int cancelTime = -1;  // a countdown in seconds. Each second the callback below gets the line under the cancel button
  Callback<const Ref<Text>&> onTimeUpdateCancelContent;
};

struct TipSimpleVo : Object {  // a notice during the launch
  std::string content;
  Callback<> onCancel;
  bool isHidCancel = false;
};
struct GoodTipVO : Object {  // good news; url: a portrait, may be empty
  GoodTipVO() = default;
  explicit GoodTipVO(std::string info, std::string url = {}) : url(std::move(url)), info(std::move(info)) {}
  std::string url, info;
};
struct TipBriefVO : Object {
  TipBriefVO(std::string title, std::string content, Vec2 position)
      : title(std::move(title)), content(std::move(content)), position(position) {}
  std::string title, content;
  Vec2 position;  // of the icon that is held down
};
struct CardHeroStatusVo : Object {   // a hero's shards, added up while popups show awards
  int pid = -1, card = 0, grow = 0;  // card: shards
  bool hasHero = false;
};
struct TipAwardNewVo : Object {
  TipAwardNewVo();
  std::string award, title;
  bool isClickItem = false;     // a tap on a cell describes it
  bool isShowCloseBtn = false;  // only the close button closes it
  Callback<int> CB_Again;       // buys numAgain more
  std::string strAgain;
  int numAgain = 0;
  Callback<> CloseCB;
  std::map<int, Ref<CardHeroStatusVo>> dicCardHeroStatus;  // by hero; the popup adds the shards that it has shown
};
struct TipAwardInfoVo : Object {
  explicit TipAwardInfoVo(std::string info);
  std::string info, title;
  bool isTitleLight = false;
  Callback<> CloseCB, OnDestroyA;
  std::map<int, Ref<CardHeroStatusVo>> dicCardHeroStatus;
  void award(const std::string& awards);  // gives heroes their growth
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
  int mid = -1;  // also announces what this mission unlocks; -1: none
};
struct TipSelectNumVO : Object {
  Any itemObj;
  int currNum = 0;
  int64_t maxNum = 0;
  Callback<int> CloseCB;
};
struct AD_SubCDVO : Object {  // cutting a timer short with an ad, an item or rubies
  Ref<Object> dataAD;
  int adMoney = 0, adSubSecond = 0;
  std::string title;
  int64_t timeCur = 0;
  Callback<> CB_TimeEnd;
  Callback<const Ref<Object>&> CB_MoneySubAD;
  Callback<bool, Callback<int64_t>> CB_OnCLickSeeAD;
};
