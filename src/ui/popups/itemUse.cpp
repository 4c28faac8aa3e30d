/*
 * Sends the requests that use items or merge shards, and shows the gains from each reply's
 * "addWards". Using a stack goes through TipAwardCard, which splits off cards; merging goes
 * through showGained or, for a notable mount, a screen of its own. The callbacks run when the
 * reply has been handled, not when the request is sent.
 */
#include "ui/popups/itemUse.h"

#include "data/items/User_item.h"
#include "data/mounts/User_ride.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/awards/GetAwardEffVo.h"
#include "ui/popups/pieces.h"
#include "ui/tips/TipPort.h"
#include "ui/views/shell.h"

// Here `then` runs even if the reply holds no awards, unlike after merging.
static void useStack(const char* request, int id, const Callback<>& then) {
  api(tip().get(), request, {{"id", id}}, [then](const Json& reply) {
    TipAwardCard(reply["addWards"].text());
    then();
  });
}
void UseItemOneBox(int id, Callback<> then) { useStack("Item.UseOne", id, then); }
void UseItemOneKey(int id, Callback<> then) { useStack("Item.UseMax", id, then); }

void TipAwardCard(const std::string& award) {
  std::vector<std::string> things;
  for (const std::string& entry : split(award)) {
    if (entry.find("mcard") != std::string::npos) tip()->ViewSys(say("Card/monthRuns"));
    else if (entry.find("ecard") != std::string::npos) tip()->ViewSys(say("Card/equipmentRuns"));
    else things.push_back(entry);
  }
  // If the award held only cards, the texts above have told everything and no empty popup opens.
  if (!things.empty()) tip()->ViewAwardList(join(things));
}

bool canOpen(const User_item& stack, TextId lackText) {
  const Json& property = stack.BaseItem()->propertyData();
  // Without "open" only a box can be used, and a refusal here shows no text.
  if (!property.has("open")) return property["useType"] == "box";
  // Only merging depends on the count: with a "neednum" of 10, a stack of 9 shows lackText and one
  // of 10 passes.
  if (property["useType"] != "compose" || stack.num >= as<int>(property["neednum"])) return true;
  tip()->ViewSys(say(lackText));
  return false;
}

void composeEquip(int eid, bool all, Callback<> then) {
  api(tip().get(), "Composite.SynthesisEquip", {{"eid", eid}, {"type", all ? 1 : 0}}, [then](const Json& reply) {
    if (showGained(reply)) then();
  });
}

// Shows a new mount on a screen of its own. False: it is too common for that.
static bool celebrateMount(int rid) {
  constexpr int notable = 3;
  const Ref<GetAwardEffVo> gained = make<GetAwardEffVo>();
  gained->type = GetAwardEffVo::mountModel;
  gained->base_Ride = Base_ride::shown(rid);
  // A mount without a row counts as common too, so the caller falls back to the list of awards:
  // quality 2 goes there, quality 3 gets the screen.
  if (!gained->base_Ride || gained->base_Ride->quality < notable) return false;
  OpenUI("GetAwardEff", {.parent = container(Layer::FrontTop), .data = gained, .isAdd = true});
  return true;
}

void composeRide(int rid, Callback<> then) {
  api(tip().get(), "Ride.rideSynthetic", {{"rid", rid}}, [rid, then](const Json& reply) {
    // Checked first because celebrateMount sees only the id, and would show a mount that the reply
    // didn't grant.
    if (reply["addWards"].text().empty()) return;
    if (!celebrateMount(rid)) showGained(reply);
    then();
  });
}
