// A cell of the manor that the game doesn't use yet.
#include "spare/manor/ManorEquipShopResCell.h"
#include "tests/stage.h"
#include "ui/views/templates.h"

TEST_CASE("a recipe shows its level and stars, and a tap makes it") {
  Stage stage;
  const auto cell = putPart<manor::ManorEquipShopResCell>(container(Layer::Front));
  Base_homeland_manufacturing recipe;
  recipe.equip_type = 2;
  recipe.star = 3;
  recipe.equip_lv = "7";
  int made = 0;
  // The callback belongs to the cell and merely counts, so a tap can be checked without a server.
  cell->SetData(recipe, {cell.get(), [&made] { ++made; }});
  stage.wait(.1);
  CHECK(cell->txtLv->text == "Lv 7");
  CHECK(cell->arrStar->have == 3);
  // Calls the button's handler directly, so the result doesn't depend on where the cell lies on
  // the screen.
  cell->object().get<Button>()->onClick();
  CHECK(made == 1);
  CHECK(takeErrors().empty());
}
