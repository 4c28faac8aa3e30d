/*
 * Holds at most one share offer and lets the player use it. offerShare stores it and raises
 * onShareOffer, on which the button on the main screen appears or goes. A tap opens the popup with
 * the offer's text and awards, while its picture is fetched separately. A successful share ends
 * the offer through offerShare(nullptr), which also raises onShareOver; after a failed one the
 * offer stays.
 */
#include "features/town/popups/TipShare.h"

#include "engine/core/answer.h"
#include "engine/core/log.h"
#include "engine/draw/painter.h"
#include "engine/io/http.h"
#include "features/town/hud/pieces.h"
#include "framework/DataPort.h"
#include "platform/BrimletSDK.h"
#include "services/Singleton.h"
#include "ui/screens.h"

DESCRIBE("ShareVO", town::ShareVO, void, id, info, awards, UrlGet, until);

namespace town {

static Ref<ShareVO> shareOffer;
static Event<> onShareOffer;

// The end itself already counts as over: with until 1000, the offer is over from server time 1000
// on.
bool ShareVO::ISOverTime() const { return until && until <= Singleton::curServerTime(); }

void offerShare(const Ref<ShareVO>& offer) {
  // Stored before the event, because ChangeData reads shareOffer and not an argument.
  shareOffer = offer;
  onShareOffer();
  if (!offer) onShareOver();
}

namespace {

class BtnShare : public Component {
 public:
  Ref<SceneObject> objShareBtn;
  void onCreate() override {
    onShareOffer.add(this, &BtnShare::ChangeData);
    // The offer may have been made before this button existed, and then its event was missed.
    ChangeData();
  }
  void onDestroy() override { offerShare(nullptr); }
  void ChangeData() { object().setActive(shareOffer && !shareOffer->ISOverTime()); }
  void OnClick() {
    if (shareOffer) tip()->TipShare(shareOffer);
  }
};

class FetchedPicture : public Box {
 public:
  Bitmap picture;
  void paint(Painter& to) override {
    // Scales the picture and adds it again only when the painter's age differs from that of the
    // last paint, not in each frame. The bitmap is kept for that.
    if (std::exchange(age, to.age) != to.age) {
      // An 800 by 400 picture gives w 640 and h 400, so 80 pixels go on the left and right. One of
      // 400 by 400 gives 400 by 250 and loses 75 above and below.
      const float w = std::min(float(picture.w), float(picture.h) * 1.6f), h = w / 1.6f;  // the middle of the picture, cut to 16:10
      sprite = to.add(resample(picture, {(float(picture.w) - w) / 2, (float(picture.h) - h) / 2, w, h}, 400, 250));
    }
    to.draw(sprite, at);
  }

 private:
  Sprite sprite;
  int age = -1;
};

class TipShare : public UIViewController<ShareVO> {
 public:
  Ref<SceneObject> imgLoad;
  Ref<Text> txtInfo;
  Ref<CellItemList> itemlist;
  Ref<Button> btnShare;

  void UpdateUINull() override {
    show(btnShare, false);
    show(imgLoad, false);
  }
  void UpdateUI() override {
    show(btnShare, true);
    // Hidden until SetSprite has a picture, so that an earlier offer's picture does not show with
    // this text.
    show(imgLoad, false);
    setText(txtInfo, Data()->info);
    itemlist->setData(Data()->awards);
    // Without an address the popup simply has no picture. The reply may have at most 4 MiB.
    if (!Data()->UrlGet.empty()) http(Data()->UrlGet, {.most = 4 << 20}, {this, &TipShare::SetSprite});
  }
  void OnClickShare() {
    // Captures nothing, because the answer may come after the popup has gone. It is kept with
    // forever() for the same reason.
    const auto shared = [](bool success, const Json& reply) {
      CloseUI("TipShare", true);
      if (!success) return tip()->ViewSys(say("Town/notShared"));
      offerShare(nullptr);
      if (reply.has("addWards")) tip()->ViewAwardList(reply["addWards"].text(), {}, {}, true);
    };
    BrimletSDK::Instance()->Share(Data()->id, "", Data()->info, Data()->UrlGet, {forever(), shared});
  }

 private:
  void SetSprite(const HttpRequest& reply) {
    // A failed request and data that cannot be decoded both end as an empty bitmap. The frame then
    // stays hidden, and sharing still works.
    Bitmap picture = reply.ok() ? decode(reply.body) : Bitmap();
    if (!picture) return logInfo("share picture: " + reply.error);
    // Removes the picture of an earlier fetch, or they would pile up in the frame.
    destroy(imgLoad->child("picture"));
    const Ref<FetchedPicture> shown = create("picture", imgLoad)->add<FetchedPicture>();
    shown->picture = std::move(picture);
    shown->wish.w = 400;
    shown->wish.h = 250;
    show(imgLoad, true);
  }
};

DESCRIBE("zelq.ui.tip.BtnShare", BtnShare, void, objShareBtn, OnClick);
DESCRIBE("zelq.ui.tip.TipShare", TipShare, ViewController, imgLoad, txtInfo, itemlist, btnShare, OnClickShare);

const WithMain shareButton{WithMain::running, [] { putOnHud<BtnShare>("Share"); }};
// Clears the offer without raising an event, so that it does not carry over into the next session.
const AtReentry forgetsOffer{[] { shareOffer = nullptr; }};
static const Answer awardsForget{forgetShare, [] { offerShare(nullptr); }};

}  // namespace
}  // namespace town
