// A temporary folder, deleted with this object. folder / "save" is a path in it.
#pragma once
#include <cstdlib>

#include "engine/io/files.h"

struct Folder {
  Folder() {
    char name[] = "/tmp/wallmarch_test.XXXXXX";
    path = ::mkdtemp(name);
  }
  ~Folder() { removeFile(path); }
  std::string operator/(std::string_view name) const { return path + "/" + std::string(name); }
  std::string path;
};
