// Files: read whole, written whole or not at all. What goes wrong is told in one sentence with the file's name.
#pragma once
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

struct FileError : std::runtime_error {
  using std::runtime_error::runtime_error;
  bool full = false;  // no room left
};

std::string readFile(const std::string& path);
// Whoever reads it sees the old file or the new one, also after a crash or on a full disk. Makes the folders it needs.
void writeFile(const std::string& path, std::string_view bytes, bool secret = false);  // secret: nobody else on the machine may read it
bool isFile(const std::string& path);
int64_t fileSize(const std::string& path);  // -1: not there
std::vector<std::string> listFiles(const std::string& folder,
                                   bool below = false);         // by name, without folders; below: with those in them, as "a/b.png"
void moveFile(const std::string& from, const std::string& to);  // in place of what is there
void removeFile(const std::string& path);                       // a folder with all that is in it; nothing there is no error
// Gives the file a second name, in place of what bore it. False: there is no such file, or this disk knows no links.
bool linkFile(const std::string& path, const std::string& name);

// For what nobody could tell again: the version before it stays beside it. Where a disk has spoiled the file, so that "read" throws, it is
// put aside, which is logged, and that one is read.
void writeKept(const std::string& path, std::string_view bytes, bool secret = false);
void readKept(const std::string& path, const std::function<void(const std::string& file)>& read);

// Takes a file that only one process can have, for as long as that lives. False: another has had it all the time.
bool claimFile(const std::string& path, double seconds = 0);
int64_t freeSpace(const std::string& folder);  // bytes that the player may still use

// A file of the player's own: in WALLMARCH_DATA, else where his system keeps such things. "" is the folder itself.
std::string dataFile(std::string_view name = "");

// One that all his games share, whichever folders his players lie in: in ~/.config/wallmarch, unless XDG_CONFIG_HOME says another.
std::string settingsFile(std::string_view name);
// A secret that is made once: of several who begin side by side the first one's counts. Answers the one that counts.
std::string onceWritten(const std::string& path, std::string_view bytes);
