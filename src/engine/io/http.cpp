/*
 * Runs web requests with libcurl on one background thread and hands the results to the game's
 * thread. http() pairs an HttpRequest, which only the game's thread uses, with a Transfer that
 * both threads share, and passes the Transfer to Web. There work() starts it, handles the received
 * bytes, judges the result and then sets "over". updateHttp() copies the progress, moves the
 * results of ended requests into their HttpRequest and calls the callbacks. The list of open
 * requests has no lock, so http(), cancel() and updateHttp() have to run on the same thread.
 */
#include "engine/io/http.h"

#include <curl/curl.h>
#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <chrono>
#include <cstring>
#include <filesystem>
#include <memory>
#include <mutex>
#include <thread>

#include "engine/io/files.h"
#include "engine/io/sent.h"
#include "engine/scene/loop.h"

static std::string headerIn(std::string_view headers, std::string_view name) {
  for (const std::string& line : split(headers, '\n'))
    if (const size_t colon = line.find(':'); colon != std::string::npos && sameWord(std::string_view(line).substr(0, colon), name))
      return std::string(trimmed(std::string_view(line).substr(colon + 1)));
  return "";
}

namespace {

// A request as the waiting thread sees it. The game's thread touches only the atomics, until "over" is set.
struct Transfer {
  std::string url;
  HttpOptions options;
  std::atomic<int64_t> received = 0, size = -1, speed = 0;
  std::atomic<bool> cancelled = false, over = false;

  // No lock guards these. The waiting thread writes them before it sets "over", and the game's
  // thread reads them only after it has seen "over".
  int status = 0;
  std::string headers, body, error;

  CURL* handle = nullptr;
  curl_slist* list = nullptr;
  char why[CURL_ERROR_SIZE] = "";
  int file = -1;
  int64_t from = 0;                            // size of the part that is already there
  std::chrono::steady_clock::time_point last;  // when the last byte came

  std::string part() const { return options.file + ".part"; }                   // the file gets its own name only when it is complete
  std::string place() const { return url.substr(0, url.find_first_of("?#")); }  // a query may hold secrets
  // Keeps the first error, since that is the cause: when take() fails, libcurl reports a write
  // error afterwards, and finish() passes that here, too. The result is false so that callers can
  // return it directly.
  bool fail(const std::string& text) {
    if (error.empty()) error = place() + " " + text;
    return false;
  }
  bool failToKeep(int code) {
    // After other errors the part stays, so that a later request can resume it. When the part is
    // deleted below, it may still be open; its space comes back when leave() closes it.
    if (code != ENOSPC && code != EDQUOT && code != EFBIG) return fail("can't be kept as " + options.file + ": " + std::strerror(code));
    ::unlink(part().c_str());  // frees the disk for the player's own files
    return fail("doesn't fit: there is no room left for " + options.file);
  }

  // Handles received bytes. False: the request has failed.
  bool take(const char* bytes, size_t count) {
    measure();
    last = std::chrono::steady_clock::now();
    if (options.file.empty() || status >= 300) {  // an error page isn't the file, so it isn't saved as one
      if (int64_t(body.size() + count) > options.most) return fail("sends more than " + text(options.most) + " bytes");
      body.append(bytes, count);
      return true;
    }
    // Opened with the first bytes of a good reply, so receiving an error page doesn't touch an
    // earlier part.
    if (file < 0 && !openPart()) return false;
    while (count) {
      const ssize_t put = ::write(file, bytes, count);
      if (put < 0 && errno != EINTR) return failToKeep(errno);
      if (put > 0) {
        bytes += put;
        count -= size_t(put);
      }
    }
    return true;
  }

  void measure() {
    long code = 0;
    curl_off_t length = -1, got = 0, quick = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &code);
    curl_easy_getinfo(handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    curl_easy_getinfo(handle, CURLINFO_SIZE_DOWNLOAD_T, &got);
    curl_easy_getinfo(handle, CURLINFO_SPEED_DOWNLOAD_T, &quick);
    status = int(code);
    // Only a 206 reply continues the part. With 1000 bytes on disk and 500 to come, size becomes
    // 1500. If the server ignores the range and answers 200, counting starts at 0.
    const int64_t before = status == 206 ? from : 0;
    received = before + got;
    size = length < 0 ? -1 : before + length;
    speed = quick;
  }

