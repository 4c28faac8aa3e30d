/*
 * Keeps copies of a hidden template beside it and makes only those that are lacking.
 */
#include "ui/lists/showList.h"

std::vector<Ref<SceneObject>> copiesOf(const Ref<SceneObject>& original, int count) {
  std::vector<Ref<SceneObject>> copies;
  if (!original || !original->parent()) return copies;
  show(original, false);
  const std::string name = original->name + "(Clone)";
  // Copies from earlier calls are recognised by their name alone, so they mustn't be renamed.
  for (SceneObject* sibling : original->parent()->children())
    if (sibling->name == name) copies.push_back(sibling);
  while (std::ssize(copies) < count) {
    const Ref<SceneObject> copy = instantiate(original, original->parent());
    copy->setIndex(copies.empty() ? original->index() : copies.back()->index() + 1);  // before the template, so that copies count from 0
    copies.push_back(copy);
  }
  // With 5 copies and a count of 3, the last two are hidden and left out of the result, but stay
  // for later calls.
  for (int i = 0; i < std::ssize(copies); ++i) show(copies[size_t(i)], i < count);
  copies.resize(size_t(std::max(count, 0)));
  return copies;
}
