/*
 * Checks the connections and the web client and server against each other over the loopback
 * interface, with real sockets and ports that are free at the moment. The first cases use
 * TcpServer and TcpLink directly and read a link's news as text through heard(). The web cases
 * start a request with http() and then keep calling updateHttp(), and serve() where the server has
 * no thread of its own, until the request is no longer running. BadServer stands in where a reply
 * must be silent, cut off or malformed. Waiting goes through inTime, so a lost event makes a check
 * fail.
 */
#include <doctest/doctest.h>
#include <netinet/in.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <unistd.h>

#include <csignal>
#include <thread>

#include "engine/core/log.h"
#include "engine/io/files.h"
#include "engine/io/http.h"
#include "engine/io/httpserver.h"
#include "engine/scene/loop.h"
#include "tests/folder.h"
#include "tests/inTime.h"

// Returns a link's news as text: "<opened>", "<closed>", "<asked>" if this side closed it, "<failed: …>", and bytes as they are.
static std::string heard(TcpLink& link, const std::string& until) {
  std::string all;
  // The news is drained before the ending is tested, so something unexpected that arrives right
  // behind it is kept in the text and fails the comparison. Waiting for ">" stops at whichever
  // marker comes first. If the time runs out, the text so far is returned.
  inTime([&] {
    while (const auto news = link.next())
      all += news->kind == TcpNews::bytes    ? news->text
             : news->kind == TcpNews::opened ? "<opened>"
             : news->kind == TcpNews::failed ? "<failed: " + news->text + ">"
             : news->asked                   ? "<asked>"
                                             : "<closed>";
    return all.ends_with(until);
  });
  return all;
}
static std::unique_ptr<TcpLink> caller(TcpServer& server) {
  std::unique_ptr<TcpLink> link;
  // accept() doesn't wait and gives null while nobody has called, so it is asked again and again.
  // The result is still null if the time runs out.
  inTime([&] { return bool(link = server.accept()); });
  return link;
}

TEST_CASE("a connection carries everything in order, both ways") {
  TcpServer server;
  TcpLink client;
  CHECK(!client.send("too early"));
  client.connect("127.0.0.1", server.port());
  // connect() returns before the connection stands, but the link has already left the idle state.
  CHECK(client.state() != TcpLink::idle);
  const auto guest = caller(server);
  REQUIRE(guest);
  CHECK(heard(client, ">") == "<opened>");
  std::string sent;
  for (int i = 0; i < 300; ++i) {
    // The sizes jump between 0 and less than 40000 bytes: piece 199 has 39601, and piece 200 is
    // empty again. The letter changes with each piece, so swapped or lost pieces show up.
    const std::string piece(size_t(i * i) % 40000, char('a' + i % 26));
    sent += piece;
    client.send(piece);
  }
  client.send("!");
  // The second pair of brackets makes this a plain bool, which keeps doctest from printing both
  // long texts when it fails.
  CHECK((heard(*guest, "!") == sent + "!"));
  // flush() waits up to the given time until the waiting bytes have been handed over. Only then is
  // unsent() bound to be 0.
  CHECK(client.flush(5));
  CHECK(client.unsent() == 0);
  guest->send("welcome");
  CHECK(heard(client, "welcome") == "welcome");
}

