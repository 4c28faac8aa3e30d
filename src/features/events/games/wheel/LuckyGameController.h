// The lucky wheel: one draw or ten together, a pot that all players fill, and the latest winners.
#pragma once
#include "data/activities/Base_plan.h"
#include "features/events/games/wheel/Port_LuckyGameLog.h"
#include "features/events/games/wheel/pieces.h"
#include "ui/screens.h"

class HeroModel;

namespace events {

void showWheelResult(const Json& reply);  // shows the prizes of a draw, and offers another

class LuckyGameController : public Component {
 public:
  static inline Ref<LuckyGameController> Instance;
  static inline int costOne = 0, costTen = 0;
  int freeCount = 0;

  Ref<LuckyGameAwardsController> awardsController;
  Ref<LuckyGameRunningMessageController> runningMessageController;
  Ref<Text> txt_time, txt_awards, txt_free, txt_one_cost, txt_ten_cost, txt_hero, txt_Name;
  Ref<Button> button_free, button_play, btnLast;
  Ref<Toggle> toggleSkip;
  Ref<TableView> tableView_myRecord, tableView_allRecord;
  Ref<Image> img_loadPic, img_career;
  Ref<SceneObject> obj_heroModel;
  Ref<HeroModel> heroModel;
  Ref<Stars> _StarImageV2;

  void SetData(const Ref<Base_plan>& plan);
  static std::string HandlerAwards(const std::string& text);  // each entry as code and count
  void OnClickBtnOneTime();
  void OnClickBtnTenTime();
  void OnClickOnceAgain(int type);  // 0 one draw, 1 ten
  void SetSkip(bool skip);
  void OnClickInfo() { tip()->ViewExplain(38); }
  void OnClickPot();
  void OnClickLast() { showWheelResult(drawn); }
  void OnClickTestOne();
  void OnClickTestTwo();

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;

 private:
  void DataCallBack(const Json& reply);
  void handlerData(const Json& reply);
  void UpdateCountButton();
  void UpdateTableView();
  void UpdateUIHero();
  void UpdateView(const std::vector<activities::GetLuckyGameAwardsVo>& announcements);
  bool mayDraw(int price) const;
  void draw(int type);
  void runToNext();
  void OnAnimationComplete();

  Ref<Base_plan> basePlan;
  std::deque<int> listTenData;  // the fields that the light has yet to stop on
  Json drawn;
  int i = 0;  // test messages made
};

}  // namespace events
