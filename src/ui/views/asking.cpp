#include "ui/views/asking.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "data/database.h"
#include "engine/core/answer.h"
#include "engine/core/log.h"
#include "engine/interface/tabs.h"
#include "engine/scene/loop.h"
#include "engine/scene/starting.h"
#include "framework/DataPort.h"
#include "framework/GlobalData.h"
#include "net/SocketController.h"
#include "net/refusal.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/UIViewSwitcher.h"

namespace {
struct Unanswered {
  Ref<UIView> page;
  Asked asked;
  Json reply = {};  // the latest refusal
  std::string why = {};
  int times = 0;
  double next = 0;
  bool awaitsReply = false;  // it was sent again
};
std::vector<Unanswered> questions;
std::vector<Ref<UIView>> answered;  // pages that the server has answered since they were opened

int openRequests = 0, paidRequests = 0;  // the player's; the paid ones must get a reply
int lastAsked = 0, lastPressed = 0;      // numbers of the last request, and of the player's last
int givenUp = 0;                         // the player has pressed "back": replies up to this number open no page
double since = 0;                        // when the player's last request was made
bool isGivenUp = false;
struct WhileHandled {
  const bool before;
  ~WhileHandled() { isGivenUp = before; }
};
}  // namespace

bool isReplyGivenUp() { return isGivenUp; }
bool giveUpPressed() {
  if (!SocketServer::isWaiting() || !openRequests) {
    openRequests = paidRequests = 0;
    return false;
  }
  const bool isLong = loop.realTime >= since + GlobalData::I()->timeWait4Server;
  if (paidRequests) return !isLong;  // such a request can't be given up, so "back" does nothing at first
  return std::exchange(givenUp, lastAsked) < lastPressed || !isLong;
}

Watch pageOf(const Component& piece) { return piece.object().getAbove<UIView>().get(); }

void forgetAnswers(const Ref<UIView>& page) {
  std::erase_if(answered, [&](const Ref<UIView>& each) { return !each || each == page; });
}

bool hasPlayerRead(const std::string& why) {
  return std::ranges::any_of(questions, [&](const Unanswered& question) { return question.awaitsReply && question.why == why; });
}

static Ref<UIView> pageOf(const Asked& asked) { return dynamic_cast<UIView*>(asked.page.get()); }
// Returns the page if it has sent this request by itself, as pages do while they open. Null: the player has pressed something.
static Ref<UIView> pageThatAsks(const Asked& asked) {
  if (const Ref<UIView> told = pageOf(asked)) return told;
  const auto* piece = dynamic_cast<const Component*>(asked.then.owner.get());
  const Ref<UIView> page = piece ? piece->object().getAbove<UIView>() : nullptr;
  return page && (page->viewState != ViewState::Show || isOnStartRunning()) ? page : nullptr;
}

template <class F> static void giveUp(F which) {
  const auto rest = std::ranges::stable_partition(questions, std::not_fn(which));
  const std::vector<Unanswered> given(std::make_move_iterator(rest.begin()), std::make_move_iterator(rest.end()));
  questions.erase(rest.begin(), rest.end());
  for (const Unanswered& question : given) question.asked.orElse(question.reply, question.why);
}
static auto of(const Ref<UIView>& page) {
  return [page](const Unanswered& question) { return !question.asked.insists && question.page == page; };
}
// Finds the question that a new request replaces: one from an earlier frame (`number`), or with the same parameters. Others of the same
// frame are kept, such as one for each guild member.
static auto sameAs(const Asked& asked) {
  return [&asked, page = pageOf(asked)](const Unanswered& question) {
    const Asked& before = question.asked;
    if (before.name != asked.name || before.insists != asked.insists || (!asked.insists && question.page != page)) return false;
    return (!asked.insists && before.number < asked.number) || before.parameters.dump() == asked.parameters.dump();
  };
}

static bool isClosed(const Ref<UIView>& page) { return !page || !page->object().activeSelf(); }

static bool wasAnswered(const Ref<UIView>& page) { return std::ranges::count(answered, page); }
static void noteAnswer(const Ref<UIView>& page) {
  if (!wasAnswered(page)) answered.push_back(page);
}

static void close(UIView& page) {
  logInfo(page.name() + " closes, as nobody answers it");
  const Ref<TopVO> top = MainTopBtn::GetLastKey();
  if (!page.isBack) page.clickBackFunc.evt();
  else if (MainTopBtn::instance && top && top->viewName == page.name()) MainTopBtn::instance->OnClickBack();
  else page.Close();
}

