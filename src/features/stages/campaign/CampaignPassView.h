// The stages of a campaign in two tracks, and the panel that replaces them before a fight.
#pragma once
#include "data/stages/campaign.h"
#include "ui/screens.h"
#include "ui/stages/StarGoals.h"

namespace story {

class CampaignReadyFight : public UIDataController<Base_copyactivity_campaign> {
 public:
  Ref<Text> txtCopyName, txtNameEmy, txtTicket, txtAction, text_Fight_number;
  Ref<StarMissionTip> missionTip;
  Ref<CellItemList> itemView;
  Ref<CommonCell> cellEmy;
  Ref<Button> btnFight;
  Callback<> onBack;

  void UpdateUI() override;
  void GoFight();
  void onClickBack() { onBack(); }

 private:
  void goFightCB(const Json& reply);
};

class CampaignPassCell : public UIDataController<Base_copyactivity_campaign> {
 public:
  Ref<Text> txtNum, txtLv;
  Ref<Stars> stars;
  Ref<SceneObject> lockObj;
  Callback<const Ref<Base_copyactivity_campaign>&> onOpen;

  void UpdateUI() override;
  void onClick();

 private:
  std::string whyLocked() const;
};

class CampaignPassView : public Component {
 public:
  Ref<SceneObject> tracks;
  Ref<CampaignPassCell> normalCont, hardCont;  // each is the template for its track
  Ref<CampaignReadyFight> readyFight;

  void setData(int chapter);
  void setReadyFightShowHide(bool isShown);
  void onClickOpenReadyFight(const Ref<Base_copyactivity_campaign>& stage);
};

}  // namespace story
