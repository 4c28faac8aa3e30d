#include "assets/Download.h"

#include <algorithm>
#include <filesystem>
#include <map>

#include "engine/core/text.h"
#include "engine/io/files.h"

namespace fs = std::filesystem;

bool isPlainName(std::string_view name) {
  if (name.empty() || name.find_first_of(std::string_view("\\:\0", 3)) != std::string_view::npos) return false;
  return std::ranges::none_of(splitAll(name, "/"), [](const std::string& step) { return step.empty() || step == "." || step == ".."; });
}

// --- the cache

std::string DownloadCache::root() { return dataFile("bundles"); }
bool DownloadCache::has(const std::string& name, const std::string& version) { return !version.empty() && isFile(file(name, version)); }

void DownloadCache::clearOthers(const std::string& name, const std::string& version) {
  std::error_code error;
  for (const fs::directory_entry& entry : fs::directory_iterator(root() + "/" + name, error)) {
    const std::string other = entry.path().filename();
    if (other != version && other.size() == 32 && other.find_first_not_of("0123456789abcdef") == std::string::npos)
      fs::remove_all(entry.path(), error);
  }
}

int64_t DownloadCache::used() {
  int64_t bytes = 0;
  std::error_code error;
  for (fs::recursive_directory_iterator at(root(), error), end; !error && at != end; at.increment(error))
    if (at->is_regular_file(error)) bytes += int64_t(at->file_size(error));
  return bytes;
}

// --- one download

// Finishes a download after its last byte: checks the file and moves it into place. Returns the error, or "". "!" before the error means a
// damaged file. It runs in another thread, so it uses copies only.
static std::string settle(const std::string& from, const std::string& part, const std::string& path, const std::string& inside,
                          const std::string& md5) {
  try {
    if (!from.empty()) {  // the source is a local file
      fs::create_directories(fs::path(part).parent_path());
      fs::copy_file(from, part, fs::copy_options::overwrite_existing);
    }
    if (!md5.empty() && md5OfFile(part) != md5) {
      removeFile(part);
      return "!what arrived isn't what was asked for";
    }
    const fs::path folder = fs::path(path).parent_path();
    const std::string home = fs::weakly_canonical(inside), place = fs::weakly_canonical(folder);
    if (!place.starts_with(home + "/")) return "it would lie outside of " + inside;  // a symbolic link leads out of it
    fs::create_directories(folder.parent_path());
    if (path.ends_with("/__data")) {  // move the whole folder, so that no version is ever incomplete
      fs::remove_all(folder);
      fs::rename(fs::path(part).parent_path(), folder);
    } else {
      fs::create_directories(folder);
      fs::rename(part, path);
    }
    return "";
  } catch (const std::exception& problem) {
    return problem.what();
  }
}

Download::Download(const std::string& url, const std::string& part, const std::string& path, const std::string& md5)
    : url(url), path(path), part(part), md5(md5), done(part.empty()) {
  if (done || !url.starts_with("http")) return;
  HttpOptions options;
  options.file = part;
  options.resume = true;
  std::error_code error;
  fs::create_directories(fs::path(part).parent_path(), error);
  request = http(url, options);
}

// Requests for the same file share one download. Two would write to the same partial file, and the first to finish would remove it.
static std::map<std::string, Download*> underWay;  // by the path of the partial file

static Ref<Download> joinOrBegin(const std::string& url, const std::string& part, const std::string& path, const std::string& md5) {
  if (const auto begun = underWay.find(part); begun != underWay.end()) return begun->second;
  const Ref<Download> download = make<Download>(url, part, path, md5);
  if (!part.empty()) underWay[part] = &*download;
  return download;
}

Ref<Download> Download::toCache(const std::string& url, const std::string& name, const std::string& version, const std::string& md5) {
  const std::string part = DownloadCache::has(name, version) ? "" : DownloadCache::part(name, version) + "/__data";
  return joinOrBegin(url, part, DownloadCache::file(name, version), md5);
}

Ref<Download> Download::toFile(const std::string& url, const std::string& path, const std::string& md5) {
  return joinOrBegin(url, DownloadCache::part(path, md5), path, md5);
}

Download::~Download() {
  if (!done) underWay.erase(part);
  if (request && request->state == HttpRequest::running) request->cancel();
}

bool Download::isDone() {
  if (done || (request && request->state == HttpRequest::running)) return done;
  if (request && !request->ok()) error = request->error;
  else if (!settling.valid()) {
    const std::string inside = path.ends_with("/__data") ? DownloadCache::root() : dataFile();
    settling = beside([from = request ? "" : url.substr(url.starts_with("file://") ? 7 : 0), part = part, path = path, inside, md5 = md5] {
      return settle(from, part, path, inside, md5);
    });
    return false;
  } else if (!isReady(settling)) return false;
  else error = settling.get();
  damaged = error.starts_with('!');
  if (damaged) error.erase(0, 1);
  underWay.erase(part);
  return done = true;
}

float Download::progress() const {
  if (done) return 1;
  return request && request->size > 0 ? std::min(1.f, float(request->received) / float(request->size)) : 0;
}
