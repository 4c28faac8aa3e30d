// Packs patches, which correct the game without a new version. They are signed with the makers' key, whose public half ships with the
// application.
#include <exception>

#include "engine/io/files.h"
#include "engine/patch/patch.h"
#include "tools/pack/pack.h"

void Content::readPatches() {
  const SigningKeys keys = makersKeys(options.key);
  add(packageBundle, {{{"Data/Hotfix", "data", {}}, Json{{"openKey", base64(keys.open)}}.dump()}, ""});
  for (const std::string& file : files("patches", ".lua")) {
    const std::string name = file.substr(8), bytes = signPatch(readFile(options.content + "/" + file), keys.secret);
    try {
      loadPatch(name, bytes, keys.open);
      unloadPatch(name);
    } catch (const std::exception& error) {
      wrong(file, 1, error.what());
    }
    add("hotfix", {{{name, "text", {}}, bytes}, ""});
  }
}
