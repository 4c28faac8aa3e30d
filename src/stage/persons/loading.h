// How every model, mount, portrait and dress comes out of its bundle.
#pragma once
#include "engine/core/question.h"
#include "engine/scene/scene.h"

namespace models {
struct Source {
  std::string bundle, asset;
  std::string group = {};              // holds the bundles; none: a new one
  std::vector<std::string> also = {};  // loaded with it, where there are such
};
using Fetched = Callback<const Ref<Object>&>;

bool exists(const std::string& bundle);

// Both answer in a later frame, with nothing where there is no such asset. Whoever is given something lets go of its group;
// when he is gone by then, or there is nothing, that is done here. They return the group.
std::string fetch(Source source, const Type& type, Fetched then);
std::string instance(Source source, const Ref<SceneObject>& parent, Callback<const Ref<SceneObject>&, const std::string&> then);

void release(const std::string& group);

// The game's bundles, unless a tool without them answers otherwise.
extern Question<bool(const std::string& bundle)> hasBundle;
extern Question<void(const Source& source, const Type& type, Fetched then)> load;
}  // namespace models
