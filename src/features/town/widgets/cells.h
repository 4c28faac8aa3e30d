// Small parts for the pages of other features.
#pragma once
#include "engine/core/question.h"
#include "engine/interface/widgets.h"

class User_pet;
struct User_pk_match;

namespace town {

// A button for each career that is shown, in the order of their table.
class CareerBtnManage : public Component {
 public:
  std::vector<Ref<Button>> btns;  // career 1 first
  Event<int> onCareer;
  void OnClickCareer(int index) { onCareer(index + 1); }
  void onStart() override;
};

// A player's experience in matched fights, by career.
class ProficiencyCell : public Component {
 public:
  Ref<Image> img, careerWoedImg;
  Ref<Text> txtName, txtWinNum;
  Ref<CareerBtnManage> btns;
  void setData(const Ref<User_pet>& role, const Ref<User_pk_match>& record, std::string name = "");
  void onClickCareer(int chosen) {
    career = chosen;
    updateUI();
  }
  void onStart() override { btns->onCareer.add(this, &ProficiencyCell::onClickCareer); }

 private:
  void updateUI();
  Ref<User_pet> up;
  Ref<User_pk_match> vo;
  std::string userName;
  int career = 0;
};

// A building of the manor with its level.
class ManorBuildingButton : public Component {
 public:
  Ref<Image> img_building;
  Ref<Text> txt_lv;
  int mbid = 0;
  Callback<int> OnClickBtn;
  void UpdateUI();
  void OnClickButton() { OnClickBtn(mbid); }
};
extern Question<int(int mbid)> manorBuildingLevel;  // 0: not built

}  // namespace town
