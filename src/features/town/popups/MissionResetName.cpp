// The story asks the player for his name, and offers him one.
#include "data/general.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "features/missions/neighbours.h"
#include "features/shops/Port_Exchange.h"
#include "framework/Util.h"
#include "net/api.h"
#include "ui/popups/buying.h"
#include "ui/screens.h"

namespace town {
namespace {

struct NameRequest : Object {
  Callback<> renamed;
};

class MissionResetName : public UIViewController<NameRequest> {
 public:
  Ref<InputField> resetName;

  void UpdateUI() override { onClickRank(); }
  void UpdateUINull() override { onClickRank(); }
  void onClickRank() {
    constexpr int mostDraws = 50;
    for (int draw = 0; draw < mostDraws; ++draw)
      if (const std::string name = GetRankName(); !IsTextHasSensitiveKeyWord(name)) return resetName->set(name);
    resetName->set("");
  }
  void onClickSure() {
    if (checkFilters(resetName->text))
      api(this, "Main.ResetName", {{"isInit", 1}, {"rename", resetName->text}}, &MissionResetName::CBHandler);
  }
  void CBHandler(const Json& reply) {
    if (reply.has("ResetNameErr") || !reply.has("rename")) return showTip(as<int>(reply["ResetNameErr"], 3));
    port<PetPort>()->setUserName(loadedPlayer()->name);
    const Ref<NameRequest> request = Data();
    view->Close();
    if (request) request->renamed();
  }

 private:
  static std::string drawn(std::string Base_name::* column) {
    static const Table<Base_name> names{"base_name"};
    std::vector<std::string> parts;
    for (const Ref<Base_name> row : names.all())
      if ((*row).*column != "none") parts.push_back((*row).*column);
    return Util::Random::GetRandom(parts);
  }
  static std::string GetRankName() {
    return drawn(&Base_name::name1) + drawn(loadedPlayer()->roleId == 1001 ? &Base_name::name2 : &Base_name::name3);
  }
  static bool IsTextHasSensitiveKeyWord(const std::string& name) {
    static const Table<Base_name_filter> filters{"base_name_filter"};
    return bool(filters.first([&](const Base_name_filter& row) { return name.find(row.fname) != std::string::npos; }));
  }
  static bool checkFilters(const std::string& name) {
    const bool fits = Func::GetLength(name) >= 4 && Func::GetLength(name) <= 12, banned = IsTextHasSensitiveKeyWord(name);
    if (!fits) tip()->ViewSys(say(4019));
    if (banned) tip()->ViewSys(say(4020));
    return fits && !banned;
  }
  static void offerLetter() {
    const Ref<Base_shop> ware = port<shops::Port_Exchange>()->GetBuyAwardID("i_1044");
    if (!ware) return tip()->ViewGetWayTo("i_1044:1");  // the shop hasn't told its wares yet
    const Ref<TipBuyExchangeVo> offer = make<TipBuyExchangeVo>();
    offer->baseId = ware->id, offer->price = float(ware->price);
    offer->originData = make<CommonCellData>(std::string("i_1044:1"));
    tip()->ViewBuy(offer);
  }
  static void showTip(int error) {
    constexpr int lacksLetter = 4;
    if (error == lacksLetter) offerLetter();
    tip()->ViewSys(say(4019 + std::clamp(error, 0, lacksLetter)));
  }
};

DESCRIBE("MissionResetName", MissionResetName, ViewController, resetName, onClickRank, onClickSure, CBHandler);

const bool asksForNames = [] {
  missions::askForName = [](const Ref<SceneObject>&, Callback<> renamed) {
    const Ref<NameRequest> request = make<NameRequest>();
    request->renamed = std::move(renamed);
    OpenUI("MissionResetName", {.parent = container(Layer::FrontTop), .data = request, .isAdd = true});
  };
  return true;
}();

}  // namespace
}  // namespace town
