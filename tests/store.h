// A bundle store on this machine that can imitate a bad connection.
#pragma once
#include <algorithm>
#include <map>

#include "engine/core/text.h"
#include "engine/io/files.h"
#include "engine/io/tcp.h"

// Answers HTTP requests from a folder, and can cut, slow, replace or withhold the answers. Nothing
// runs by itself: a test sets the fields, gives url() to the game and calls serve() again and
// again while it waits. A call takes in new connections, collects their bytes, lets answer() build
// a reply once a request is complete, and sends some or all of it. The fields are read as the
// requests are handled, so a test can change them between calls, and asked shows which files were
// requested and how often.
class Store {
 public:
  explicit Store(std::string folder) : folder(std::move(folder)) {}
  std::string folder;
  std::map<std::string, int> asked;  // requests for each file
  std::string url() const { return "http://127.0.0.1:" + text(server.port()) + "/"; }
  std::string reply;                           // of the service that returns the store's address
  size_t cutAfter = 0;                         // after so many bytes of a body the connection breaks; 0: never
  std::map<std::string, std::string> instead;  // what is sent in place of a file
  std::map<std::string, int> status;
  int slow = 0;         // bytes sent at a time; 0: all
  bool silent = false;  // accepts requests and never answers

  void serve() {
    while (auto guest = server.accept()) guests.push_back({std::move(guest)});
    for (Guest& guest : guests) {
      while (const auto news = guest.link->next()) {
        if (news->kind == TcpNews::bytes) guest.asked += news->text;
        else if (news->kind == TcpNews::closed || news->kind == TcpNews::failed) guest.over = true;
      }
      // A request may arrive in parts over several calls, so it waits until the blank line after
      // its headers is there. It also waits while an earlier answer is still being sent.
      const size_t end = guest.asked.find("\r\n\r\n");
      if (end != std::string::npos && !silent && guest.answer.empty()) {
        answer(guest, guest.asked.substr(0, end));
        // Removes just this request, so the start of a next one on the same connection is kept.
        guest.asked.erase(0, end + 4);
      }
      if (guest.answer.empty()) continue;
      // One piece for each call: with slow at 1000, an answer of 2500 bytes goes out as 1000, 1000
      // and 500 over three calls.
      const size_t piece = slow ? std::min(size_t(slow), guest.answer.size()) : guest.answer.size();
      guest.link->send(guest.answer.substr(0, piece));
      guest.answer.erase(0, piece);
      // The connection breaks once the shortened answer has been sent. The flush comes before the
      // close, so that the promised bytes still go out.
      if (guest.answer.empty() && guest.cut) {
        guest.link->flush(1);
        guest.link->close();
        guest.over = true;
      }
    }
    // Removed after the loop, because erasing inside it would invalidate the range being walked.
    std::erase_if(guests, [](const Guest& guest) { return guest.over; });
  }

 private:
  struct Guest {
    std::unique_ptr<TcpLink> link;
    std::string asked = {}, answer = {};
    bool cut = false, over = false;
  };

  void answer(Guest& guest, const std::string& request) {
    // 5 is the length of "GET /", so "GET /a/b.bin?x HTTP/1.1" gives "a/b.bin". The query is
    // dropped, so it changes neither the file nor its count.
    std::string path = request.substr(5, request.find(' ', 5) - 5);
    path = path.substr(0, path.find('?'));
    ++asked[path];
    // A replacement goes before the "where" service and before a real file.
    std::string body = instead.contains(path)        ? instead[path]
                       : path == "where"             ? reply
                       : isFile(folder + "/" + path) ? readFile(folder + "/" + path)
                                                     : "";
    // A set status wins over the others. Otherwise an empty body means 404, also for a file that
    // exists but is empty.
    int code = status.contains(path) ? status[path] : body.empty() ? 404 : 200;
    std::string more;
    const size_t range = request.find("Range: bytes=");
    if (range != std::string::npos && code == 200) {
      // 13 is the length of "Range: bytes=". The end of a range is ignored and the rest of the
      // file sent: from 400 in 1000 bytes gives "bytes 400-999/1000" and 600 bytes. A start beyond
      // the end gets the whole file with 200.
      const size_t from = size_t(as<int>(Json(request.substr(range + 13, request.find('-', range) - range - 13))));
      if (from < body.size()) {
        more = "Content-Range: bytes " + text(from) + "-" + text(body.size() - 1) + "/" + text(body.size()) + "\r\n";
        body.erase(0, from);
        code = 206;
      }
    }
    // The length is that of the uncut body, so a client can tell that a broken answer is short.
    guest.answer = "HTTP/1.1 " + text(code) + " Fine\r\n" + more + "Content-Length: " + text(body.size()) + "\r\n\r\n";
    guest.cut = cutAfter && body.size() > cutAfter;
    guest.answer += guest.cut ? body.substr(0, cutAfter) : body;
  }

  TcpServer server;
  std::vector<Guest> guests;
};