TEST_CASE("a connection's end is reported: by which side, and why") {
  TcpServer server;
  TcpLink client;
  // doctest runs the whole case anew for each SUBCASE, so server and client are fresh each time.
  // Both ends are known to be connected when this returns.
  const auto meet = [&] {
    client.connect("127.0.0.1", server.port());
    auto guest = caller(server);
    CHECK(heard(client, "<opened>").ends_with("<opened>"));
    return guest;
  };
  SUBCASE("the server closes") {
    auto guest = meet();
    guest->send("farewell");
    guest->close();
    // Bytes sent before the close must be reported before the end itself.
    CHECK(heard(client, ">") == "farewell<closed>");
    CHECK(client.state() == TcpLink::idle);
    CHECK(!client.send("hello?"));
  }
  SUBCASE("the client closes, and its last bytes arrive") {
    const auto guest = meet();
    // Three megabytes are still under way when close() is called, so the link has to go on sending
    // what was queued before it ends the connection. The guest sees an ordinary close, the client
    // one that it asked for.
    client.send(std::string(3 << 20, '.') + "bye");
    client.close();
    CHECK(heard(client, ">") == "<asked>");
    CHECK(heard(*guest, "<closed>").ends_with("...bye<closed>"));
  }
  SUBCASE("a new connect ends the old connection first") {
    const auto old = meet();
    client.connect("127.0.0.1", server.port());
    const auto guest = caller(server);
    CHECK(heard(client, "<opened>") == "<asked><opened>");
    // The old guest's end is still held here and can be written to, but none of its bytes may turn
    // up among the news of the new connection.
    old->send("from the old line");
    guest->send("new");
    CHECK(heard(client, "new") == "new");
  }
  SUBCASE("no server is there") {
    // The temporary server is given a free port and is gone at the end of the statement, so the
    // number belongs to a port where nobody listens.
    const int port = [] { return TcpServer().port(); }();
    client.connect("127.0.0.1", port);
    CHECK(heard(client, ">") == "<failed: 127.0.0.1:" + std::to_string(port) + " can't be reached: Connection refused>");
  }
  SUBCASE("a server appears late, while there is time for more tries") {
    const int port = [] { return TcpServer().port(); }();
    // The first tries are refused, as in the case above, but with this limit a refusal isn't final
    // and the link tries again until the server is there.
    client.connect("127.0.0.1", port, 60);
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    TcpServer late(port);
    CHECK(heard(client, ">") == "<opened>");
  }
  SUBCASE("the server doesn't answer") {
    // This socket listens with a queue length of 0 and never accepts. Linux completes one
    // handshake by itself and leaves the next unanswered, which gives a timeout where a closed
    // port would give a refusal.
    const int full = ::socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    // The port in place is 0, so bind() picks a free one, and getsockname() writes it back in
    // network byte order.
    socklen_t size = sizeof place;
    REQUIRE(::bind(full, reinterpret_cast<sockaddr*>(&place), size) == 0);
    ::listen(full, 0);
    ::getsockname(full, reinterpret_cast<sockaddr*>(&place), &size);
    TcpLink first;  // fills the queue of waiting connections, which has a single place
    first.connect("127.0.0.1", ntohs(place.sin_port));
    CHECK(heard(first, ">") == "<opened>");
    client.connect("127.0.0.1", ntohs(place.sin_port), 1);
    CHECK(client.state() == TcpLink::connecting);  // the game goes on meanwhile
    client.connect("127.0.0.1", server.port());    // has no effect while it is connecting
    // The message names the silent port, which proves that the second connect was ignored.
    CHECK(heard(client, ">") == "<failed: 127.0.0.1:" + std::to_string(ntohs(place.sin_port)) + " doesn't answer>");
    ::close(full);
  }
}

TEST_CASE("a listener gets the news on the connection's thread, and none once the link is gone") {
  TcpServer server;
  // The listener runs on another thread than the checks, so these have to be atomic. Whatever
  // arrives after gone is set is counted apart.
  std::atomic<int> bytes = 0, after = 0;
  std::atomic<bool> gone = false;
  std::unique_ptr<TcpLink> guest;
  {
    // The link lives only in this block, while the listener's counters are declared outside it, so
    // a late call would still find them and be counted.
    TcpLink client;
    client.listen([&](TcpNews& news) { (gone ? after : bytes) += int(news.text.size()); });
    client.connect("127.0.0.1", server.port());
    guest = caller(server);
    for (int i = 0; i < 100; ++i) guest->send("0123456789");
    CHECK(inTime([&] { return bytes == 1000; }));
    // These bytes may be on their way as the link is destroyed. Some may still count in bytes, but
    // none may be reported later.
    for (int i = 0; i < 100; ++i) guest->send("0123456789");
  }
  gone = true;
  std::this_thread::sleep_for(std::chrono::milliseconds(20));
  CHECK(after == 0);
}

// --- web

static void finish(const Ref<HttpRequest>& request, HttpServer* server = nullptr) {
  // Neither side moves by itself here: serve() answers, and updateHttp() takes in the reply. Leave
  // the server out when another thread serves it or when there is none.
  CHECK(inTime([&] {
    if (server) server->serve();
    updateHttp();
    return request->state != HttpRequest::running;
  }));
}

