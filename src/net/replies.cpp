// Applies replies: finds the port for each key of the protocol.
#include <algorithm>
#include <cmath>
#include <map>

#include "assets/refusals.h"
#include "engine/core/log.h"
#include "framework/DataPort.h"
#include "framework/GlobalData.h"
#include "framework/PortLine.h"
#include "net/SocketController.h"
#include "net/signature.h"
#include "services/Singleton.h"
#include "services/newDay.h"

Question<bool(const Json&)> replacedByTutorial;
Question<void(const std::string&)> showDialog, showTip, showSystemError, tellNoRubies;

// --- keys and their ports (framework/PortLine.h)

namespace {
// A call or assignment that gets a key's value.
struct Deed {
  std::string to;  // "ItemPort.Load"
  bool isPlain;    // takes the value itself, not the arguments in `words`
  std::vector<std::string> words;
};
// A key with its work already split up. Either `run` is set and `port` is null, or the other way
// round; take() tests `run` first and so doesn't touch a null port.
struct Taker {
  ReplyKey key;
  const PortLine* port;
  std::vector<Deed> deeds;
  void (*run)(const Json& value) = nullptr;  // for a key without a port
};
}  // namespace

// Splits a key's `to` at the spaces, then each part at its bracket. KestruneSDK's
// "SkuCallback(value.list)" has its bracket at 11 and 23 characters in all, so the 10 from
// position 12 on, "value.list", become the words; "adCache" has no bracket and is plain. A space
// inside the brackets would cut the call in two.
static std::vector<Deed> deedsOf(const PortLine& port, const ReplyKey& key) {
  std::vector<Deed> deeds;
  for (const std::string& deed : split(key.to, ' ')) {
    const size_t bracket = deed.find('(');
    const std::string path = deed.substr(0, bracket);
    const bool isPlain = bracket == std::string::npos;
    const std::vector<std::string> words =
        isPlain ? std::vector<std::string>() : split(deed.substr(bracket + 1, deed.size() - bracket - 2));
    deeds.push_back({std::string(port.name) + "." + path, isPlain, words});
    // A wrong name or number of arguments is only logged; the deed stays in the table. A plain
    // deed counts as one argument, since hand() passes the value alone.
    if (const std::string wrong = misnamed(*port.type, path, isPlain ? 1 : int(words.size())); !wrong.empty())
      logError(format("PORT({0}), {1}: {2}", port.name, key.key, wrong));
  }
  return deeds;
}

static const std::vector<Taker>& takers() {
  static const std::vector<Taker> all = [] {
    std::vector<Taker> made;
    for (const PortLine* port : PortLine::all())
      for (const ReplyKey& key : port->keys) made.push_back({key, port, deedsOf(*port, key)});
    made.push_back({{115, "openServerTime", ""}, nullptr, {}, [](const Json& value) { read(value, DataPort::openServerTime); }});
    // apply() walks this order. Keys with equal places keep the order in which the ports list
    // them, hence the stable sort.
    std::ranges::stable_sort(made, {}, [](const Taker& taker) { return taker.key.place; });
    return made;
  }();
  return all;
}

bool isReplyKey(std::string_view key) {
  return std::ranges::any_of(takers(), [key](const Taker& taker) { return taker.key.key == key; });
}

// Runs one key's work. If that fails, the others still run.
template <class F> static void attempt(std::string_view key, std::string* problems, F run) {
  std::string why;
  try {
    return run();
  } catch (const std::exception& error) {
    why = std::string(key) + ": " + error.what();
  } catch (...) {
    why = std::string(key) + ": unknown error";
  }
  logError(why);
  if (problems) *problems += why + "\n";
}

// Builds the arguments from the words: "value" and "reply" stand for the two JSON values, "true"
// for the boolean, another word for itself, and a part after a point picks a member. "each" and
// "parsed" are placeholders: "suppleOrder(each)" with a list of three items makes three calls, as
// long as tellPort() returns true, and with an empty list none.
static void hand(const Deed& deed, const Json& value, const Json& reply) {
  if (deed.isPlain) return void(tellPort(deed.to, {value}));
  std::vector<Any> arguments;
  bool each = false;
  for (const std::string& word : deed.words) {
    const size_t point = word.find('.');
    const std::string source = word.substr(0, point);
    Json argument = source == "value" ? value : source == "reply" ? reply : source == "true" ? Json(true) : Json(word);
    if (point != std::string::npos) argument = argument[word.substr(point + 1)];
    // One null argument cancels the whole deed. A plain deed has no such test and hands on a null
    // value.
    if (argument.isNull()) return;
    each |= word == "each" || word == "parsed";
    arguments.emplace_back(std::move(argument));
  }
  if (!each) return void(tellPort(deed.to, arguments));
  for (const Json& item : value.items()) {
    // Only the last argument is replaced, so "each" or "parsed" has to be the last word. If
    // Json::parse() throws, attempt() gives up the key's remaining items and deeds.
    arguments.back() = deed.words.back() == "parsed" ? Json::parse(item.text()) : item;
    if (!tellPort(deed.to, arguments)) return;
  }
}

static void take(const Taker& taker, const Json& value, const Json& reply) {
  if (taker.run) return taker.run(value);
  if (taker.port->life == PortLine::awaited && !taker.port->present()) DataPort::New(taker.port->name);
  for (const Deed& deed : taker.deeds) hand(deed, value, reply);
}

