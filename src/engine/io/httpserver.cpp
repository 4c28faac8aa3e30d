/*
 * Answers HTTP requests without a thread of its own: the work is done inside HttpServer::serve(),
 * which has to be called again and again. It accepts new connections and then lets each visitor's
 * received bytes pile up until next() can cut a whole request from them. answer() picks the
 * handler, send() writes the head and a body from memory, and sendMore() delivers a file piece by
 * piece over several calls. Handlers run within serve(), so a slow one holds up all visitors.
 */
#include "engine/io/httpserver.h"

#include <algorithm>
#include <chrono>
#include <fstream>

#include "engine/core/callback.h"
#include "engine/core/text.h"
#include "engine/io/files.h"
#include "engine/io/http.h"

static constexpr size_t headMost = 32 << 10, bodyMost = 16 << 20, visitorsMost = 200, pieceSize = 1 << 20;

static void addFields(HttpCall::Pairs& to, std::string_view text) {
  // The text is split before it is decoded, so an encoded %26 or %3D stays part of its value.
  // "a=1&b=two+words" gives a: "1" and b: "two words"; a name without "=" gets an empty value.
  for (const std::string& field : split(text, '&')) {
    const size_t at = field.find('=');
    to.emplace_back(percentDecoded(field.substr(0, at), true),
                    at == std::string::npos ? "" : percentDecoded(std::string_view(field).substr(at + 1), true));
  }
}

std::string HttpCall::operator[](std::string_view field) const {
  // The first match counts. next() adds the address's fields before those of a form, so the
  // address wins.
  const auto found = std::ranges::find(query, field, &Pairs::value_type::first);
  return found == query.end() ? "" : validUtf8(found->second);
}

std::string HttpCall::header(std::string_view name) const {
  const auto found = std::ranges::find_if(headers, [&](auto& header) { return sameWord(header.first, name); });
  return found == headers.end() ? "" : found->second;
}

struct HttpServer::Deep {
  // One connection. It can send several requests, one after the other.
  struct Visitor {
    std::unique_ptr<TcpLink> link;
    std::string in;
    std::ifstream file;  // the file that is being sent, a piece at a time
    // Bytes of `file` that are still to be read. Until this is 0, the next request has to wait.
    int64_t left = 0;
    size_t unsent = 0;
    bool last = false;
    std::chrono::steady_clock::time_point since = std::chrono::steady_clock::now();
  };
  Deep(int port, const std::string& address, std::shared_ptr<Bell> bell) : server(port, address, std::move(bell)), address(address) {}
  TcpServer server;
  std::string address;
  std::map<std::string, Handler, std::less<>> handlers;
  std::vector<std::unique_ptr<Visitor>> visitors;

  HttpAnswer answer(const HttpCall& call) const {
    const Handler* best = nullptr;
    // A path that ends with a slash also covers what is below it. For "/a/b/c", both "/a/" and
    // "/a/b/" fit, and the later, more precise one stays.
    for (const auto& [path, handler] : handlers)  // sorted, so the longer ones come later
      if (call.path == path || (path.ends_with('/') && call.path.starts_with(path))) best = &handler;
    if (!best) return {404, "nothing is here\n", "text/plain"};
    // This answer stands unless the handler returns one of its own.
    HttpAnswer answer{500, "this went wrong here\n", "text/plain"};
    guarded(("web server, " + call.path).c_str(), [&] { answer = (*best)(call); });
    return answer;
  }

