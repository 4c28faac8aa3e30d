// The endless fight's three roads, each with the player's record on it.
#include "data/OpenFunc.h"
#include "engine/interface/arrangements.h"
#include "engine/io/localisation.h"
#include "features/endless/Port_Endless.h"
#include "ui/blocks/ranks.h"
#include "ui/screens.h"

using namespace endless;

namespace {

// The player's record on one road. The cell takes zeros in both wave and timeMin as a road not yet
// tried.
struct Endless_SelectCellVO : Object {
  int rank = 0, timeMin = 0, wave = 0, type = 0;
};

class Endless_SelectCell : public Component {
 public:
  Ref<MapBox> land;
  Ref<Image> foe;
  Ref<Text> txtName, txtAbout, txtRank, txtInfo, txtOpens;
  Ref<SceneObject> objNew, objTip, objLock;
  // type picks the road's pictures and texts, openFuncType the condition that unlocks it. Both
  // belong to the cell, not to the record.
  int type = 1, openFuncType = 0;

  // Draws the road with what is known so far, so the name, pictures and lock don't wait for the
  // server.
  void onStart() override { SetData(data); }
  void SetData(const Ref<Endless_SelectCellVO>& record);
  void OnClick_Btn();

 private:
  Ref<Endless_SelectCellVO> data;
};

class EndlessUIController : public ViewController {
 public:
  std::vector<Ref<Endless_SelectCell>> cells;

  void renew() override { Port_Endless::ToApiOpenSelect({this, &EndlessUIController::CB_ApiOpen}); }
  void OnClickHelp() { tip()->ViewExplain(112); }

 private:
  void CB_ApiOpen(const Json& reply);
  std::vector<Ref<Endless_SelectCellVO>> dataList;
};

}  // namespace

DESCRIBE("zelq.ui.endless.Endless_SelectCellVO", Endless_SelectCellVO, void, rank, timeMin, wave, type);
DESCRIBE("zelq.ui.endless.Endless_SelectCell", Endless_SelectCell, void, land, foe, objNew, objLock, txtOpens, objTip, txtInfo, txtName,
         txtAbout, txtRank, type, openFuncType, OnClick_Btn);
DESCRIBE("zelq.ui.endless.EndlessUIController", EndlessUIController, ViewController, cells, OnClickHelp);

// The record may be null. Each flag builds on the one before: the rank needs an open road with a
// record, and the wave and time need both numbers to be at least 1.
void Endless_SelectCell::SetData(const Ref<Endless_SelectCellVO>& record) {
  data = record;
  const bool isOpen = OpenFunc::IsOpen(openFuncType), isKnown = isOpen && data;
  const bool hasRecord = isKnown && data->wave >= 1 && data->timeMin >= 1;
  setPicture(foe, "icon/endless/road" + text(type));
  land->picture = "icon/endless/land" + text(type);
  setGrey(foe, !isOpen);
  setGrey(land, !isOpen);
  // The names have consecutive text ids: type 1 reads 72008, type 2 reads 72009.
  setText(txtName, say(TextId(72007 + type)));
  setText(txtAbout, term("Endless/road" + text(type)));
  show(objLock, !isOpen);
  setText(txtOpens, isOpen ? "" : OpenFunc::GetBaseListTypeID(openFuncType)->OpenInfoTip());
  // Needs both numbers to be 0, so a record with wave 3 and timeMin 0 shows neither as new nor
  // with a result.
  show(objNew, isOpen && (!data || (data->wave == 0 && data->timeMin == 0)));
  setText(txtRank, isKnown ? rankInWords(data->rank) : "");
  show(objTip, hasRecord);
  setText(txtInfo, hasRecord ? say("Endless/waves", data->wave) + "\n" + say("Endless/minutes", data->timeMin) : "");
}

void Endless_SelectCell::OnClick_Btn() {
  if (OpenFunc::IsOpenRow(OpenFunc::GetBaseListTypeID(openFuncType), true)) OpenUI("EndlessUIReadyFight", {.data = type});
}

void EndlessUIController::CB_ApiOpen(const Json& reply) {
  weakNext("OpenEndlessUI");
  // A reply without "mine" leaves dataList alone, and the cells are drawn from the records of the
  // reply before.
  if (reply["endless4type"].has("mine")) {
    dataList.clear();
    for (const Json& road : reply["endless4type"]["mine"].items()) dataList.push_back(makeFrom<Endless_SelectCellVO>(road));
  }
  // Records go to cells by position, so the reply must list the roads in the order of the cells.
  // With two records and three cells, the third gets null.
  for (size_t i = 0; i < cells.size(); ++i) cells[i]->SetData(i < dataList.size() ? dataList[i] : nullptr);
}
