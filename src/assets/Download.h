// Downloads from the bundle store, and the folder that keeps finished bundles.
#pragma once
#include <atomic>
#include <future>

#include "engine/io/bundle.h"
#include "engine/io/hash.h"
#include "engine/io/http.h"
#include "engine/scene/loop.h"

// The result of work in another thread. Check it each frame with isReady. It is never ready in the frame in which the work began, however
// fast the machine is.
template <class R> struct Beside : std::future<R> {
  int begun = loop.frame;
};
inline std::atomic<int> worksBeside = 0;  // how many of these threads still run
template <class Work> auto beside(Work work) {
  ++worksBeside;
  return Beside<decltype(work())>{std::async(std::launch::async, [work = std::move(work)] {
    const struct End {
      ~End() { --worksBeside; }
    } end;
    return work();
  })};
}
template <class R> bool isReady(const Beside<R>& result) {
  return result.begun != loop.frame && (!worksBeside || result.wait_for(std::chrono::seconds(0)) == std::future_status::ready);
}

// False for names from the server that would lead out of their folder when used as a path.
bool isPlainName(std::string_view name);

// Each version of a bundle is at root/name/version/__data. It appears there only when it is complete.
struct DownloadCache {
  static std::string root();
  static std::string file(const std::string& name, const std::string& version) { return root() + "/" + name + "/" + version + "/__data"; }
  // The place of an unfinished download.
  static std::string part(const std::string& name, const std::string& version) { return root() + ".part/" + ::md5(name) + version; }
  static bool has(const std::string& name, const std::string& version);
  static void clearOthers(const std::string& name, const std::string& version);  // deletes all versions but this one
  static int64_t used();
};

// A file being downloaded. Call isDone until it returns true: it also checks the file and moves it into place. An interrupted download
// continues where it stopped.
class Download : public Object {
 public:
  static Ref<Download> toCache(const std::string& url, const std::string& name, const std::string& version, const std::string& md5);
  static Ref<Download> toFile(const std::string& url, const std::string& path, const std::string& md5);  // md5 "": not checked
  // part "": nothing to download
  Download(const std::string& url, const std::string& part, const std::string& path, const std::string& md5);
  ~Download() override;
  bool isDone();
  float progress() const;
  int64_t received() const { return request ? request->received : 0; }  // in bytes, even if the total size is unknown
  std::string url, path;                                                // from, to
  std::string error;                                                    // why the download failed
  bool damaged = false;                                                 // the file has arrived, but its checksum is wrong

 private:
  Ref<HttpRequest> request;
  Beside<std::string> settling;
  std::string part, md5;
  bool done = false;
};
