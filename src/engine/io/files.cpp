/*
 * Reads, replaces, links, lists and claims files with POSIX calls and std::filesystem, and turns
 * most failures into a FileError. writeFile() fills a new file beside the target and renames it
 * over the target. The functions for kept files build on that: writeKept() first gives the old
 * version a second name, and readKept() falls back to it. dataFile() and settingsFile() only work
 * out paths from environment variables and don't touch the disk.
 */
#include "engine/io/files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <sys/statvfs.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <thread>
#include <utility>

#include "engine/core/callback.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/io/hash.h"

namespace fs = std::filesystem;

static FileError fileError(const std::string& path, const char* what, int code) {
  // A used-up quota and a file beyond the size limit count as a full disk, too.
  const bool full = code == ENOSPC || code == EDQUOT || code == EFBIG;
  FileError error(full ? "there is no room left for " + path : path + " can't be " + what + ": " + std::strerror(code));
  error.full = full;
  return error;
}

namespace {
// Closes its handle at the end of the scope. Setting the handle to -1 takes it out of this
// object's care, as writeFile() and claimFile() do.
struct OpenFile {
  int handle;
  ~OpenFile() {
    if (handle >= 0) ::close(handle);
  }
};
}  // namespace

std::string readFile(const std::string& path) {
  const OpenFile file{::open(path.c_str(), O_RDONLY | O_CLOEXEC)};
  struct stat about;
  if (file.handle < 0 || ::fstat(file.handle, &about) != 0) throw fileError(path, "read", errno);
  std::string bytes;
  bytes.resize(size_t(about.st_size) + 1);  // one byte more, so that the end is found without growing
  size_t size = 0;
  // A file of 10 bytes gets a buffer of 11: the first read fills 10, the second returns 0 and ends
  // the loop.
  for (ssize_t got; (got = ::read(file.handle, bytes.data() + size, bytes.size() - size)) != 0;) {
    if (got < 0 && errno == EINTR) continue;
    if (got < 0) throw fileError(path, "read", errno);
    size += size_t(got);
    // Files in /proc report size 0, so their buffer grows from 1 to 2, 4, 8 and so on. It must
    // never be full at the next read, which would then return 0 and look like the end.
    if (size == bytes.size()) bytes.resize(size * 2);
  }
  bytes.resize(size);
  return bytes;
}

static void makeFolderOf(const std::string& path) {
  std::error_code error;
  if (const fs::path folder = fs::path(path).parent_path(); !folder.empty()) fs::create_directories(folder, error);
  if (error) throw fileError(path, "written", error.value());
}

void writeFile(const std::string& path, std::string_view bytes, bool secret) {
  makeFolderOf(path);
  const std::string beside = path + ".new";
  ::unlink(beside.c_str());  // left behind by a crash
  // The mode counts only when a file is created, so the file must be a new one for `secret` to
  // take effect.
  OpenFile file{::open(beside.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, secret ? 0600 : 0644)};
  if (file.handle < 0) throw fileError(path, "written", errno);
  const auto fail = [&] {
    // Kept first, because unlink() may change errno.
    const int code = errno;
    ::unlink(beside.c_str());
    throw fileError(path, "written", code);
  };
  while (!bytes.empty()) {
    const ssize_t put = ::write(file.handle, bytes.data(), bytes.size());
    // write() may take only a part of the bytes; the loop goes on with the rest.
    if (put >= 0) bytes.remove_prefix(size_t(put));
    else if (errno != EINTR) fail();
  }
  // The order matters: the bytes must be on the disk before the rename makes them the real file,
  // or a crash could leave an empty one. close() can still report an error, and the -1 keeps the
  // destructor from closing again.
  if (::fsync(file.handle) != 0 || ::close(std::exchange(file.handle, -1)) != 0 || std::rename(beside.c_str(), path.c_str()) != 0) fail();
}

bool isFile(const std::string& path) { return fileSize(path) >= 0; }

int64_t fileSize(const std::string& path) {
  struct stat about;
  // A folder gives -1 like a missing file, so isFile() is false for it.
  return ::stat(path.c_str(), &about) == 0 && S_ISREG(about.st_mode) ? about.st_size : -1;
}

std::vector<std::string> listFiles(const std::string& folder, bool below) {
  std::vector<std::string> names;
  std::error_code error;
  const auto add = [&](const fs::directory_entry& entry) {
    // An entry that disappears while the folder is being listed is left out and isn't an error.
    if (std::error_code gone; entry.is_regular_file(gone)) names.push_back(entry.path().lexically_relative(folder).string());
  };
  if (below)
    for (fs::recursive_directory_iterator at(folder, error), end; !error && at != end; at.increment(error)) add(*at);
  else
    for (fs::directory_iterator at(folder, error), end; !error && at != end; at.increment(error)) add(*at);
  // A missing folder gives an empty list.
  if (error && error.value() != ENOENT) throw fileError(folder, "listed", error.value());
  std::ranges::sort(names);
  return names;
}

