// Two plans: an announcement, and a questionnaire on the web that brings a prize.
#include "data/OpenFunc.h"
#include "data/activities/Port_Activity.h"
#include "data/columns.h"
#include "features/events/pieces.h"
#include "framework/components.h"
#include "services/Singleton.h"
#include "shell/MainController.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"

namespace events {
namespace {

// An announcement's texts and button, from its plan's `property`.
struct NoticeConfig : Object {
  std::string timeTitle, info_title, info, gotToStr;
  std::string timeInfo;  // contains "{0}" for the time left
  // The button is shown unless the property says otherwise.
  int btnShow = 1;
};

// Shows an announcement whose content comes wholly from the plan itself, without a request. The
// button leads to the view named in `gotToStr`, and the time left is written anew each second.
class ActivityYYNoticeController : public Component {
 public:
  Ref<Image> rimg_load;
  Ref<Text> txt_time, txt_timeInfo, txt_info_title, txt_infoData;
  Ref<Button> btn_goto;

  void SetData(const Ref<Base_plan>& plan) {
    nfc = makeFrom<NoticeConfig>(documentIn(plan->property));
    timeEnd = plan->TimeEnd();
    setText(txt_time, nfc->timeTitle);
    setText(txt_info_title, nfc->info_title);
    setText(txt_infoData, nfc->info);
    setPicture(rimg_load, planPicture(plan->pic));
    show(btn_goto, nfc->btnShow == 1 && !nfc->gotToStr.empty());
    const auto leadsThere = [this](const Base_openFunc& row) { return row.viewName == nfc->gotToStr; };
    // Looks up the target view to put its name on the button. A view without a row gets the
    // general label.
    const Ref<Base_openFunc> goal = OpenFunc::baseList.first(leadsThere);
    setText(btn_goto->label, goal ? say("Popups/goTo", goal->name2) : say("Popups/go"));
    needs(btn_goto, this, [this](bool tell) { return OpenFunc::IsOpen(nfc->gotToStr, {}, tell); });
    every(1, &ActivityYYNoticeController::UpdateUITime, 0, Clock::real);
  }
  void OnClickGo2() { MainController::OpenUIJumpViewName(nfc->gotToStr, {}); }

 private:
  void UpdateUITime() {
    // Past the end the difference is negative, so it is held at 0: an end at 1000 and a server
    // time of 1010 show no time left.
    setText(txt_timeInfo, replaced(nfc->timeInfo, "{0}", timeLeft(std::max(0, timeEnd - Singleton::curServerTime()))));
  }
  Ref<NoticeConfig> nfc;
  int timeEnd = 0;
};

// Leads to a questionnaire and collects its prize. The address and the prizes come from the
// player's record of the plan, not from the plan itself.
class ActivityYY_LinkReserch : public Component {
 public:
  Ref<Image> rimg_load;
  Ref<Text> txtName, txtInfo;
  Ref<CellItemList> awards;
  Ref<SceneObject> obj_get, obJ_got;

  void SetData(const Ref<Base_plan>& plan) {
    _plan = plan;
    setText(txtName, plan->name);
    setText(txtInfo, plan->info);
    setPicture(rimg_load, planPicture(plan->pic));
    // Draws the record already held, if there is one, and draws again when the reply has come.
    showRecord();
    api(this, "Plan.get", {{"pid", plan->id}, {"red", 1}}, &ActivityYY_LinkReserch::showRecord);
  }
  // Opens the page and asks for the prize in the same tap. After the reply, SetData loads the
  // record again, which switches the panel to its collected state.
  void OnClickOpenURL() {
    object().getOrAdd<OpenURL>()->Open();
    api(this, "PlanQuestion.getAward", {{"pid", _plan->id}}, [this](const Json& reply) {
      showGained(reply);
      SetData(_plan);
      refreshPlanDots();
    });
  }

 private:
  void showRecord() {
    const Ref<User_plan> record = port<activities::Port_Activity>()->GetUserPlan(_plan->id);
    // A "2" in `gets` means that the prize was collected. Without a record it counts as not
    // collected, so the marks and the button can be set before the null check below.
    const bool taken = record && join(record->gets).find('2') != std::string::npos;
    show(obj_get, !taken);
    show(obJ_got, taken);
    // The button is found by the name of its handler, so renaming OnClickOpenURL means changing
    // this text too.
    buttonOf(*this, "OnClickOpenURL")->kind = taken ? "plain" : "gold";
    if (!record) return;
    const Json property = documentIn(record->property);
    awards->setData(property["awards"].text());
    awards->setGrey(taken);
    // The address is kept on the same OpenURL component that OnClickOpenURL opens.
    if (property.has("url")) object().getOrAdd<OpenURL>()->url = property["url"].text();
  }
  Ref<Base_plan> _plan;
};

}  // namespace

// `goto` is a keyword in C++, so the field has another name and is tied to the key "goto" here.
DESCRIBE("NoticeConfig", NoticeConfig, void, timeTitle, timeInfo, info_title, info, btnShow, (gotToStr, "goto"));
DESCRIBE("zelq.ui.activityplan.ActivityYYNoticeController", ActivityYYNoticeController, void, rimg_load, txt_time, txt_timeInfo,
         txt_info_title, txt_infoData, btn_goto, SetData, OnClickGo2);
DESCRIBE("zelq.ui.activityplan.ActivityYY_LinkReserch", ActivityYY_LinkReserch, void, rimg_load, txtName, txtInfo, awards, obj_get, obJ_got,
         SetData, OnClickOpenURL);

}  // namespace events