  static void send(Visitor& to, const HttpCall& call, HttpAnswer answer) {
    int64_t size = int64_t(answer.body.size()), first = 0;
    if (!answer.file.empty() && (size = fileSize(answer.file)) < 0) {
      answer = {404, "nothing is here\n", "text/plain"};
      size = int64_t(answer.body.size());
    }
    const int64_t whole = size;
    std::string more;
    if (const std::string range = call.header("Range");
        answer.status == 200 && range.starts_with("bytes=") && range.find(',') == std::string::npos) {
      const size_t dash = range.find('-');
      const std::string from = range.substr(6, dash - 6), to = dash == std::string::npos ? "" : range.substr(dash + 1);
      // Of 1000 bytes, "bytes=200-299" gives 200 to 299, "bytes=900-" gives 900 to 999,
      // "bytes=-100" also gives 900 to 999, and "bytes=0-5000" is cut to 0 to 999. A list of
      // several ranges isn't split: it gets the whole reply.
      int64_t last = size - 1;
      read(Json(from), first);
      if (from.empty()) first = std::max<int64_t>(0, size - as<int64_t>(Json(to)));
      else if (!to.empty()) last = std::min(last, as<int64_t>(Json(to), last));
      // With an empty reply, `last` is -1, so every range is refused.
      if (first < 0 || first > last) {
        answer = {416, "", "text/plain"};
        first = size = 0;
        more = "Content-Range: bytes */" + text(whole) + "\r\n";
      } else {
        answer.status = 206;
        size = last - first + 1;

        more = "Content-Range: bytes " + text(first) + "-" + text(last) + "/" + text(whole) + "\r\n";
      }
    }
    static const std::map<int, const char*> words = {{200, "OK"},        {206, "Partial Content"},   {301, "Moved Permanently"},
                                                     {302, "Found"},     {400, "Bad Request"},       {403, "Forbidden"},
                                                     {404, "Not Found"}, {413, "Content Too Large"}, {416, "Range Not Satisfiable"}};
    const auto word = words.find(answer.status);
    std::string head = "HTTP/1.1 " + text(answer.status) + " " + (word == words.end() ? "Answer" : word->second) +
                       "\r\nContent-Type: " + answer.type + "\r\nContent-Length: " + text(size) + "\r\nAccept-Ranges: bytes\r\n" + more;
    for (const std::string& header : answer.headers) head += header + "\r\n";
    if (to.last) head += "Connection: close\r\n";
    to.link->send(head + "\r\n");
    // The head still tells the length that the body would have.
    if (call.method == "HEAD") return;
    if (answer.file.empty()) return void(to.link->send(answer.body.substr(size_t(first), size_t(size))));
    // Nothing of the file is sent here. Setting `left` makes sendMore() do it, which serve() calls
    // next.
    to.file.open(answer.file, std::ios::binary);
    to.file.seekg(first);
    to.left = size;
  }

  static void sendMore(Visitor& to) {
    // Reading pauses at 4 MiB of unsent bytes, so a large file on a slow connection doesn't fill
    // the memory. A later serve() goes on from here.
    while (to.left > 0 && to.link->unsent() < 4 * pieceSize) {
      std::string piece(size_t(std::min<int64_t>(to.left, pieceSize)), 0);
      if (!to.file.read(piece.data(), std::streamsize(piece.size())))
        return to.link->close();  // the file got shorter: the client notices that its reply is cut off
      to.left -= int64_t(piece.size());
      to.link->send(std::move(piece));
    }
    if (to.left == 0 && to.file.is_open()) to.file.close();
  }

  // Answers the first request among the received bytes. False: it isn't complete yet, or was refused.
  bool next(Visitor& from) {
    const size_t end = from.in.find("\r\n\r\n");
    // `last` is set before send(), which then announces the end of the connection. The remaining
    // bytes are dropped, as it is unclear where another request would begin.
    const auto refuse = [&](int status, const char* why) {
      from.last = true;
      from.in.clear();
      send(from, {}, {status, std::string(why) + "\n", "text/plain"});
      return false;
    };
    if (end == std::string::npos) return from.in.size() > headMost ? refuse(400, "this request begins with too much") : false;
    const std::vector<std::string> lines = splitAll(std::string_view(from.in).substr(0, end), "\r\n");
    const std::vector<std::string> words = split(lines[0], ' ');
    if (words.size() != 3 || !words[2].starts_with("HTTP/1.") || !words[1].starts_with('/')) return refuse(400, "this is no request");
    HttpCall call;
    for (size_t i = 1; i < lines.size(); ++i)
      if (const size_t colon = lines[i].find(':'); colon != std::string::npos)
        call.headers.emplace_back(lines[i].substr(0, colon), trimmed(std::string_view(lines[i]).substr(colon + 1)));
    int64_t size = 0;
    const std::string length = call.header("Content-Length");
    if (!call.header("Transfer-Encoding").empty() || (!length.empty() && !read(Json(length), size)) || size < 0)
      return refuse(400, "the length of this request isn't told");
    if (size > int64_t(bodyMost)) return refuse(413, "this request is too large");
    // The 4 is for the blank line's "\r\n\r\n". With `end` at 100 and a body of 20 bytes, 124 have
    // to be there.
    if (from.in.size() < end + 4 + size_t(size)) return false;
    call.method = words[0];
    call.body = from.in.substr(end + 4, size_t(size));
    from.in.erase(0, end + 4 + size_t(size));
    // Searched before decoding, so that an encoded %3F stays part of the path.
    const size_t mark = words[1].find('?');
    call.path = percentDecoded(words[1].substr(0, mark));
    if (mark != std::string::npos) addFields(call.query, std::string_view(words[1]).substr(mark + 1));
    if (call.header("Content-Type").starts_with("application/x-www-form-urlencoded")) addFields(call.query, call.body);
    // Has to be known before send(), which writes the Connection header.
    from.last = sameWord(call.header("Connection"), "close") || words[2] == "HTTP/1.0";
    send(from, call, answer(call));
    return true;
  }

