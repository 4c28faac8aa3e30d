// The activity centre's own discount shop.
#include "data/activities/Port_Activity.h"
#include "features/events/DiscountShop.h"
#include "features/events/ports/Port_ActivityYY.h"
#include "ui/popups/pieces.h"

namespace events {
namespace {

// Fills the shared discount shop with the goods of the activity centre. setData finds the running
// activity and passes its start, end and "reTime" to begin; the overrides supply the requests and
// the wording of the time left. Loading, buying and changes in the port all lead to showGoods,
// which rebuilds the list from Port_Activity.
class ActivityPanelShop : public DiscountShop {
 public:
  void setData() {
    const Ref<Base_activity> baseActiv = all()->activity(int(activities::ActivityType::BuyTimer));
    if (!baseActiv) {
      tip()->ViewSys(say("Events/notRunning"));
      return destroy(Ref<SceneObject>(&object()));
    }
    all()->onValueChanged.addOnce(this, &ActivityPanelShop::showGoods);
    banner->set(Base_activity::table.find(baseActiv->id)->name, say("Events/stallInfo"), "stall");
    begin(Base_activity::realmTimer(baseActiv->time_s), Base_activity::realmTimer(baseActiv->time_e),
          as<int>(baseActiv->propertyDataSeven()["reTime"]));
  }

 private:
  static Ref<activities::Port_Activity> all() { return port<activities::Port_Activity>(); }

  void ask(bool isReset) override { api(this, "Activity_shop.getData", {{"isReset", isReset}}, &ActivityPanelShop::showGoods); }
  void sendBuy(const Ref<EventGood>& good) override {
    api(this, "Activity_shop.buy", {{"aid", good->id}}, [this, good](const Json& reply) {
      // The record is looked up when the reply arrives, not when the request is sent, so the count
      // goes to the one the port holds now.
      const Ref<User_activityShop> own = all()->GetUserShop(good->id);
      // Counts the purchase here only if the reply brings no "user_activity_shop"; otherwise it
      // would count twice. It must happen before showGoods, which reads cur.
      if (own && good->type == 2 && !reply.has("user_activity_shop")) ++own->cur;
      showGained(reply);
      showGoods();
    });
  }
  std::string endLine(int64_t left) const override { return say("Time/endsIn", Func::dateFormat(left > 3600 ? "d h:m:s" : "h:m:s", left)); }

  void showGoods() {
    std::vector<Ware> wares;
    for (const Ref<Base_activityShop>& good : all()->baseActShop) {
      const Ref<User_activityShop> own = all()->GetUserShop(good->id);
      // Goods of type 1 carry their count in the table row itself. The others take it from the
      // player's record, or 0 if there is none yet.
      wares.push_back(wareOf(good, good->type == 1 ? good->cur : own ? own->cur : 0, "Vip/mark"));
    }
    showList<WareRow>(view, wares);
  }
};

}  // namespace

DESCRIBE("ActivityPanelShop", ActivityPanelShop, DiscountShop, setData);

}  // namespace events