// Plans to send a request again, if the server couldn't answer it: then the reply has "err". Other refusals are final.
static bool willAskAgain(const Asked& asked, const Json& reply, const std::string& why) {
  constexpr int patience = 3;
  const Ref<UIView> page = pageOf(asked);
  if ((isClosed(page) && !asked.insists) || !reply.has("err")) return false;
  auto question = std::ranges::find_if(questions, sameAs(asked));
  if (question == questions.end()) question = questions.insert(question, {.page = page, .asked = asked});
  question->asked = asked;
  question->reply = reply;
  question->why = why;
  question->awaitsReply = false;
  question->next = loop.realTime + std::min(60., std::exp2(question->times - 1));
  if (++question->times < patience || asked.insists || wasAnswered(page) || !(page->isBack || page->clickBackFunc.evt.count())) return true;
  giveUp(of(page));
  close(*page);
  return true;
}

static void goUnseen(Asked& asked) {
  const auto take = [then = asked.then](const Json& reply) {
    const Asking now{.unseen = true};
    then(reply);
  };
  asked.then = {asked.then.owner.get(), take};
  asked.wait = false;
}

// Logs an error if a reply brings a fight or a prize, and the page that has to show it is gone.
static void tellLoss(const Asked& asked, const Json& reply) {
  const auto brings = [&reply](const char* key) { return reply[key].size() || !reply[key].text().empty(); };
  if (!asked.then && (reply.has("fightNo") || brings("addWards") || brings("awards")))
    logError(asked.name + " brings what nobody shows any more: its reply belongs to a page that is gone");
}

static void askAgain() {
  if (questions.empty()) return;
  giveUp([](const Unanswered& question) { return !question.asked.insists && isClosed(question.page); });
  // A view is loading, or the player is reading why something failed.
  const bool isReading = UIViewLoader::busy() || UIViewManager::HasPanelActiv("TipDialogTop");
  const auto due = std::ranges::find_if(questions, [&](const Unanswered& question) {
    if (question.awaitsReply || loop.realTime < question.next) return false;
    return question.asked.insists || (question.page->object().active() && (!isReading || wasAnswered(question.page)));
  });
  if (due == questions.end()) return;
  due->awaitsReply = true;
  const Asked asked = due->asked;
  const Asking own{.page = due->page.get(), .insists = asked.insists};
  const Reply then = asked.then ? asked.then : Reply{forever(), [asked](const Json& reply) { tellLoss(asked, reply); }};
  api(asked.name.c_str(), asked.parameters, then, asked.orElse, asked.wait);
}

static void isPressed(const Asked& pressed) {
  if (!pressed.wait) return;
  ++openRequests;
  paidRequests += pressed.insists;
  lastPressed = std::max(lastPressed, int(pressed.number));
  since = loop.realTime;
}
static void isAnswered(const Asked& pressed) {
  openRequests = std::max(openRequests - pressed.wait, 0);
  paidRequests = std::max(paidRequests - (pressed.wait && pressed.insists), 0);
}

static const AtReentry anotherPlayer{[] { questions.clear(), answered.clear(); }};

static const Answer hearsAnswers[]{
    {tablesChecksum, [] { return isLoadFight() ? 0 : sumOfTables(); }},  // a fight's result counts even if the tables have changed
    {beforeAsked,
     [](Asked& asked) {
       if (asked.unseen) goUnseen(asked);
       const Ref<UIView> page = pageThatAsks(asked);
       asked.number = isGivenUp ? givenUp : ++lastAsked;
       if (!page) return isPressed(asked);
       asked.page = page.get();
       asked.number = loop.frame;
       for (const Unanswered& question : questions)
         if (question.awaitsReply && question.asked.parameters.dump() == asked.parameters.dump() && sameAs(asked)(question))
           asked.number = question.asked.number;
       std::erase_if(questions, [&](const Unanswered& question) { return !question.awaitsReply && sameAs(asked)(question); });
     }},
    {handReply,
     [](const Asked& asked, const Json& reply) {
       tellLoss(asked, reply);
       std::erase_if(questions, sameAs(asked));
       const Ref<UIView> page = pageOf(asked);
       if (!page) {
         isAnswered(asked);
         const WhileHandled now{std::exchange(isGivenUp, asked.number <= givenUp)};
         return asked.then(reply);
       }
       noteAnswer(page);
       const Asking own{.page = page.get()};
       asked.then(reply);
     }},
    {asksAgain,
     [](const Asked& asked, const Json& reply, const std::string& why) {
       if (!pageOf(asked)) isAnswered(asked);
       return willAskAgain(asked, reply, why);
     }},
    {tellChosen,
     [](Tabs& tabs, int index) {
       const Ref<UIView> page = tabs.object().getAbove<UIView>();
       if (!page) return tabs.onChosen(index);
       giveUp(of(page));  // otherwise late replies for the last tab would be drawn into this one
       noteAnswer(page);
       const Asking own{.page = page.get()};
       tabs.onChosen(index);
     }},
};
static const bool repeatsQuestions = (loop.onEnd.add(forever(), [] { askAgain(); }), true);
