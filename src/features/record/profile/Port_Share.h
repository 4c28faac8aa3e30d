// Receives the server's offer of a reward for sharing, at most one a day. The town gets a copy, which its button and popup show.
#pragma once
#include "data/general.h"
#include "framework/DataBind.h"
#include "net/api.h"

struct ShareOffer : Object {
  static constexpr int TimeRect = 14;  // seconds; an offer lasts one second longer
  int id = 0, sid = 0;
  std::string v, urlPf;
  int64_t addTime = 0;
  Ref<Base_share> BaseData() const;
  std::string UrlGet() const;  // the picture's address
};

class Port_Share : public ClassDataBind {
 public:
  Reactive<Ref<ShareOffer>> SharePortVO;  // null: no offer

  Port_Share();
  void Reset() override {
    SharePortVO(nullptr);
    reactiveData.force();
  }
  void HandlerShareVO(const Json& jd);
  void DeleteShareVO();
  // callBack gets the reply and the parameters that were sent.
  void ToApiShare(const Json& jd, int id, bool isShowAward, Callback<const Json&, const Json&> callBack);
};
