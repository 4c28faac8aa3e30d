// Checks references ({asset: bundle/name}) in documents. With a document's bundle, the game also loads the bundles that it refers to, and
// the pictures of a figure that has a bundle of its own. Pictures of figures that share a bundle load when they are shown.
#include "engine/core/asset_reference.h"
#include "tools/pack/pack.h"

template <class Visit> static void eachMap(const Json& json, Visit visit) {
  if (json.isObject()) visit(json);
  for (const Json::Pair& member : json.members()) eachMap(member.second, visit);
  for (const Json& item : json.items()) eachMap(item, visit);
}

void Content::linkAssets() {
  std::map<std::string, std::string> homes;
  for (const auto& [bundle, pieces] : bundles)
    for (const Piece& piece : pieces) {
      homes.emplace(lower(bundle == packageBundle ? piece.name : bundle + "/" + piece.name), bundle);
      if (bundle.ends_with("/" + lower(piece.name))) homes.emplace(bundle, bundle);
    }
  for (const auto& [name, pieces] : bundles)
    for (const Piece& piece : pieces) {
      if (piece.type != "view" && piece.type != "template" && piece.type != "data") continue;
      const std::string& bundle = name;
      const auto need = [&](const std::string& path) {
        const auto home = homes.find(lower(path));
        if (home == homes.end()) return wrong("", 0, format("{0}/{1} refers to {2}, which no bundle has", bundle, piece.name, path));
        if (home->second != bundle && home->second != packageBundle) needs[bundle].insert(home->second);
      };
      eachMap(Json::parse(piece.bytes), [&](const Json& map) {
        if (isAssetReference(map)) need(map["asset"].str());
        if (const std::string& art = map["Skeleton"]["art"].str(); !art.empty() && bundle.ends_with("/" + lower(piece.name))) {
          need("units/" + art);
          need("foes/" + art);
        }
      });
    }
}
