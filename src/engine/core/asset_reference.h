// In JSON, {asset: bundle/name} refers to another asset, such as a record, clip or template. All references to it share one object.
#pragma once
#include "engine/core/describe.h"
#include "engine/core/question.h"

inline bool isAssetReference(const Json& json) { return json.isObject() && json.size() == 1 && json["asset"].kind() == Json::string; }

extern Question<Ref<Object>(const std::string& path, const Type& type)> assetNamed;  // logs what it can't find
