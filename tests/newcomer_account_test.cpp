// The account page, with the server's account service.
#include "engine/io/files.h"
#include "engine/world/camera.h"
#include "features/account/CheckedField.h"
#include "features/account/screenshots.h"
#include "login/forms.h"
#include "spare/account/ScreenShots.h"
#include "tests/game.h"

TEST_CASE("a named account changes its password, and links and unlinks a phone number by code") {
  Game game({.level = 5});
  // Types values[n] into the input numbered n of the form, so the order of the list must be the
  // order of the fields on the page.
  const auto fill = [&](const std::string& form, const std::vector<std::string>& values) {
    for (size_t at = 0; at < values.size(); ++at) game.play(format("type Account/{0}.{1}/input {2}", form, int(at), values[at]));
  };
  game.play("open Account");
  game.play("wait Account/inputsRegister.0");
  fill("inputsRegister", {"aldwin", "oak-and-ash", "oak-and-ash"});
  game.play("click Account/togIsAgree");
  game.play("click Account/OnClickAccountRegister");
  game.play("soon Your account = text Account/inputsRegister.0/reminder");

  game.play("click Account/tabController/2");
  fill("inputsChangePass", {"oak-and-ash", "elm-and-yew", "elm-and-yew"});
  game.play("click Account/OnChangePwd");
  game.play("step 2");

  game.play("click Account/tabController/1");
  fill("inputsRegister2", {"13800138000"});
  // Presses a button that sends a code and returns that code. The server's log is gathered in
  // notes until the phrase with the phone number turns up, for at most 100 short steps, so a code
  // that never comes fails the REQUIRE instead of hanging the test. If the phrase occurs more than
  // once, the four characters behind the last one count.
  const auto codeAfter = [&](const std::string& button) {
    const std::string said = "the code for 13800138000 is ";
    game.play("click Account/" + button);
    game.play("step 1");
    std::string notes;
    for (int tries = 0; tries < 100 && notes.find(said) == std::string::npos; ++tries) {
      game.play("step 0.2");
      notes += game.play("server log");
    }
    REQUIRE(notes.find(said) != std::string::npos);
    return notes.substr(notes.rfind(said) + said.size(), 4);
  };
  // codeAfter presses its button while this list is still being built, so the number has to be in
  // the form already; that is why it was typed alone before.
  fill("inputsRegister2", {"13800138000", codeAfter("btnCode")});
  game.play("click Account/OnClickAccountRegister2");
  game.play("wait Account/OnClickAccountRegister22");
  CHECK(SDK::mobile == "13800138000");
  CHECK(account::storedPassword() == "elm-and-yew");  // as changed above

  game.play("type Account/boundMobileInputs.1/input " + codeAfter("btnCodeBound"));
  game.play("click Account/OnClickAccountRegister22");
  game.play("wait Account/OnClickAccountRegister2");
  CHECK(!SDK::hasMobile());
}

TEST_CASE("a picture of the screen has the game's name in its corner, and a camera's picture has no interface") {
  Game game({.level = 15});
  const auto pixel = [](const Bitmap& picture, int x, int y) {
    // Compares three of a pixel's four bytes and leaves out the fourth. In a picture 1280 wide,
    // the pixel (640, 710) begins at byte (710 * 1280 + 640) * 4 = 3637760.
    return std::vector(&picture.pixels[size_t(y * picture.w + x) * 4], &picture.pixels[size_t(y * picture.w + x) * 4 + 3]);
  };
  const Bitmap town = game.drive.shoot(), land = account::ScreenShots::CaptureByCamera(*Camera::main(), {0, 0, 1280, 720});
  CHECK(pixel(land, 640, 710) != pixel(town, 640, 710));  // only the town's picture has the buttons there
  // Two distant points must differ, so one flat colour can't pass for a picture of the land.
  CHECK(pixel(land, 640, 710) != pixel(land, 640, 250));

  game.play("open ChangeMainRole");
  game.play("wait ChangeMainRole/photo/btnShare");
  game.play("step 1");
  const Bitmap plain = game.drive.shoot();
  game.play("click ChangeMainRole/photo/btnShare");
  game.play("wait TipSys");
  const Bitmap saved = decode(readFile(dataFile("GamePhoto/share.png")));
  REQUIRE(saved.w == plain.w);
  int marked = 0;
  // Looks along a single row through the corner, 240 columns wide.
  for (int x = 1010; x < 1250; ++x) marked += pixel(saved, x, 55) != pixel(plain, x, 55);
  CHECK(marked > 50);
  CHECK(pixel(saved, 200, 300) == pixel(plain, 200, 300));
}
