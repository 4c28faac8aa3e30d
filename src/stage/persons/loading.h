// Loads models, mounts, portraits and dresses from their bundles.
#pragma once
#include "engine/core/question.h"
#include "engine/scene/scene.h"

namespace models {
struct Source {
  std::string bundle, asset;
  std::string group = {};              // keeps the bundles loaded; empty: a new group
  std::vector<std::string> also = {};  // loaded with it, if they exist
};
using Fetched = Callback<const Ref<Object>&>;

bool exists(const std::string& bundle);

// Both return the group, and call back in a later frame; null: no such asset. The receiver has to release the group.
// If the receiver is gone or there is no asset, a new group is released here.
std::string fetch(Source source, const Type& type, Fetched then);
std::string instance(Source source, const Ref<SceneObject>& parent, Callback<const Ref<SceneObject>&, const std::string&> then);

void release(const std::string& group);

// By default, both use the published bundles. Tests answer with the packed content instead.
extern Question<bool(const std::string& bundle)> hasBundle;
extern Question<void(const Source& source, const Type& type, Fetched then)> load;
}  // namespace models
