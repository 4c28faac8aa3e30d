// Searches in records of stages.
#pragma once
#include "data/search.h"
#include "data/stages/Stage.h"

template <class T, class Rule> List<T> allWhere(const List<T>& all, Rule rule) {
  List<T> found;
  for (const Ref<T> each : all)
    if (rule(*each)) found.add(each);
  return found;
}

// Returns the record with the greatest place. Among equals it is the first.
template <class T, class Place> Ref<T> furthestOf(const List<T>& all, Place place) {
  Ref<T> furthest;
  for (const Ref<T> each : all)
    if (!furthest || place(*each) > place(*furthest)) furthest = each;
  return furthest;
}

template <class T> int starsOf(const List<T>& stages) {
  int stars = 0;
  for (const Ref<T> stage : stages) stars += stage->starNum;
  return stars;
}

// Returns each kind of enemy once, bosses last.
inline std::vector<Ref<FightEnemy>> enemiesOf(const StageRow& row) {
  const Ref<Base_fight> battle = row.fData();
  if (!battle || battle->jData()->listFights.empty()) return {};
  return battle->jData()->listFights[0]->enemiesToShow();
}
