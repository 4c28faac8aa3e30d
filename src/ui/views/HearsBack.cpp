/*
 * Keeps a list of the listeners and picks the shown one that is drawn last.
 */
#include "ui/views/HearsBack.h"

#include "engine/interface/box.h"
#include "ui/views/UIController.h"

DESCRIBE("HearsBack", HearsBack, void);

static std::vector<Ref<HearsBack>> backListeners;

void HearsBack::onCreate() {
  // Destroyed listeners leave null entries behind; they are swept out here, and top() skips those
  // that remain.
  std::erase(backListeners, nullptr);
  backListeners.push_back(this);
}
Ref<HearsBack> HearsBack::top() {
  Ref<HearsBack> top;
  for (const Ref<HearsBack>& each : backListeners)
    if (each && each->object().box && each->object().box->reallyShown() &&
        (!top || drawingOrder(each->object()) > drawingOrder(top->object())))
      top = each;
  return top;
}
