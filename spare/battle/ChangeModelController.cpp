#include "battle/objects/FightDataVo.h"
#include "battle/units/Character.h"

namespace {

// Of a fighter's alternative models it shows the one that is named like his skin, as soon as he has his record.
class ChangeModelController : public Component {
 public:
  std::vector<Ref<SceneObject>> trans;

  void onStart() override { character = object().getBelow<Character>(); }
  void onUpdate() override { Change(); }

  void Change() {
    if (isChange || !character || !character->FightRoleVo()) return;
    isChange = true;
    SetTrans(character->FightRoleVo()->spineSkin);
  }

  void SetTrans(const std::string& name) {
    const auto named = [&](const Ref<SceneObject>& model) { return model && model->name == name; };
    if (name.empty() || std::ranges::none_of(trans, named)) return;
    for (const Ref<SceneObject>& model : trans)
      if (named(model) || model.get() != &object()) show(model, named(model));
  }

 private:
  Ref<Character> character;
  bool isChange = false;
};
DESCRIBE("M.Battle.ChangeModelController", ChangeModelController, Component, trans, Change, SetTrans);

}  // namespace
