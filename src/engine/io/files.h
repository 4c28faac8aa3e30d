// Reads and writes whole files. If writing fails, the old file stays as it was. Errors are a sentence with the file's name.
#pragma once
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

struct FileError : std::runtime_error {
  using std::runtime_error::runtime_error;
  bool full = false;  // the disk is full
};

std::string readFile(const std::string& path);
// Replaces a file in one step: even after a crash or on a full disk, it is either the old one or the new one. Creates missing folders.
void writeFile(const std::string& path, std::string_view bytes, bool secret = false);  // secret: only this user may read it
bool isFile(const std::string& path);
int64_t fileSize(const std::string& path);  // -1: not there
// Returns sorted names, without folders. below: also those of files in subfolders, as "a/b.png".
std::vector<std::string> listFiles(const std::string& folder, bool below = false);
void moveFile(const std::string& from, const std::string& to);  // replaces a file that is there
void removeFile(const std::string& path);                       // a folder, too, with everything in it; does nothing if it isn't there
// Gives a file a second name. If another file has that name, it is removed. False: there is no such file, or the disk doesn't support
// links.
bool linkFile(const std::string& path, const std::string& name);

// For files that nobody could restore. writeKept also keeps the previous version. If `read` throws, because the disk has damaged the file,
// readKept logs that, sets the file aside, and reads the previous version.
void writeKept(const std::string& path, std::string_view bytes, bool secret = false);
void readKept(const std::string& path, const std::function<void(const std::string& file)>& read);

// Claims a file for this process, until the process ends. Waits for up to this many seconds. False: another process still has it.
bool claimFile(const std::string& path, double seconds = 0);
int64_t freeSpace(const std::string& folder);  // in bytes, for this user

// Returns the path of a file in the player's own folder: WALLMARCH_DATA, else "wallmarch" in the system's data folder (~/.local/share). "":
// the folder itself.
std::string dataFile(std::string_view name = "");

// Returns the path of a file that all games of this user share, whatever WALLMARCH_DATA is. It is in ~/.config/wallmarch, unless
// XDG_CONFIG_HOME names another folder.
std::string settingsFile(std::string_view name);
// Writes a secret if the file doesn't exist yet, and returns what the file contains. If several processes write at once, the first one's
// secret stays.
std::string onceWritten(const std::string& path, std::string_view bytes);