void moveFile(const std::string& from, const std::string& to) {
  makeFolderOf(to);
  // rename() works only within one file system; a move to another disk throws.
  if (std::rename(from.c_str(), to.c_str()) != 0) throw fileError(from, ("moved to " + to).c_str(), errno);
}

void removeFile(const std::string& path) {
  std::error_code error;
  fs::remove_all(path, error);
  if (error) throw fileError(path, "removed", error.value());
}

bool linkFile(const std::string& path, const std::string& name) {
  // link() never replaces a file, so the name must be free first.
  removeFile(name);
  return ::link(path.c_str(), name.c_str()) == 0;
}

static std::string before(const std::string& path) { return path + ".before"; }

void writeKept(const std::string& path, std::string_view bytes, bool secret) {
  // A link is enough, without a copy: writeFile() doesn't write into the old file but puts a new
  // one in its place, so the second name keeps the old content. If the link can't be made, the
  // file is written all the same.
  linkFile(path, before(path));
  writeFile(path, bytes, secret);
}

void readKept(const std::string& path, const std::function<void(const std::string& file)>& read) {
  std::string why;
  const auto isRead = [&](const std::string& file) {
    try {
      read(file);
      return true;
    } catch (const std::exception& error) {
      why = error.what();
      return false;
    }
  };
  // If there is no file, `read` isn't called at all.
  if (!isFile(path) || isRead(path)) return;
  // `read` now runs a second time, so it must cope with whatever its failed first run left behind.
  const bool isKept = isFile(before(path)) && isRead(before(path));
  logError(path + " can't be read and is put aside as " + path + ".broken. " +
           (isKept ? "Its last copy is used instead: " : "It starts empty: ") + why);
  guarded("files", [&] {
    // With a kept version, the damaged file gets its second name by a link, and the next line
    // replaces it in one step, so the path is never without a file. Otherwise it is moved away,
    // and the next start finds nothing there.
    if (!isKept || !linkFile(path, path + ".broken")) moveFile(path, path + ".broken");
    if (isKept) moveFile(before(path), path);
  });
}

bool claimFile(const std::string& path, double seconds) {
  makeFolderOf(path);
  // O_CLOEXEC also keeps the claim out of programs that the game starts; with an inherited handle
  // they would hold it after the game has ended.
  OpenFile file{::open(path.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644)};
  if (file.handle < 0) throw fileError(path, "written", errno);
  const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
  while (::flock(file.handle, LOCK_EX | LOCK_NB) != 0) {
    if (errno != EWOULDBLOCK && errno != EINTR) throw fileError(path, "claimed", errno);
    // With 0 seconds there is just one try. The lock belongs to this handle, so a second claim in
    // the same process fails as well.
    if (std::chrono::steady_clock::now() >= end) return false;
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
  }
  file.handle = -1;  // stays open, and so claimed, until the process ends
  return true;
}

int64_t freeSpace(const std::string& folder) {
  struct statvfs about;
  // An absolute path lets the loop climb to the root, which is its own parent and ends the search.
  fs::path at = fs::absolute(folder);
  while (::statvfs(at.c_str(), &about) != 0) {  // a missing folder will be on the disk of its parent
    if (errno != ENOENT || at == at.parent_path()) throw fileError(folder, "measured", errno);
    at = at.parent_path();
  }
  return int64_t(about.f_bavail) * int64_t(about.f_frsize);
}

static std::string from(const char* variable) {
  const char* value = std::getenv(variable);
  return value ? value : "";
}

std::string dataFile(std::string_view name) {
  // Only a whole piece ".." is refused; "a..b" is an ordinary name.
  for (const std::string& piece : split(name, '/'))
    if (piece == "..") throw FileError(std::string(name) + " leads out of the player's own folder");
  // This folder is used as it is; "/wallmarch" is added only to the system's folders.
  std::string folder = from("WALLMARCH_DATA");
  if (folder.empty()) {
    if (folder = from("XDG_DATA_HOME"); folder.empty()) folder = from("HOME") + "/.local/share";
    folder += "/wallmarch";
  }
  return name.empty() ? folder : folder + "/" + std::string(name);
}

std::string settingsFile(std::string_view name) {
  std::string folder = from("XDG_CONFIG_HOME");
  if (folder.empty()) folder = (getenv("HOME") ? from("HOME") : ".") + "/.config";
  return folder + "/wallmarch/" + std::string(name);
}

std::string onceWritten(const std::string& path, std::string_view bytes) {
  if (isFile(path)) return readFile(path);
  const std::string beside = path + "." + guid();
  // The secret is complete under a name of its own before it appears at `path`, so no other
  // process can read half of it.
  writeFile(beside, bytes, true);
  // link() fails if `path` exists, so of several processes only the first succeeds. The others
  // find its file there and drop their own.
  if (::link(beside.c_str(), path.c_str()) == 0 || isFile(path)) removeFile(beside);
  else moveFile(beside, path);  // this disk doesn't support links
  // Read back, as the file may hold another process's secret and not these bytes.
  return readFile(path);
}
