#include "ui/popups/pieces.h"

#include "data/OpenFunc.h"
#include "data/columns.h"
#include "data/items/ItemPort.h"
#include "engine/core/answer.h"
#include "engine/core/log.h"
#include "engine/io/localisation.h"
#include "engine/motion/tween.h"
#include "engine/sound/sound.h"
#include "net/SocketController.h"
#include "services/Language.h"
#include "ui/blocks/CostLine.h"
#include "ui/popups/neighbours.h"
#include "ui/tips/TipPort.h"

Ref<CommonCellData> showSubject(const Ref<CommonCell>& cell, const Any& thing, bool withCount) {
  const Ref<CommonCellData> shown = thing.as<CommonCellData>() ? thing.as<CommonCellData>() : make<CommonCellData>(thing);
  if (!withCount) shown->hideNum = true;
  cell->Data(shown);
  cell->onPointerClick = {cell.get(), [] {}};
  return shown;
}

void showName(const Ref<Text>& label, std::string name, int quality) {
  if (!label) return;
  label->text = std::move(name);
  const Ref<Ground> below = label->object().parent() ? label->object().parent()->get<Ground>() : nullptr;
  if (below && below->kit == "ribbon") return;  // on a popup's red ribbon only the usual colour is legible
  label->look.colour = theme::nameOf(theme::Quality(std::clamp(quality, 0, 5)));
}

bool showGained(const Json& reply) {
  if (reply["addWards"].text().empty()) return false;
  tip()->ViewAwardList(reply["addWards"].text());
  return true;
}

// Returns the English plural. Only the last word before "of" changes: books of drills. Uncountable words, such as oil, stay as they are.
static std::string inPlural(std::string name) {
  const size_t end = std::min(name.find(" of "), name.size()), begin = name.find_last_of(' ', end - 1) + 1;
  const std::string word = lower(name.substr(begin, end - begin));
  std::string many = word + "s";
  if (const std::vector<std::string> own = split(say("Words/uncounted")); std::ranges::find(own, word) != own.end()) many = word;
  else if (word == "tooth") many = "teeth";
  else if (word.ends_with("ch") || word.ends_with("sh") || word.ends_with("ss")) many = word + "es";
  else if (word.ends_with('s')) many = word;
  else if (word.ends_with('y') && !word.ends_with("ey")) many = word.substr(0, word.size() - 1) + "ies";
  return name.replace(begin + 1, end - begin - 1, many.substr(1));
}

std::string severalOf(const std::string& entry) {
  const std::string code = kindOfEntry(entry);
  const bool ofGear = code.starts_with("ef_");
  const CommonCellData thing{Any(ofGear ? "e" + entry.substr(2) : entry)};
  if (thing.fragmentRole || ofGear || code.starts_with("df_")) return say("Shards/some", thing.name);
  const std::string one = thing.isWuhun ? say("Item/soulOf", thing.name) : thing.name;
  if (termLanguage() != "en") return one;
  const std::string name = inPlural(one);
  return code.starts_with("rf_") ? name : lower(name.substr(0, 1)) + name.substr(1);  // mounts' tokens begin with the mount's name
}

void askToCharge() {
  tip()->ViewAnswerGo(say("Purse/askStore"), say("Popups/go"), {forever(), [] { OpenUI("Charge"); }});
}

static const Answer leadsToStore{tellNoRubies, [](const std::string&) {
                                   if (tip()) askToCharge();
                                 }};

bool hasRubies(int64_t price, bool tell) { return canPay("spar:" + text(price), tell); }

// Helps a player who can't pay: offers the store for rubies, the shop for what it sells, and for anything else a list of places to get it.
// Outside the town, or if there is no such place, a text says what is missing.
static void leadToWhatLacks(const std::string& entry) {
  if (!tip()) return;
  reportShortfall(entry);
  const std::string code = kindOfEntry(entry), name = severalOf(entry);
  if (code == "spar") return askToCharge();
  if (OpenFunc::IsOpen(BtnFuncCellType::s商店) && offerShortfall(entry)) return;
  if (!mainThere() || !knowsWayTo(code)) return tip()->ViewSys(say("Purse/notEnough", name));
  tip()->ViewAnswerJump(say("Purse/askGetSome", name), {tip().get(), [entry] { tip()->ViewGetWayTo(entry); }}, "", {}, true);
}
static const Answer tellsWhatLacks{tellShortfall, leadToWhatLacks};

void checkCallbackOwner(const Action& answer, std::string_view question) {
  if (answer.code && !answer) logError("the page that asked is gone, so no answer counts: " + std::string(question));
}

void playKeySound(std::string_view name) {
  if (sounds) sounds->play(name, {.bus = "UI"});
}

void popIn(const Ref<Component>& widget, double delay) {
  const Ref<SceneObject> object = &widget->object();
  killTweens(object.get());
  object->local.scale = {.01f, .01f, 1};
  scale(object, {1, 1, 1}, .3, {.ease = EaseType::easeOutBack, .delay = delay, .unscaled = true});
}