  // A 206 reply is appended, so it has to begin exactly where the part ends: with 1000 bytes
  // there, Content-Range must start with "bytes 1000-". Any other reply empties the part first.
  bool openPart() {
    if (status == 206 && !headerIn(headers, "Content-Range").starts_with("bytes " + text(from) + "-"))
      return fail("sends another piece than was asked for");
    std::error_code ignored;  // if this fails, so does opening the file
    std::filesystem::create_directories(std::filesystem::path(part()).parent_path(), ignored);
    file = ::open(part().c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | (status == 206 ? O_APPEND : O_TRUNC), 0644);
    return file >= 0 || failToKeep(errno);
  }
  void closeFile() {
    if (file >= 0) ::close(std::exchange(file, -1));
  }

  void begin(CURLM* all) {
    handle = curl_easy_init();
    // curl_easy_setopt() takes variable arguments and can't convert them, so each value needs its
    // exact type: hence 1L, long(…), curl_off_t(…) and the plus that turns a lambda into a
    // function pointer.
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(handle, option, value); };
    set(CURLOPT_URL, url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 5L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // else cancelling a request waits for its name lookup, and all others wait, too
    set(CURLOPT_NOPROXY, "localhost,127.0.0.1,::1");
    set(CURLOPT_USERAGENT, "Wallmarch");
    set(CURLOPT_MAXAGE_CONN, 1L);  // an unused connection may be dead without notice, for example after a change of network
    set(CURLOPT_CONNECTTIMEOUT_MS, long(options.connect * 1000));
    set(CURLOPT_TIMEOUT_MS, long(options.whole * 1000));
    set(CURLOPT_ERRORBUFFER, why);
    set(CURLOPT_PRIVATE, this);
    set(CURLOPT_WRITEDATA, this);
    set(
        CURLOPT_WRITEFUNCTION, +[](char* bytes, size_t one, size_t count, void* self) {
          return static_cast<Transfer*>(self)->take(bytes, one * count) ? one * count : 0;
        });
    set(CURLOPT_HEADERDATA, this);
    set(
        CURLOPT_HEADERFUNCTION, +[](char* bytes, size_t one, size_t count, void* self) {
          auto& transfer = *static_cast<Transfer*>(self);
          if (std::string_view(bytes, one * count).starts_with("HTTP/")) transfer.headers.clear();  // headers of a redirect don't count
          transfer.last = std::chrono::steady_clock::now();
          transfer.headers.append(bytes, one * count);  // libcurl limits their size
          return one * count;
        });
    for (const std::string& header : options.headers) list = curl_slist_append(list, header.c_str());
    if (list) set(CURLOPT_HTTPHEADER, list);
    // libcurl doesn't copy the post data. It stays valid because `options` belongs to this
    // Transfer, which outlives the handle.
    if (!options.post.empty()) {
      set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(options.post.size()));
      set(CURLOPT_POSTFIELDS, options.post.c_str());
    }
    // If the part is missing or empty, `from` is 0 and the whole file is asked for. A restart
    // after finish() relies on this, having deleted the part.
    if (options.file.empty()) set(CURLOPT_ACCEPT_ENCODING, "");
    else if (options.resume && (from = std::max<int64_t>(0, fileSize(part())))) set(CURLOPT_RESUME_FROM_LARGE, curl_off_t(from));
    last = std::chrono::steady_clock::now();
    curl_multi_add_handle(all, handle);
  }

  // The handle has to leave `all` before it is freed, and the header list may go only when no
  // handle uses it. Everything is reset, so begin() can run again.
  void leave(CURLM* all) {
    curl_multi_remove_handle(all, handle);
    curl_easy_cleanup(std::exchange(handle, nullptr));
    curl_slist_free_all(std::exchange(list, nullptr));
    closeFile();
  }

  bool silent() {
    const auto now = std::chrono::steady_clock::now();
    curl_off_t ready = 0;
    curl_easy_getinfo(handle, CURLINFO_PRETRANSFER_TIME_T, &ready);
    if (!ready) last = now;  // still connecting
    return std::chrono::duration<double>(now - last).count() > options.silence;
  }

