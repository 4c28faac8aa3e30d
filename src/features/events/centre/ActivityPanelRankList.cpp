// The realm's best three in power, against the guild bosses, and in flowers.
#include "data/items/DressPort.h"
#include "data/player/UserPort.h"
#include "data/player/faces.h"
#include "engine/interface/meters.h"
#include "features/events/badges/centre.h"
#include "features/events/pieces.h"
#include "features/events/ports/Port_ActivityYY.h"
#include "features/guild/Port_Guild.h"
#include "features/ranking/Port_newRank.h"
#include "features/ranking/RankListAwardInfo.h"
#include "features/ranking/flowers.h"
#include "net/api.h"
#include "services/Singleton.h"
#include "ui/blocks/needs.h"
#include "ui/lock/OpenFuncBtn.h"
#include "ui/popups/pieces.h"
#include "ui/top/MainTopBtn.h"

namespace events {
namespace {

using RankKind = ranking::ActivityRankListType;

// Draws three rankings of three places each from a single "NewRank.init" reply. The panel checks
// the running plan, sends its id, and hands element n of the reply's "rankList" to the cell of
// kind n; the cell passes one entry to each of its player rows. The kind's number ties everything
// together: it picks the title, the symbol and the target of the go-to button, and it is the type
// sent when the player claims the reward. The cells keep no reward state of their own but read it
// from Port_newRank each time they need it.
class ActivityRankListCellPlayer : public Component {
 public:
  Ref<Medal> img_icon;
  Ref<Cell> cell;
  Ref<Image> img_fight_flower;
  Ref<Text> txt_name, txt_fight;

  void SetData(RankKind kind, int place, const Json& entry) {
    // Indexed by int(kind), like titles and functions in ActivityRankListCell::SetData, so the
    // three tables must keep the same order as the enum.
    constexpr const char* scores[] = {"crossed-swords", "", "rose"};
    img_icon->rank = place + 1;
    img_fight_flower->symbol = entry.isObject() ? scores[int(kind)] : "";
    // A guild's row gets an empty uid, which OnClickHead takes as nobody to show. This is set
    // before the early return, so a row that becomes vacant doesn't keep its former player.
    uid = kind == RankKind::GuildBoss ? "" : entry["uid"].text();
    show(cell, entry.isObject());
    txt_name->plain = entry.isObject();
    if (!entry.isObject()) {
      // The three places use the text ids 841, 842 and 843 in place of a name.
      setText(txt_name, say(TextId(841 + place)));
      return setText(txt_fight, say("Events/vacant"));
    }
    cell->quality = theme::Quality::none;
    cell->picture = kind == RankKind::GuildBoss ? "icon/guild/" + Port_Guild::GetGuildIcon(as<int>(entry["iconid"])) : headOf(kind, entry);
    setText(txt_name, entry[kind == RankKind::GuildBoss ? "gname" : "name"].text());
    // Guild bosses are counted in "count", power in "fight" and flowers in "totalnum". Reading
    // them as double leaves room for totals beyond the range of int.
    setText(txt_fight, kind == RankKind::GuildBoss ? Func::NumAddUint(as<double>(entry["count"]))
                                                   : shortNumber(as<double>(entry[kind == RankKind::Fight ? "fight" : "totalnum"])));
  }
  void OnClickHead() {
    if (!uid.empty()) tip()->ViewUserInfoCity(uid);
  }

 private:
  // Returns the portrait in the player's clothes, or else the avatar. In the power ranking, "dressid" is a picture, elsewhere a row's id.
  static std::string headOf(RankKind kind, const Json& entry) {
    // With "dressid" 12, the power ranking shows "icon/head/12", while the flower ranking looks up
    // row 12 and shows that row's head. An empty or "0" value in the power ranking isn't a
    // picture, so it goes on to the lookup and then to the avatar.
    const std::string worn = entry["dressid"].text();
    if (kind == RankKind::Fight && !worn.empty() && worn != "0") return "icon/head/" + worn;
    if (const Ref<Base_dress> dress = DressPort::ListBaseDress.find(as<int>(entry["dressid"])); dress && !dress->head.empty())
      return "icon/head/" + dress->head;
    // The leading :: is needed because this class's own headOf hides the global one, and a call
    // with one argument wouldn't compile.
    return ::headOf(as<int>(entry["avatar"]));
  }
  std::string uid;
};

class ActivityRankListCell : public Component {
 public:
  Ref<Text> txtTitle;
  Ref<ActivityRankListCellPlayer> players;
  Ref<Button> btn_good;

