// The campaigns: their list, the stages of the chosen one, and the player's tickets.
#include "data/Base_init.h"
#include "data/player/UserPort.h"
#include "features/stages/campaign/CampaignPassView.h"
#include "features/stages/trials/attempts.h"
#include "features/stages/trials/hub.h"
#include "net/api.h"
#include "services/Singleton.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/asking.h"

using namespace story;

namespace {

// A chapter, given by the row of its first stage.
class CampaignChapterCell : public UIDataController<Base_copyactivity_campaign> {
 public:
  Ref<Image> loadBG;
  Ref<Text> textName;
  Ref<SceneObject> selectEff;
  Callback<int> onChosen;

  void UpdateUI() override {
    // A closed chapter shows the level it needs in place of its name.
    setText(textName, isOpen() ? Data()->name : say("Open/atLevel", Data()->openLv));
    setPicture(loadBG, "icon/campaign/campaign_S_" + text(Data()->chapter));
    setGrey(loadBG, !isOpen());
  }
  void onClick() {
    if (!isOpen()) return tip()->ViewSys(say("Open/atLevel", Data()->openLv));
    // The mark doubles as the state "already chosen": a second click on the same chapter would
    // only rebuild its stages.
    if (selectEff->activeSelf()) return;
    weakNext("ClickCampaignChapter" + text(Data()->chapter));
    onChosen(Data()->chapter);
  }

 private:
  // The level of the first stage decides for the whole chapter.
  bool isOpen() const { return loadedPlayer()->lv >= Data()->openLv; }
};

class Campaign : public ViewController {
 public:
  Ref<TableView> chapters;
  Ref<Image> loadBG;
  Ref<Text> txtInfo, txtTicket, txtCoolTime;
  Ref<CampaignPassView> passView;
  Ref<Button> btnBuy;

  void onCreate() override;
  void onStart() override;
  void OnBeforeShow() override;
  void OnClickBuy() { port<CopyActivNumProt>()->tipBuy("Campaign", {this, &Campaign::updateInfo}); }

 private:
  void updateSelect(int chapter);
  void updateInfo();
  void updateTime();
  int orderedChapter = 0;  // the chapter of the last fight or jump
  bool isToApi = false;    // new tickets were requested
};

// One row for each chapter: the list needs no table of its own, as the first stage's row also has
// the chapter's name, level and text.
List<Base_copyactivity_campaign> firstStages() { return Base_copyactivity_campaign::table.where("pass=1 and type=0"); }

}  // namespace

DESCRIBE("zelq.ui.campaign.CampaignChapterCell", CampaignChapterCell, UIDataController<Base_copyactivity_campaign>, loadBG, textName,
         selectEff, onClick);
DESCRIBE("zelq.ui.campaign.Campaign", Campaign, ViewController, chapters, loadBG, txtInfo, passView, txtTicket, txtCoolTime, btnBuy,
         OnClickBuy);

// "Back" in the panel before a fight leads to the stages.
void Campaign::onCreate() {
  ViewController::onCreate();
  // The back button is put on the panel itself, so it is there only while the panel is shown.
  // CampaignReadyFight then passes the click on to the view that opened it.
  const Ref<CampaignReadyFight> panel = passView->readyFight;
  panel->object().add<MainBackView>()->clickBackFunc.evt.add(panel.get(), &CampaignReadyFight::onClickBack);
}

void Campaign::onStart() {
  backLeadsToHub(*this);
  port<UserPort>()->onValueChanged.add(this, &Campaign::updateInfo);
  every(1, &Campaign::updateTime, 0);
}

void Campaign::OnBeforeShow() {
  // A page opened without a stage keeps the chapter from before; 0 means that there has been none,
  // and the first one in the table is taken.
  if (const auto stage = GetPinelineData().as<User_copyactivity_campaign>()) orderedChapter = stage->chapter;
  if (const List<Base_copyactivity_campaign> all = firstStages(); !all.empty())
    updateSelect(orderedChapter ? orderedChapter : all[0]->chapter);
  updateInfo();
}

void Campaign::updateSelect(int chapter) {
  // The whole list is drawn again at each choice, which moves the mark from the old cell to the
  // new one. The cells call back into this method, so a click takes the same path as the opening
  // of the page.
  showList<CampaignChapterCell>(chapters, firstStages(), [this, chapter](CampaignChapterCell& cell, const auto& first, int) {
    cell.onChosen = {this, &Campaign::updateSelect};
    cell.Data(first);
    show(cell.selectEff, first->chapter == chapter);
  });
  for (const Ref<Base_copyactivity_campaign> first : firstStages())
    if (first->chapter == chapter) setText(txtInfo, first->info);
  setPicture(loadBG, "icon/campaign/campaign_BG_" + text(chapter));
  passView->setData(chapter);
}

void Campaign::updateInfo() {
  constexpr int fewTickets = 2;
  setText(txtTicket, text(loadedPlayer()->ticket));
  // The offer to buy appears only at two tickets or fewer, and only while a purchase is still
  // allowed.
  show(btnBuy, loadedPlayer()->ticket <= fewTickets && port<CopyActivNumProt>()->mayBuy("Campaign"));
}

void Campaign::updateTime() {
  constexpr int grace = 5;
  if (isToApi) return;
  const DateTime now = Func::GetTime(Singleton::curServerTime());
  // Both times are seconds of the day. With cmpntime 43200, tickets are due at 12:00; at 12:00:03
  // late is 3 and they are requested, at 12:00:06 it is 6 and the moment has passed. The few
  // seconds of grace cover a tick that comes late.
  const int due = port<Base_init>()->cmpntime, late = now.hour * 3600 + now.minute * 60 + now.second - due;
  setText(txtCoolTime, say("Stage/newTicketsAt", Func::dateFormat("h:m", due)));
  if (late < 0 || late > grace) return;
  // Set before the request is sent, otherwise the next tick within the grace would send another.
  isToApi = true;
  const Asking own{.page = pageOf(*this)};
  api(this, "CopyActivityCombat.resetTicket", {}, &Campaign::updateInfo);
}
