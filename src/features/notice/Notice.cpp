// The day's news. It opens by the cover's button, and in the first town after the login unless the player has hidden it for today.
#include <algorithm>

#include "engine/io/prefs.h"
#include "framework/PortLine.h"
#include "services/GamePrefs.h"
#include "services/GameVO.h"
#include "shell/MainController.h"
#include "ui/screens.h"
#include "ui/tips/chain.h"
#include "ui/views/UIController.h"
#include "ui/views/UIViewManager.h"
#include "ui/views/UIViewSwitcher.h"

namespace {

struct Base_notice : Object {
  int id = 0, starttime = 0, endtime = 0, time = 0;
  std::string gmtitle, title, content;
};
DESCRIBE("base_notice", Base_notice, void, id, starttime, endtime, gmtitle, title, content, time);

struct NoticePort : Port {
  Ref<Base_notice> baseNotice;
  void Load(const Json& reply) {
    // A reply without this key leaves the news loaded earlier in place instead of clearing it.
    if (!reply.has("baseNotice")) return;
    // Starts from a fresh record, so nothing of the previous news is carried over when a reply
    // omits a field.
    baseNotice = make<Base_notice>();
    fill(*baseNotice, reply["baseNotice"]);
  }
};
DESCRIBE("NoticePort", NoticePort, Port, Load);
PORT(NoticePort, {105, "notice", "Load"});

std::string without(std::string text, std::string_view tag) {
  // After an erase the search resumes at the gap, so tags in a row all go. `tag` must not be
  // empty: it would be found at every position and the loop would not end.
  for (size_t at = 0; (at = text.find(tag, at)) != std::string::npos;) text.erase(at, tag.size());
  return text;
}

class Notice : public UIViewController<> {
 public:
  Ref<Text> titleText, content;
  Ref<Toggle> showToggle;

  void OnBeforeShow() override {
    holdBack(*this);
    // The tick starts off until onClickHide() has stored a 1.
    showToggle->on = prefs().get(GamePrefs::NoticeShow(), 0) != 0;
    ShowNotice();
  }
  void ShowNotice() {
    const Ref<Base_notice> news = port<NoticePort>()->baseNotice;
    if (!news) return;
    setText(titleText, news->title);
    std::string words = news->content;
    for (const char* tag : {"<p>", "</p>", "<br />"}) words = without(words, tag);
    for (char& c : words) c = c == '[' ? '<' : c == ']' ? '>' : c;
    // Has to follow the swap of brackets, as "[u]" turns into "<u>" there: "<p>[u]Hi[/u]</p>"
    // becomes "[u]Hi[/u]", then "<u>Hi</u>", then "Hi".
    for (const char* tag : {"<u>", "</u>"}) words = without(words, tag);
    setText(content, words);
  }
  void onClickHide() {
    prefs().set(GamePrefs::NoticeShow(), int(showToggle->isOn()));
    CloseUI("Notice", true);
  }
  void OnClickBack() { onClickHide(); }  // saves the tick, too
};
DESCRIBE("zelq.ui.notice.Notice", Notice, ViewController, titleText, content, showToggle, onClickHide, OnClickBack);

// Shows the news once no other popup greets the player, and no page is open.
void showWhenAlone() {
  const bool greets = PopupHold::any() || UIViewLoader::busy() || UIViewManager::HasPanelActiv("TipTitle") ||
                      std::ranges::any_of(TipPort::listViewArr, &UIViewManager::HasPanelActiv);
  // While something else is in view, the check repeats a second later. Once the way is free, the
  // flag is cleared by being read, so the news opens once, and a filled listShowViewKey uses up
  // that chance too.
  if (greets || topView()) MainController::instance->after(1, [] { showWhenAlone(); });
  else if (std::exchange(GameVO::isShowNotes, false) && TipPort::listShowViewKey.empty())
    OpenUI("Notice", {.parent = container(Layer::Front), .isAdd = true});
}

const WithMain news{WithMain::there, [] {
                      if (!isTeach() && GameVO::isShowNotes) showWhenAlone();
                    }};

}  // namespace