  // Sets the result. False: the request has to start again.
  bool finish(CURLcode code) {
    measure();
    const bool there =
        status == 416 && from > 0 && headerIn(headers, "Content-Range") == "bytes */" + text(from);  // an earlier download was complete
    // The part doesn't match the file on the server, for example because that has become shorter.
    // With the part gone, the next attempt has `from` 0 and can't come here again.
    if (status == 416 && from > 0 && !there) {
      ::unlink(part().c_str());
      body.clear();
      from = 0;
      return false;
    }
    if (code != CURLE_OK) fail("can't be loaded: " + std::string(*why ? why : curl_easy_strerror(code)));
    else if (there) received = size = from;
    else if (status < 200 || status >= 300) fail("answers " + text(status));
    if (!error.empty() || options.file.empty()) return true;
    if (!there && file < 0 && !openPart()) return true;  // an empty file
    // The bytes go to the disk before the file gets its final name, or a power cut could leave a
    // file that only looks complete. If the part was already complete, no file is open here.
    if (file >= 0 && ::fsync(file) != 0) failToKeep(errno);
    else try {
        moveFile(part(), options.file);
      } catch (const std::exception& wrong) {
        fail(wrong.what());
      }
    return true;
  }
};

// The thread that waits for all requests.
struct Web {
  // While the thread runs, only work() uses this, except for curl_multi_wakeup(), which libcurl
  // allows from other threads. New transfers therefore wait in `fresh`, under the lock.
  CURLM* all = nullptr;
  std::mutex lock;
  std::vector<std::shared_ptr<Transfer>> fresh;
  std::atomic<bool> ending = false;
  std::thread thread;

  Web() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    all = curl_multi_init();
    curl_multi_setopt(all, CURLMOPT_MAX_HOST_CONNECTIONS, 8L);
    thread = std::thread([this] { work(); });
  }
  ~Web() {
    ending = true;
    curl_multi_wakeup(all);
    thread.join();
    curl_multi_cleanup(all);
  }
  void add(std::shared_ptr<Transfer> transfer) {
    const std::lock_guard hold(lock);
    fresh.push_back(std::move(transfer));
    curl_multi_wakeup(all);
  }

  void work() {
    std::vector<std::shared_ptr<Transfer>> running;
    const auto end = [&](Transfer& transfer) {
      // The file is closed first; then `received` is set to what is really on disk, or 0 if the
      // part was deleted. "over" has to follow all results, since the game's thread takes them
      // once it is set.
      transfer.leave(all);
      if (!transfer.error.empty() && !transfer.options.file.empty())  // a later attempt with `resume` continues from here
        transfer.received = std::max<int64_t>(0, fileSize(transfer.part()));
      transfer.over = true;
      std::erase_if(running, [&](auto& one) { return one.get() == &transfer; });
    };
    while (!ending) {
      {
        const std::lock_guard hold(lock);
        for (auto& transfer : fresh) {
          transfer->begin(all);
          running.push_back(std::move(transfer));
        }
        fresh.clear();
      }
      int count = 0;
      curl_multi_perform(all, &count);
      while (const CURLMsg* message = curl_multi_info_read(all, &count)) {
        Transfer* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        // The result is used before leave() or end() runs, because removing the handle makes
        // `message` invalid.
        if (transfer->finish(message->data.result)) end(*transfer);
        else {
          transfer->leave(all);
          transfer->begin(all);
        }
      }
      // Runs backwards, because end() erases the current element and moves the later ones down.
      for (size_t i = running.size(); i--;) {
        Transfer& transfer = *running[i];
        if (transfer.cancelled ||
            (transfer.silent() && !transfer.fail("has been silent for " + decimals(transfer.options.silence, 1) + " seconds")))
          end(transfer);
      }
      // While requests run, this waits 100 ms at most, so that cancelling and silence are noticed.
      // Otherwise it may wait an hour, but add() and the destructor wake it.
      curl_multi_poll(all, nullptr, 0, running.empty() ? 3600 * 1000 : 100, nullptr);
    }
    while (!running.empty()) end(*running.back());
  }
};

// --- requests on the game's thread

struct Asked {
  Ref<HttpRequest> request;
  std::shared_ptr<Transfer> transfer;
  Callback<const HttpRequest&> then;
};
std::vector<Asked> asked;

}  // namespace

