/*
 * Each marked popup waits for the new day and then runs close(), which sweeps through the open
 * views with closePriceQuestions() and shows one tip if anything was closed. The sweep can also be
 * called by itself, and then no tip comes.
 */
#include "ui/views/EndsWithDay.h"

#include "services/Language.h"
#include "services/newDay.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/tips/TipPort.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/shell.h"

namespace {

class EndsWithDay : public Component {
 public:
  bool does = true;
  void onCreate() override {
    onNewDay.add(this, [this] { after(0, &EndsWithDay::close, Clock::real); });
  }
  // Nothing closes in lessons and fights, or before the player is in the town.
  void close() {
    const Ref<UIView> popup = object().get<UIView>();
    if (!does || isTeach() || !mainThere() || popup->viewState == ViewState::Hide) return;
    // A popup that is still moving, or inactive without being hidden, is looked at again every .2
    // seconds until it stands or hides.
    if (!popup->object().active() || popup->viewState != ViewState::Show) return void(after(.2, &EndsWithDay::close, Clock::real));
    if (closePriceQuestions()) tip()->ViewSys(say("Popups/newDay"));
  }
};

}  // namespace
DESCRIBE("EndsWithDay", EndsWithDay, void);

void endsWithDay(Component& popup, bool does) { popup.object().getOrAdd<EndsWithDay>()->does = does; }

bool closePriceQuestions() {
  const Ref<UIViewManager> manager = UIViewManager::safeInstance();
  bool any = false;
  // Goes through a copy, since a view that closes may change managedViews during the loop.
  for (const Ref<UIView>& view : manager ? std::vector(manager->managedViews) : std::vector<Ref<UIView>>()) {
    if (!view || !view->object().active() || view->viewState != ViewState::Show) continue;
    if (const Ref<EndsWithDay> question = view->object().get<EndsWithDay>(); question && question->does) {
      view->clickBackFunc.evt();
      any = true;
    }
  }
  return any;
}
