// In a document, {asset: bundle/name} stands for a record, clip or template of its own. One name is always one object.
#pragma once
#include "engine/core/describe.h"
#include "engine/core/question.h"

inline bool isAssetReference(const Json& json) { return json.isObject() && json.size() == 1 && json["asset"].kind() == Json::string; }

extern Question<Ref<Object>(const std::string& path, const Type& type)> assetNamed;  // tells by itself what it doesn't find