// A server that works only when its bell has rung: each lost ring would cost five seconds.
TEST_CASE("a server that sleeps until its bell rings misses no connection, no request and no room for more of a large reply") {
  const auto bell = std::make_shared<Bell>();
  HttpServer server(0, "127.0.0.1", bell);
  // 24 megabytes don't fit into a socket's buffer, so the server must be woken many times to send
  // the rest, while the small requests come in between.
  const std::string large(24 << 20, 'x');
  const Folder files;
  writeFile(files / "large", large);
  server.folder("/files/", files.path);
  server.on("/small", [](const HttpCall&) { return HttpAnswer{.body = "hi"}; });
  std::atomic<bool> ended = false;
  std::thread works([&] {
    // The thread sleeps for up to five seconds at a time, and ended is looked at only after
    // waking. That is why the bell is rung once more after ended is set; without it the join could
    // take too long.
    for (; !ended; bell->wait(5)) server.serve();
  });
  const auto begun = std::chrono::steady_clock::now();
  const Ref<HttpRequest> file = http(server.url("/files/large"));
  for (int i = 0; i < 50; ++i) {
    const Ref<HttpRequest> small = http(server.url("/small"));
    finish(small);
    CHECK(small->body == "hi");
  }
  finish(file);
  CHECK((file->body == large));
  ended = true;
  bell->ring();
  works.join();
  CHECK(std::chrono::steady_clock::now() - begun < std::chrono::seconds(5));
}

TEST_CASE("a web service gets the request as it was meant, and its reply comes back") {
  HttpServer server;
  // The reply shows what the handler understood. A parameter or header that wasn't sent reads as
  // empty, hence the "||" after the POST, and "X-Key" is found under its lower-case name.
  server.on("/echo", [](const HttpCall& call) {
    return HttpAnswer{.body = call.method + " " + call["name"] + "|" + call["b"] + "|" + call.header("x-key"), .headers = {"X-Answer: 7"}};
  });
  // With a slash at the end, the path stands for whatever lies below it; "/echo" alone is matched
  // exactly. The handler gets the path decoded, so "a%20b" arrives as "a b".
  server.on("/echo/", [](const HttpCall& call) { return HttpAnswer{.body = "below " + call.path}; });
  // An exception in a handler becomes status 500 with a general text. Its own message isn't passed
  // on to the caller.
  server.on("/broken", [](const HttpCall&) -> HttpAnswer { throw std::runtime_error("no such player"); });
  // These characters would split or change a query if they weren't escaped: a bare "&" ends the
  // value, "+" is read as a blank, and "#" cuts off the rest.
  const std::string name = "Ünal & Söhne = 100%? +#/";
  const struct {
    std::string url;
    HttpOptions options;
    int status;
    std::string body;
  } all[] = {
      {withQuery(server.url("/echo"), {{"name", name}, {"b", 2}}), {.headers = {"X-Key: k"}}, 200, "GET " + name + "|2|k"},
      {server.url("/echo"), {.post = formText({{"name", name}})}, 200, "POST " + name + "||"},
      {server.url("/echo/a%20b"), {}, 200, "below /echo/a b"},
      {server.url("/nowhere"), {}, 404, "nothing is here\n"},
      {server.url("/broken"), {}, 500, "this went wrong here\n"},
  };
  for (const auto& one : all) {
    const Ref<HttpRequest> reply = http(one.url, one.options);
    finish(reply, &server);
    CHECK(reply->status == one.status);
    CHECK(reply->body == one.body);
    CHECK(reply->ok() == (one.status == 200));
    if (reply->ok() && one.url.find("/echo/") == std::string::npos) CHECK(reply->header("x-answer") == "7");
    if (!reply->ok()) CHECK(reply->error == one.url + " answers " + std::to_string(one.status));
  }
  takeErrors();
}

