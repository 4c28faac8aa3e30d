// The account's page, against the world's account service.
#include "features/account/CheckedField.h"
#include "login/forms.h"
#include "tests/game.h"

TEST_CASE("a named account changes its password, links a number by the code that was sent, and lets it go") {
  Game game({.level = 5});
  const auto fill = [&](const std::string& form, const std::vector<std::string>& values) {
    for (size_t at = 0; at < values.size(); ++at) game.play(format("type Account/{0}.{1}/input {2}", form, int(at), values[at]));
  };
  game.play("open Account"), game.play("wait Account/inputsRegister.0");
  fill("inputsRegister", {"aldwin", "oak-and-ash", "oak-and-ash"});
  game.play("click Account/togIsAgree"), game.play("click Account/OnClickAccountRegister");
  game.play("soon Your account = text Account/inputsRegister.0/reminder");

  game.play("click Account/tabController/2");
  fill("inputsChangePass", {"oak-and-ash", "elm-and-yew", "elm-and-yew"});
  game.play("click Account/OnChangePwd"), game.play("step 2");

  game.play("click Account/tabController/1");
  fill("inputsRegister2", {"13800138000"});
  game.play("click Account/btnCode");
  const std::string said = "the code for 13800138000 is ";
  std::string notes;
  for (int tries = 0; tries < 100 && notes.find(said) == std::string::npos; ++tries)
    game.play("step 0.2"), notes += game.play("server log");
  REQUIRE(notes.find(said) != std::string::npos);
  fill("inputsRegister2", {"13800138000", notes.substr(notes.find(said) + said.size(), 4)});
  game.play("click Account/OnClickAccountRegister2"), game.play("wait Account/OnClickAccountRegister22");
  CHECK(SDK::mobile == "13800138000");
  CHECK(account::storedPassword() == "elm-and-yew");  // which the service has just accepted

  game.play("click Account/OnClickAccountRegister22"), game.play("wait Account/OnClickAccountRegister2");
  CHECK(!SDK::hasMobile());
}
