// Files on their way from the bundle store, and the folder where finished bundles lie.
#pragma once
#include <atomic>
#include <future>

#include "engine/io/bundle.h"
#include "engine/io/hash.h"
#include "engine/io/http.h"
#include "engine/scene/loop.h"

// What another thread works out. Whoever waits for it looks each frame, and finds it in a later one than that in which it was begun,
// however quick the machine is.
template <class R> struct Beside : std::future<R> {
  int begun = loop.frame;
};
inline std::atomic<int> worksBeside = 0;  // that somebody waits for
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

// Names from the server become paths: they may not lead out of their folder.
bool isPlainName(std::string_view name);

// Each bundle's versions lie at root/name/version/__data. A version is there whole or not at all.
struct DownloadCache {
  static std::string root();
  static std::string file(const std::string& name, const std::string& version) { return root() + "/" + name + "/" + version + "/__data"; }
  // While it comes.
  static std::string part(const std::string& name, const std::string& version) { return root() + ".part/" + ::md5(name) + version; }
  static bool has(const std::string& name, const std::string& version);
  static void clearOthers(const std::string& name, const std::string& version);  // all versions but this one
  static int64_t used();
};

// It is finished when asked whether it is. What arrives is checked before it takes its place, and goes on where it broke off.
class Download : public Object {
 public:
  static Ref<Download> toCache(const std::string& url, const std::string& name, const std::string& version, const std::string& md5);
  static Ref<Download> toFile(const std::string& url, const std::string& path, const std::string& md5);        // no md5: not known
  Download(const std::string& url, const std::string& part, const std::string& path, const std::string& md5);  // no part: it is there
  ~Download() override;
  bool isDone();
  float progress() const;
  int64_t received() const { return request ? request->received : 0; }  // bytes, also where the server doesn't tell how many there are
  std::string url, path;                                                // from, to
  std::string error;                                                    // of a finished one
  bool damaged = false;                                                 // all arrived, but not what was asked for

 private:
  Ref<HttpRequest> request;
  Beside<std::string> settling;
  std::string part, md5;
  bool done = false;
};