TEST_CASE("a reply arrives at the beginning of a frame, unless its owner is gone") {
  HttpServer server;
  server.on("/", [](const HttpCall&) { return HttpAnswer{.body = "hi"}; });
  std::string said;
  struct Screen : Object {};
  Ref<Screen> stays = make<Screen>(), closed = make<Screen>();
  const auto say = [&said](const char* who) { return [&said, who](const HttpRequest& reply) { said += who + reply.body; }; };
  // The callback belongs to an owner that is passed as a plain pointer, so the request doesn't
  // keep it alive. Of the three, only this one may speak: one owner is destroyed below, and one
  // request is cancelled.
  const Ref<HttpRequest> first = http(server.url(), {}, {stays.get(), say("stays ")});
  http(server.url(), {}, {closed.get(), say("closed ")});
  const Ref<HttpRequest> ended = http(server.url(), {}, {stays.get(), say("cancelled ")});
  closed = nullptr;
  ended->cancel();
  CHECK(inTime([&] { return server.serve(), loop.step(0), first->state != HttpRequest::running; }));
  // Twenty more frames give the other two replies time to arrive, so their absence from the text
  // means something.
  for (int i = 0; i < 20; ++i) {
    server.serve();
    loop.step(0);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  CHECK(said == "stays hi");
  CHECK(ended->state == HttpRequest::cancelled);
}

// A hostile server: answers everything with these bytes, then stays silent or closes the connection.
struct BadServer {
  BadServer(std::string says, bool cuts) : says(std::move(says)), cuts(cuts) {}
  void serve() {
    // The links are kept because destroying one would close its connection, and the silent cases
    // need it to stay open.
    if (auto guest = server.accept()) guests.push_back(std::move(guest));
    for (auto& guest : guests)
      while (const auto news = guest->next())
        if (news->kind == TcpNews::bytes) {
          guest->send(says);
          if (cuts) guest->close();
        }
  }
  std::string url() const { return "http://127.0.0.1:" + std::to_string(server.port()) + "/v.txt"; }
  std::string says;
  bool cuts;
  TcpServer server;
  std::vector<std::unique_ptr<TcpLink>> guests;
};

TEST_CASE("no server can hold the game up or fill its memory") {
  const Folder folder;
  // The rows that use this promise 100 bytes and send the 4 of "half", so the client has reason to
  // wait for more.
  const std::string head = "HTTP/1.1 200 OK\r\nContent-Length: ";
  const struct {
    const char* what;
    std::string says;
    bool cuts;
    HttpOptions options;
    // This is the beginning of the message after the address. What follows may vary with the
    // library, so only this part is compared.
    std::string error;
  } all[] = {
      {"silent from the start", "", false, {.silence = 0.2}, "has been silent for 0.2 seconds"},
      {"silent after a while", head + "100\r\n\r\nhalf", false, {.silence = 0.2}, "has been silent for 0.2 seconds"},
      {"slower than one may wait", head + "100\r\n\r\nhalf", false, {.whole = 0.2}, "can't be loaded: Operation timed out"},
      {"cuts the line", head + "100\r\n\r\nhalf", true, {}, "can't be loaded: "},
      {"cuts it at once", "", true, {}, "can't be loaded: Empty reply from server"},
      {"sends too much", "HTTP/1.1 200 OK\r\n\r\n" + std::string(200000, 'x'), false, {.most = 100000}, "sends more than 100000 bytes"},
      {"no web server", "220 mail ready\r\n", true, {}, "can't be loaded: Received HTTP/0.9 when not allowed"},
      {"leads to the player's files",
       "HTTP/1.1 302 Found\r\nLocation: file:///etc/hostname\r\nContent-Length: 0\r\n\r\n",
       true,
       {},
       "can't be loaded: Protocol \"file\" "},
  };
  for (const auto& one : all) {
    CAPTURE(one.what);
    BadServer server(one.says, one.cuts);
    // The expected message has the address without the query, since what a query carries doesn't
    // belong in an error text.
    const Ref<HttpRequest> reply = http(server.url() + "?key=secret", one.options);
    CHECK(inTime([&] { return server.serve(), updateHttp(), reply->state != HttpRequest::running; }));
    CHECK(reply->state == HttpRequest::failed);
    CHECK(reply->error.substr(0, (server.url() + " " + one.error).size()) == server.url() + " " + one.error);
  }
  const Ref<HttpRequest> local = http("file:///etc/hostname");
  finish(local);
  CHECK(local->state == HttpRequest::failed);
  CHECK(local->body == "");
}

TEST_CASE("a broken download continues where it stopped, and only a complete one gets its name") {
  const Folder folder;
  std::string bundle;
  // The letters repeat every 26 bytes, and 70000 leaves a remainder of 8, so a continuation that
  // began at the start of the file again would not match.
  for (int i = 0; i < 200000; ++i) bundle += char('a' + i * 7 % 26);
  writeFile(folder / "store/hero.ab", bundle);
  writeFile(folder / "store/empty", "");
  writeFile(folder / "secret", "x");
  HttpServer server;
  server.folder("/files/", folder / "store");
  const HttpOptions options{.file = folder / "cache/hero.ab", .resume = true};

  // The full length is announced, but the connection ends after 70000 bytes, which leaves an
  // unfinished download to resume.
  BadServer cuts("HTTP/1.1 200 OK\r\nContent-Length: 200000\r\n\r\n" + bundle.substr(0, 70000), true);
  Ref<HttpRequest> load = http(cuts.url(), options);
  CHECK(inTime([&] { return cuts.serve(), updateHttp(), load->state != HttpRequest::running; }));
  CHECK(load->state == HttpRequest::failed);
  CHECK(load->received == 70000);
  CHECK(load->size == 200000);
  CHECK(!isFile(options.file));

  load = http(server.url("/files/hero.ab"), options);
  finish(load, &server);
  CHECK(load->error == "");
  // 206 is the status for part of a file, so the rest was asked for and not the whole. The count
  // still covers the 70000 bytes from the first try.
  CHECK(load->status == 206);
  CHECK(load->received == 200000);
  CHECK(load->body == "");
  CHECK((readFile(options.file) == bundle));

  writeFile(options.file + ".part", bundle);  // complete, but without its final name
  load = http(server.url("/files/hero.ab"), options);
  finish(load, &server);
  CHECK(load->ok());
  // The leftover is 15 bytes longer than the file on the server. It can't be continued, and the
  // download must still end with the right contents.
  writeFile(options.file + ".part", bundle + "of a larger one");
  load = http(server.url("/files/hero.ab"), options);
  finish(load, &server);
  CHECK(load->ok());
  CHECK((readFile(options.file) == bundle));
  load = http(server.url("/files/empty"), {.file = folder / "cache/empty"});
  finish(load, &server);
  CHECK(readFile(folder / "cache/empty") == "");
  writeFile(folder / "store/licences.txt", "Eötvös");
  load = http(server.url("/files/licences.txt"));
  finish(load, &server);
  CHECK(load->headers.find("text/plain; charset=utf-8") != std::string::npos);  // otherwise a browser would save it

  // "%2f" is a slash and "%2e" a dot, so two of these lead to "../secret" once decoded. The folder
  // itself isn't listed either.
  for (const char* path : {"/files/gone", "/files/..%2fsecret", "/files/%2e%2e/secret", "/files/"}) {
    load = http(server.url(path), {.file = folder / "cache/no"});
    finish(load, &server);
    CHECK(load->status == 404);
  }
  // Neither a ".part" file nor one for the refused paths may be left over.
  CHECK(listFiles(folder / "cache") == std::vector<std::string>{"empty", "hero.ab"});
}

TEST_CASE("a download that doesn't fit on the disk says so") {
  const Folder folder;
  HttpServer server;
  server.on("/", [](const HttpCall&) { return HttpAnswer{.body = std::string(500000, 'x')}; });
  // A write beyond the size limit normally kills the process with this signal. Ignored, it turns
  // into a write error, which the download can report like a full disk.
  const auto before = std::signal(SIGXFSZ, SIG_IGN);
  rlimit limit;
  getrlimit(RLIMIT_FSIZE, &limit);
  const rlimit small{100000, limit.rlim_max};
  setrlimit(RLIMIT_FSIZE, &small);
  const Ref<HttpRequest> load = http(server.url(), {.file = folder / "big"});
  finish(load, &server);
  // The limit holds for the whole process, so it is lifted before the check, which may write
  // output itself. Only the soft limit was lowered, since a lowered hard limit couldn't be raised
  // again.
  setrlimit(RLIMIT_FSIZE, &limit);
  std::signal(SIGXFSZ, before);
  CHECK(load->error == server.url() + " doesn't fit: there is no room left for " + folder / "big");
}
