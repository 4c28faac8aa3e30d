// Searches in lists of records:   anyWhere(heroes, [](const User_pet& hero) { return hero.lv > 0; })
#pragma once
#include "engine/core/records.h"

template <class T, class Rule> Ref<T> firstWhere(const List<T>& all, Rule rule) {
  for (const Ref<Object>& each : all.all)
    if (T& record = static_cast<T&>(*each); rule(record)) return &record;
  return nullptr;
}

template <class T, class Rule> bool anyWhere(const List<T>& all, Rule rule) { return bool(firstWhere(all, rule)); }
