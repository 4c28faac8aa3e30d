/*
 * Serves pictures from two folders: their indexes are read once into one map, and the installed
 * callbacks look names up there, reading a picture's bytes from disk at each request.
 */
#include <map>

#include "engine/core/callback.h"
#include "engine/core/log.h"
#include "engine/draw/pictures.h"
#include "engine/io/files.h"

struct FolderPicture {
  Json about;
  std::string file;
};
static std::map<std::string, FolderPicture, std::less<>> folderPictures;

static void addFolder(const std::string& folder, const char* index, const std::string& before) {
  const std::string path = format("{0}/{1}", folder, index);
  if (!isFile(path)) return logWarning(format("no pictures: {0} is missing (tools/art/prepare.sh makes the art)", path));
  guarded(index, [&] {
    const Json all = Json::parse(readFile(path));
    for (const auto& [name, entry] : all.members()) {
      if (!entry.has("file")) continue;
      Json about = entry.copy();
      // The kind is what precedes the first slash, so "symbols/coin" gives "symbols"; a name
      // without a slash is its own kind. The prefix in `before` doesn't count.
      about.set("kind", name.substr(0, name.find('/')));
      folderPictures[before + name] = {about, format("{0}/{1}", folder, entry["file"].str())};
    }
  });
}

void usePictureFolder(const std::string& art, const std::string& kit) {
  // Destroys the descriptions that pictureAbout has handed out as pointers into this map, so none
  // may be kept across this call.
  folderPictures.clear();
  addFolder(art, "index.json", "");
  addFolder(kit, "kit.json", "kit/");
  pictureAbout = [](std::string_view name) -> const Json* {
    const auto found = folderPictures.find(name);
    return found == folderPictures.end() ? nullptr : &found->second.about;
  };
  pictureBytes = [](std::string_view name) {
    const auto found = folderPictures.find(name);
    return found == folderPictures.end() ? std::string() : readFile(found->second.file);
  };
}
