#include "ui/views/renewal.h"

#include <algorithm>

#include "data/player/UserPort.h"
#include "engine/interface/screen.h"
#include "net/SocketController.h"
#include "net/refusal.h"
#include "services/newDay.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/tips/small.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewSwitcher.h"
#include "ui/views/shell.h"

static bool isBusy() {
  return screen.touching() || isTeach() || isLoadFight() || Tip_Block::isOn() || UIViewNoTouch::isOn() || SocketServer::isWaiting() ||
         UIViewLoader::busy();
}

namespace {
class Renewal : public Component {
 public:
  Callback<> ask;
  void onCreate() override {
    onNewDay.add(this, &Renewal::soon);
    UserPort::onRisen.add(this, &Renewal::soon);
  }
  void soon() {  // waits a moment, as the reply that causes this may not be read completely yet
    if (!waiting(&Renewal::renew)) after(.2, &Renewal::renew, Clock::real);
  }

 private:
  void renew() {
    const Ref<UIView> page = object().getAbove<UIView>();
    if (!page || page->viewState != ViewState::Show) return;                    // it renews itself as it opens
    if (page->object().active() && !object().active()) return;                  // a piece renews itself as its tab is chosen
    const bool isOver = &object() != &page->object() && object().child("dim");  // a popup that is a piece of the page
    if (!page->object().active() || !(isOver ? topView() == page : isUncoveredTopView(page)) || isBusy()) return soon();
    const Asking own{.page = page.get(), .unseen = true};
    const Callback<> now = ask;  // it may replace `ask`
    now();
  }
};
}  // namespace
DESCRIBE("Renewal", Renewal, void);

void renewSoon(const Component& piece) {
  Ref<Renewal> way = piece.object().get<Renewal>();
  const Ref<UIView> page = piece.object().getAbove<UIView>();
  if (!way && page) way = page->object().get<Renewal>();
  if (way) way->soon();
}

// push: its kind, or the request that it asks for, such as "Homeland.init". After a lost connection pushes may be missing, so the piece
// renews itself then, too.
void renewAt(Component& piece, std::string_view push) {
  SocketServer::handlers("local_connect").add(&piece, [&piece] { renewSoon(piece); });
  SocketServer::handlers("sig_boUser").add(&piece, [&piece, name = std::string(push)](const Json& told) {
    if (std::ranges::count(split(told["sigType"].text()), name) || told["api"] == name) renewSoon(piece);
  });
}

void renewBy(Component& piece, Callback<> ask) { piece.object().getOrAdd<Renewal>()->ask = std::move(ask); }