  void SetData(RankKind of, const Json& best) {
    constexpr const char* titles[] = {"Events/rankPower", "Events/rankBoss", "Events/rankFlowers"};
    // Stored first, because goodState, and through it showGood, reads the member and not the
    // parameter.
    kind = of;
    setText(txtTitle, term(titles[int(kind)]));
    // Three rows are made whatever best holds. A place whose entry isn't an object is drawn as
    // vacant by the row itself.
    showCopies(players, std::vector{0, 1, 2},
               [&](ActivityRankListCellPlayer& row, int place, int) { row.SetData(kind, place, best[place]); });
    showGood();
    constexpr int functions[] = {301, 241, 281};  // rankings, guilds, friends
    const Ref<Button> way = buttonOf(*this, "OnBtnClickGoTo");
    // getOrAdd keeps one OpenFuncBtn on the button, even when SetData runs again for the same
    // cell.
    way->object().getOrAdd<OpenFuncBtn>()->btnFuncType = functions[int(kind)];
    // A gid of 0 means the player is in no guild, so there are no guild bosses to go to.
    if (kind == RankKind::GuildBoss) needs(way, this, [](bool tell) { return loadedPlayer()->gid != 0 || unmet(tell, "Guild/inNone"); });
  }
  // State 1 only tells the player that the reward is already taken, and state 0 claims it. In any
  // other state, such as -1 without a record, the click does nothing.
  void OnBtnClickGood() {
    if (goodState() == 1) tip()->ViewSys(say("Events/cheered"));
    if (goodState() == 0)
      api(this, "NewRank.award_NewRank", {{"type", int(kind)}}, [this](const Json& reply) { showGained(reply), showGood(); });
  }
  // The guild bosses open while the activity window stays; the other two rankings close it first.
  // Both arms of the conditional must be void, hence the cast around OpenUI.
  void OnBtnClickGoTo() {
    if (kind == RankKind::GuildBoss) return void(OpenUI("GuildEnemyList"));
    CloseUI("Activity");
    kind == RankKind::Flower ? ranking::showFlowerRanking() : void(OpenUI("RankingEnter"));
  }

 private:
  // Returns the reward status for this kind, or -1 as long as the port has no record. Only status
  // 1 greys the button in showGood.
  int goodState() const {
    const Ref<User_newRank> record = port<ranking::Port_newRank>()->userNewRank;
    return record ? record->GetStatus(int(kind)) : -1;
  }
  void showGood() { Func::SetGrey(btn_good, goodState() == 1); }
  RankKind kind = RankKind::Fight;
};

class ActivityPanelRankList : public Component {
 public:
  Ref<SceneObject> Content;
  Ref<Text> txt_time;
  Ref<ActivityRankListCell> cells;
  Ref<ranking::RankListAwardInfoController> _RankListAwardInfoController;

  void onStart() override {
    const Ref<ranking::RankListAwardInfoController> prizes = _RankListAwardInfoController;
    // OnClickOpenAwards hides Content, and this handler brings it back. Without it the panel would
    // stay empty after the prize list closes.
    prizes->onClosed.add(this, [this] { show(Content, true); });
    prizes->object().add<MainBackView>()->clickBackFunc.evt.add(prizes.get(), &ranking::RankListAwardInfoController::OnBtnClickClose);
  }
  void setData() {
    const Ref<Base_plan> baseData = activities::NewRealm::planOf(activities::ActivityType::RankList);
    // The panel removes itself when there is no plan or the plan is over, so the code below can
    // rely on baseData.
    if (!baseData || baseData->IsEnd()) {
      tip()->ViewSys(say("Events/ended"));
      return destroy(Ref<SceneObject>(&object()));
    }
    api(this, "NewRank.init", {{"pid", baseData->id}}, [this, baseData](const Json& reply) {
      lookedAtNewRank();
      // The numbers 0 to 2 serve both as the index in "rankList" and as the RankKind, so the
      // reply's order must match the enum.
      showCopies(cells, std::vector{0, 1, 2},
                 [&](ActivityRankListCell& cell, int kind, int) { cell.SetData(RankKind(kind), reply["rankList"][kind]); });
      // One day is added so that the last day counts in full: with HowDay() at 2, the end lies 3 *
      // 86400 = 259200 seconds after dayZero(). The cast comes before the multiplication, which is
      // therefore done in 64 bits.
      const int64_t lastMidnight = Singleton::dayZero() + int64_t(baseData->HowDay() + 1) * 86400;
      countdown(txt_time, lastMidnight, renewsPage,
                [](int64_t left) { return left > 0 ? say("Time/endsIn", timeLeft(left)) : say("Events/ended"); });
    });
  }
  void OnClickOpenAwards() {
    show(Content, false);
    show(_RankListAwardInfoController, true);
    _RankListAwardInfoController->newOnBeforeShow();
  }
};

}  // namespace

DESCRIBE("ActivityRankListCellPlayer", ActivityRankListCellPlayer, void, img_icon, cell, txt_name, img_fight_flower, txt_fight,
         OnClickHead);
DESCRIBE("ActivityRankListCell", ActivityRankListCell, void, txtTitle, players, btn_good, OnBtnClickGood, OnBtnClickGoTo);
DESCRIBE("ActivityPanelRankList", ActivityPanelRankList, void, Content, txt_time, cells, _RankListAwardInfoController, setData,
         OnClickOpenAwards);

}  // namespace events
