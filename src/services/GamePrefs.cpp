#include "services/GamePrefs.h"

#include "engine/io/prefs.h"
#include "engine/io/secrets.h"

std::string GamePrefs::secret(const std::string& key) {
  if (prefs().has(key)) {
    secrets().set(key, prefs().get(key));
    prefs().remove(key);
    prefs().save();
  }
  return secrets().get(key);
}