Ref<HttpRequest> http(const std::string& url, HttpOptions options, Callback<const HttpRequest&> then) {
  static Web web;
  [[maybe_unused]] static const bool hooked = (loop.onBegin.add(forever(), [] { updateHttp(); }), true);
  ++requestsSent;
  const Ref<HttpRequest> request = make<HttpRequest>();
  const auto transfer = std::make_shared<Transfer>();
  transfer->url = url;
  transfer->options = std::move(options);
  asked.push_back({request, transfer, std::move(then)});
  web.add(transfer);
  return request;
}

bool isWebAwaited() {
  return !asked.empty() && std::ranges::none_of(asked, [](const Asked& one) { return one.transfer->over.load(); });
}

// With two requests, one over and one still running, this is true while isWebAwaited() is already
// false.
bool areWebAnswersOut() {
  return std::ranges::any_of(asked, [](const Asked& one) { return !one.transfer->over; });
}

void updateHttp() {
  // Callbacks run after the loop over `asked`, since they may call http() or cancel(), which
  // change that list.
  std::vector<Asked> over;
  std::erase_if(asked, [&](const Asked& one) {
    // Read before the numbers: if it is true, they are final.
    const bool done = one.transfer->over;
    one.request->received = one.transfer->received;
    one.request->size = one.transfer->size;
    one.request->speed = double(one.transfer->speed);
    if (done) over.push_back(one);
    return done;
  });
  for (const Asked& one : over) {
    HttpRequest& request = *one.request;
    if (request.state == HttpRequest::cancelled) continue;  // another request's callback has cancelled it
    request.status = one.transfer->status;
    request.headers = std::move(one.transfer->headers);
    request.body = std::move(one.transfer->body);
    request.error = std::move(one.transfer->error);
    request.state = request.error.empty() ? HttpRequest::done : HttpRequest::failed;
    guarded("web request", [&] { one.then(request); });
  }
}

void HttpRequest::cancel() {
  if (state != running) return;
  state = cancelled;
  for (const Asked& one : asked)
    if (one.request.get() == this) one.transfer->cancelled = true;
  std::erase_if(asked, [](const Asked& one) { return one.transfer->cancelled.load(); });
}

std::string HttpRequest::header(std::string_view name) const { return headerIn(headers, name); }

// --- texts in addresses and forms

std::string percentEncoded(std::string_view text) {
  static constexpr std::string_view digits = "0123456789ABCDEF", plain = "-._~";
  std::string encoded;
  // Unsigned, so that bytes from 128 up give a valid index: é becomes %C3%A9. c | 32 makes
  // capitals small for the test.
  for (const unsigned char c : text) {
    const bool letter = (c >= '0' && c <= '9') || ((c | 32) >= 'a' && (c | 32) <= 'z');
    if (letter || plain.find(char(c)) != std::string_view::npos) encoded += char(c);
    else (encoded += '%') += {digits[c >> 4], digits[c & 15]};
  }
  return encoded;
}

std::string percentDecoded(std::string_view text, bool form) {
  const auto digit = [](char c) { return c >= '0' && c <= '9' ? c - '0' : (c | 32) >= 'a' && (c | 32) <= 'f' ? (c | 32) - 'a' + 10 : -1; };
  std::string plain;
  for (size_t i = 0; i < text.size(); ++i) {
    // Only a complete code is decoded: "%4" at the end and "%zz" stay as they are. %2B gives a
    // real plus, even in a form.
    if (text[i] == '%' && i + 2 < text.size() && digit(text[i + 1]) >= 0 && digit(text[i + 2]) >= 0) {
      plain += char(digit(text[i + 1]) * 16 + digit(text[i + 2]));
      i += 2;
    } else plain += form && text[i] == '+' ? ' ' : text[i];
  }
  return plain;
}

std::string formText(const Json& values) {
  std::vector<std::string> fields;
  for (const auto& [name, value] : values.members()) fields.push_back(percentEncoded(name) + "=" + percentEncoded(value.text()));
  return join(fields, "&");
}

std::string withQuery(std::string url, const Json& values) {
  const std::string fields = formText(values);
  // "/a" gets a question mark before the fields, "/a?x=1" an ampersand, and "/a?" or "/a?x=1&"
  // nothing.
  if (fields.empty()) return url;
  return url + (url.find('?') == std::string::npos ? "?" : url.ends_with('?') || url.ends_with('&') ? "" : "&") + fields;
}
