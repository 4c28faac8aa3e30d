// Patches mend the game without a new version of it. They are signed with the makers' key, whose open half ships inside the application.
#include <exception>

#include "engine/io/files.h"
#include "engine/io/hash.h"
#include "engine/patch/patch.h"
#include "tools/pack/pack.h"

void Content::readPatches() {
  const std::vector<std::string> patches = files("patches", ".lua");
  if (options.key.empty()) {
    if (!patches.empty()) wrong(patches[0], 1, "patches are signed: pack --key FILE");
    return;
  }
  if (!isFile(options.key)) writeFile(options.key, base64(randomBytes(32)), true);
  const SigningKeys keys = makeSigningKeys(fromBase64(readFile(options.key)));
  add(packageBundle, {{{"Data/Hotfix", "data", {}}, Json{{"openKey", base64(keys.open)}}.dump()}, ""});
  for (const std::string& file : patches) {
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