  // Receives requests and sends the answers. False: the connection is over.
  bool serve(Visitor& visitor) {
    const auto now = std::chrono::steady_clock::now();
    while (const auto news = visitor.link->next()) {
      if (news->kind != TcpNews::bytes) return false;
      visitor.in += news->text;
      visitor.since = now;
    }
    // First an unfinished file goes on. New requests are answered only while no file is under way,
    // or their answers would land in the middle of it.
    sendMore(visitor);
    while (!visitor.left && !visitor.last && next(visitor)) sendMore(visitor);
    if (visitor.last && !visitor.left) return false;
    if (std::exchange(visitor.unsent, visitor.link->unsent()) != visitor.unsent) visitor.since = now;
    const bool isAnswered = visitor.left || visitor.unsent;
    // An answer gets more time: on a slow connection, the system's buffer can stay full for minutes.
    return now - visitor.since < std::chrono::seconds(isAnswered ? 300 : 30);
  }
};

HttpServer::HttpServer(int port, const std::string& address, std::shared_ptr<Bell> bell)
    : deep(std::make_unique<Deep>(port, address, std::move(bell))) {}
// Stands here because the unique_ptr needs the complete Deep to delete it.
HttpServer::~HttpServer() = default;
int HttpServer::port() const { return deep->server.port(); }
std::string HttpServer::url(std::string_view path) const { return "http://" + deep->address + ":" + text(port()) + std::string(path); }
void HttpServer::on(std::string path, Handler handler) { deep->handlers[std::move(path)] = std::move(handler); }

void HttpServer::folder(std::string path, std::string folder) {
  on(path, [this, start = path.size(), folder = std::move(folder)](const HttpCall& call) -> HttpAnswer {
    // For the path "/files/", "/files/a/b.txt" gives "a/b.txt". Names below the path arrive here
    // only if it ends with a slash.
    const std::string name = call.path.substr(start);
    if (!missing.empty() && name.find(missing) != std::string::npos) return {404, "nothing is here\n", "text/plain"};
    // The path is already decoded here, so "%2e%2e" is seen as "..". Pieces that begin with a dot
    // are refused, as are empty ones, which a double slash or one at the end would give.
    for (const std::string& piece : splitAll(name, "/"))
      if (piece.starts_with('.') || piece.empty() || piece.find('\0') != std::string::npos) return {404, "nothing is here\n", "text/plain"};
    HttpAnswer answer{.type = name.ends_with(".txt") ? "text/plain; charset=utf-8" : "application/octet-stream"};
    if (const auto other = instead.find(name); other != instead.end()) answer.body = other->second;
    else answer.file = folder + "/" + name;
    return answer;
  });
}

void HttpServer::serve() {
  // Further connections aren't accepted until a visitor has gone. New ones are served in this same
  // call.
  while (deep->visitors.size() < visitorsMost) {
    std::unique_ptr<TcpLink> link = deep->server.accept();
    if (!link) break;
    deep->visitors.push_back(std::make_unique<Deep::Visitor>());
    deep->visitors.back()->link = std::move(link);
  }
  std::erase_if(deep->visitors, [this](auto& visitor) { return !deep->serve(*visitor); });
}
