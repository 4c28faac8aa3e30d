#include "features/friends/cards/card.h"

#include "features/friends/openings.h"
#include "features/town/popups/TipMenu.h"
#include "stage/camera/CameraMoveByDrag.h"

DESCRIBE("zelq.ui.tip.TipUserInfoVo", TipUserInfoVo, void, uid, name, urlPic, fight, data);
DESCRIBE("zelq.ui.tip.TipUserInfoCityVo", TipUserInfoCityVo, void, uid, name, urlPic, vip, lv);
DESCRIBE("zelq.ui.tip.TipUserInfoEdgeOpenVO", TipUserInfoEdgeOpenVO, void, jd, index);
DESCRIBE_ENUM("SocialJumpType", SocialJumpType, NOT, ADDFRIEND, NOTICE, FLOWERRECOEDONE, FLOWERRECOEDTWO);

namespace friends {

void whisperTo(const std::string& uid) {
  if (town::social::privateChat) town::social::privateChat(uid, {}, {});
}

void letTheTownPick() {
  if (CameraPlayerInfo::Instance) CameraPlayerInfo::Instance->isClick = true;
}

std::string wornHead(const Json& card) {
  for (const Json& each : card["dresses"].items())
    if (const Ref<User_dress> dress = make<User_dress>(each); dress->isequip) return dress->BaseDress() ? dress->BaseDress()->head : "";
  return "";
}

}  // namespace friends
