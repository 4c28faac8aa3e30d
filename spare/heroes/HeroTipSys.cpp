/*
 * Shows a line of text and closes itself after two seconds; Reset exchanges the text and starts
 * the time anew.
 */
#include "ui/screens.h"

namespace heroes {
namespace {

// One line that goes by itself.
class HeroTipSys : public ViewController {
 public:
  Ref<Text> txtContent;
  void OnBeforeShow() override { Reset(GetPinelineData().json.str()); }
  void Reset(const std::string& content) {
    setText(txtContent, content);
    // Otherwise the timer of the previous text would close the new one too early.
    cancel(&HeroTipSys::leave);
    after(2, &HeroTipSys::leave, Clock::real);
  }

 private:
  void leave() { CloseUI("HeroTipSys"); }
};
DESCRIBE("zelq.ui.hero.HeroTipSys", HeroTipSys, ViewController, txtContent);

}  // namespace
}  // namespace heroes