// Applies the keys whose place is at least `from` and below `to`.
static void apply(float from, float to, const Json& reply, std::string* problems) {
  // Goes through the table and not through the reply, so the order in which the server lists its
  // keys has no effect.
  for (const Taker& taker : takers()) {
    const ReplyKey& key = taker.key;
    const Json* value = key.place >= from && key.place < to ? reply.find(key.key) : nullptr;
    if (!value) continue;
    attempt(key.key, problems, [&] { take(taker, *value, reply); });
    // A second attempt of its own, so that kinds and badges are passed on even if the deeds have
    // thrown.
    attempt(key.key, problems, [&] {
      for (const std::string& kind : split(key.kinds)) tellPort("PetPort.AddKeyWord", {kind, 1});
      for (const std::string& badge : split(key.badges)) tellPort("Port_RedMessageV2.AddCacheUpdate", {badge, ""});
    });
  }
}

static std::map<std::string, Callback<const Json&>, std::less<>>& replyHandlers() {
  static std::map<std::string, Callback<const Json&>, std::less<>> handlers;
  return handlers;
}
void SocketController::SetHandler(const std::string& code, Callback<const Json&> handler) { replyHandlers()[code] = std::move(handler); }
void SocketController::RemoveHandler(const std::string& code) { replyHandlers().erase(code); }

// Shows the server's messages. True: it has refused the request. `error` gets the server's text, if there is one.
static bool refused(const Json& reply, std::string& error, std::string* problems) {
  const auto say = [&](const char* key, Question<void(const std::string&)>& show, bool isError = true) {
    if (!reply.has(key)) return false;
    const std::string text = valueText(reply[key]);
    if (isError) error = text;
    if (!SocketController::isServerMode) attempt(key, problems, [&] { show(text); });
    return true;
  };
  if (say("err", showDialog)) return true;
  // Shown, and its text goes to `error`, but by itself it doesn't refuse the reply.
  if (!valueText(reply["dialog"]).empty()) say("dialog", showDialog);
  if (say("err1", showTip)) return true;
  say("tipC", showTip, false);
  if (say("user_tip", reply["lacks"] == "spar" ? tellNoRubies : showTip)) return true;
  if (reply.has("otherTables")) {  // an update has been published since the player entered
    attempt("otherTables", problems, [] { mustRestart(); });
    return true;
  }
  if (!reply.has("syserr")) return false;
  SocketController::Close();
  tellPort("PushMessage.LoadPushMessage", {Json::list()});  // removes the player's reminders from this device
  SocketController::onSystemError();
  return say("syserr", showSystemError);
}

static void beginDay(const Json& dayZero) {
  const int begins = as<int>(dayZero, Singleton::dayZero());
  if (begins == Singleton::dayZero()) return;
  Singleton::dayZero(begins);
  onNewDay();
}

SocketController::Result SocketController::before(const Json& reply, std::string* problems) {
  if (GlobalData::I()->debugAPIInfo && !reply.has("baseInit")) logInfo("API RETURN: " + masked(reply).dump());
  const auto take = [&](const char* key, void (*run)(const Json& value)) {
    if (const Json* value = reply.find(key)) attempt(key, problems, [&] { run(*value); });
  };
  // Comes first, so that handlers and ports already see the new time.
  take("serverTime", [](const Json& value) { Singleton::curServerTime(as<int>(value, Singleton::curServerTime())); });
  // The handler is copied before it runs, so it may remove or replace itself in the map.
  for (const auto& [key, value] : reply.members())
    if (const auto found = replyHandlers().find(key); found != replyHandlers().end())
      attempt(key, problems, [handler = found->second, &value = value] { handler(value); });
  take("dayZero", beginDay);
  take("bankfirsttime", [](const Json& value) { tellPort("Port_RedMessage.bankTime", {as<int>(value) + 86400}); });

  std::string error;
  // By now the time, the handlers and the new day have been dealt with, even for a refused reply;
  // what it skips are the two passes of apply() and the calls around them.
  if (refused(reply, error, problems)) return {error, false};
  // Holds back one reply: the flag is cleared and the whole reply kept in `updateData`, unapplied.
  // A reply with "newuser" passes and leaves the flag set.
  if (isUpdateBlock && !reply.has("newuser")) {
    isUpdateBlock = false;
    updateData = reply;
    return {error, true};
  }
  bool replaced = false;
  attempt("tutorial", problems, [&] { replaced = replacedByTutorial(reply); });
  if (replaced) return {error, true};

  // Keys with places below `heroes` come first, then UpdateRolePet, then the rest; a key exactly
  // at `heroes` belongs to the second pass.
  apply(0, ReplyKey::heroes, reply, problems);
  attempt("heroes", problems, [] { tellPort("PetPort.UpdateRolePet"); });
  apply(ReplyKey::heroes, INFINITY, reply, problems);
  attempt("others", problems, [&] { tellPort("Port_SocketKey.LoadOthsHofix", {reply}); });
  // Comes after both passes, as each of them may add words through AddKeyWord.
  attempt("heroes", problems, [] { tellPort("PetPort.KeyWordClear"); });
  attempt("badges", problems, [] { tellPort("Port_RedMessageV2.UpdateDataByCache"); });
  if (reply.has("base_charge") || reply.has("cGift_sdkKey")) attempt("products", problems, [] { tellPort("KestruneSDK.getSku"); });
  return {error, !reply.has("apiFalseCB")};
}
