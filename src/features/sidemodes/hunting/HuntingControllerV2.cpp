// The chapters of the hunt beside its ranking.
#include "data/player/UserPort.h"
#include "data/player/faces.h"
#include "features/sidemodes/field/rivals.h"
#include "features/sidemodes/hunting/Port_Hunt.h"
#include "features/stages/trials/hub.h"
#include "net/api.h"
#include "ui/blocks/Standings.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

namespace sidemodes {
namespace {

// A chapter. Its data is the row of the chapter's first stage.
class HuntingV2SelectCell : public UIDataController<Base_experience_hunt> {
 public:
  Ref<Image> img_bg;
  Ref<Text> img_level, txt_title, txt_openlv;
  Ref<SceneObject> obj_lock, txt_Fighting, lastBox;
  Ref<CellItemList> prizes;
  Ref<Button> btnGo;

  void UpdateUI() override;
  void OnClickBtnGo();

 private:
  // Gives the reason why the chapter can't be entered, or an empty text if it can. The callers use
  // it both as the test and as the message.
  std::string whyLocked() const {
    if (hunt()->isChapterLocked(*Data()) || loadedPlayer()->lv < Data()->open_lv)
      return say("Hunt/chapterOpens", Data()->open_lv, Data()->open_chapter);
    const Port_Hunt::Stage first = hunt()->GetUserByBaseID(Data()->id);
    const bool isBegun = first && first->isopen;  // open in this run
    // While a stage is open, a chapter can be entered only if its own first stage has been opened.
    return hunt()->GetIsOpenByAll() && !isBegun ? say("Hunt/earlierFirst") : "";
  }
};
DESCRIBE("zelq.ui.hunting.HuntingV2SelectCell", HuntingV2SelectCell, void, img_bg, img_level, txt_title, txt_openlv, obj_lock, txt_Fighting,
         lastBox, prizes, btnGo, OnClickBtnGo);

void HuntingV2SelectCell::UpdateUI() {
  const bool isLocked = !whyLocked().empty();
  setText(txt_title, Data()->name);
  // The chapter number also selects the colour, up to 6: chapter 9 is written as 9 in colour 6.
  setText(img_level, Func::ColorQuality(text(Data()->chapter), std::min(Data()->chapter, 6)));
  setPicture(img_bg, "backdrops/" + Data()->backgroundPic);
  setGrey(img_bg, isLocked);
  // A waiting box is announced only on an unlocked chapter. Otherwise whyLocked supplies the text,
  // which is empty for an unlocked one and so clears the line of a reused cell.
  setText(txt_openlv, !isLocked && hunt()->hasFullBox(Data()->chapter) ? say("Hunt/boxWaits") : whyLocked());
  show(obj_lock, isLocked);
  show(lastBox, !isLocked);
  show(btnGo, !isLocked);
  const bool standsHere = hunt()->GetIsFightBychapter(Data()->chapter);
  // Gold marks where to go on: the chapter with the open stage or, if no stage is open, chapters
  // whose first stage has no record yet.
  btnGo->kind = standsHere || (!hunt()->GetIsOpenByAll() && !hunt()->GetUserByBaseID(Data()->id)) ? "gold" : "plain";
  show(txt_Fighting, standsHere);
  // Never null here, because this cell's own row belongs to the chapter.
  prizes->setData(Port_Hunt::Get_seq_Last(Data()->chapter)->awards);
}

void HuntingV2SelectCell::OnClickBtnGo() {
  if (!whyLocked().empty()) return tip()->ViewSys(whyLocked());
  // Copies the chapter, so that a late answer to the question still means the one that was
  // clicked, even if the cell has been given another row.
  const auto enter = [this, chapter = Data()->chapter] {
    api(this, "ExperienceHunt.openChapter", {{"chapter", chapter}}, [] { OpenUI("EnemyFormation"); });
  };
  // The question is asked only when no stage is open yet. Within a run the player goes straight
  // in.
  if (hunt()->GetIsOpenByAll()) return enter();
  tip()->ViewAnswer(say("Hunt/askEnter"), {this, enter});
}

class HuntingControllerV2 : public UIViewController<> {
 public:
  Ref<TableView> R_tableview;
  Ref<Standings> L_tableview;
  Ref<Text> txtNum;

  void renew() override;
  void OnClickAddNum() { hunt()->BuyNumTip({this, &HuntingControllerV2::UpdataText}); }
  void OnClickHelp() { tip()->ViewExplain(42); }

 private:
  void UpdataText() { setText(txtNum, say("Hunt/resetsLeft", hunt()->resetsLeft())); }
  void UpdateUIData();
  void UpdateUIRank(const Json& reply);
};
DESCRIBE("zelq.ui.hunting.HuntingControllerV2", HuntingControllerV2, ViewController, R_tableview, L_tableview, txtNum, OnClickAddNum,
         OnClickHelp);

void HuntingControllerV2::renew() {
  needs("OnClickAddNum", this, [](bool tell) { return story::sellsAttempts(hunt()->resetsOnSale(), tell); });
  port<UserPort>()->onValueChanged.addOnce(this, &HuntingControllerV2::UpdataText);
  story::backLeadsToHub(*this);
  // The two requests are independent. Each reply fills its own half of the screen, so they may
  // arrive in either order.
  api(this, "ExperienceHunt.init", {}, &HuntingControllerV2::UpdateUIData);
  api(this, "ExperienceHunt.huntRank", {{"type", 1}}, &HuntingControllerV2::UpdateUIRank);
}

void HuntingControllerV2::UpdateUIData() {
  UpdataText();
  std::vector<Ref<Base_experience_hunt>> chapters;
  // The row with seq 1 stands for its chapter, which gives one cell per chapter.
  for (const Ref<Base_experience_hunt> row : Base_experience_hunt::table.all())
    if (row->seq == 1) chapters.push_back(row);
  showList<HuntingV2SelectCell>(R_tableview, chapters);
  // Here indexJump looks at first stages only, so it stops at the first chapter whose opening
  // stage isn't passed.
  R_tableview->ReloadData(hunt()->indexJump(chapters));
}

void HuntingControllerV2::UpdateUIRank(const Json& reply) {
  constexpr int placeholders = 10;
  std::vector<Standing> rows;
  for (const Json& row : pieces(reply["user_hunt_rank"]))
    rows.push_back({.rank = as<int>(row["rank"]),
                    .name = row["name"].text(),
                    .detail = say("GoldSnatch/power", shortNumber(as<int>(row["fight"]))),
                    .picture = headOf(as<int>(row["avatar"])),
                    .score = row["chapter"].text() + "-" + row["seq"].text(),
                    .own = as<int>(row["uid"]) == loadedPlayer()->uid});
  // Adds ten empty rows below the real ones, with the ranks running on from the row count: after
  // three players come 4 to 13. An empty ranking shows 1 to 10.
  for (int i = 0; i < placeholders; ++i) rows.push_back({.rank = int(rows.size()) + 1, .name = "---", .score = "---"});
  L_tableview->show(rows);
}

}  // namespace
}  // namespace sidemodes
