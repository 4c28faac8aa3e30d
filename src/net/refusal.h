// Who asks, and what becomes of it. What the interface makes of that: ui/views/asking.h.
#pragma once
#include <optional>

#include "net/SocketServer.h"
#include "net/api.h"

// It counts for each request that is made as long as it stands, and no longer: one that leaves in a later callback needs its own. What it
// leaves out is as around it.
//   const Asking own{.page = pageOf(*this), .unseen = true};
//   api(this, "Dart.toteEnd", …);
struct Asking {
  std::optional<Watch> page = {};  // it asks by itself, and not the player
  bool unseen = false;             // nobody waits for it, nor for what its reply leads to: no sand-glass stands over what he does meanwhile
  bool insists = false;            // it has to arrive, as a fight's result or a paid order does: it is asked until it is answered
  ErrorReply orElse = {};          // it was refused, and the player has read why

  class Standing {
   public:
    explicit Standing(Asking& own);
    ~Standing() { latest = around; }
    Standing(const Standing&) = delete;

   private:
    const Asking* const around;
  };
  const Standing standing = Standing(*this);
  static inline const Asking* latest = nullptr;
  static bool isUnseen() { return latest && latest->unseen; }  // true: a page does this by itself, nobody has pressed for it
};

// Who has changed something before he asks takes it back here:
//   isDigging = true;
//   const OrElse stop{this, [this] { isDigging = false; }};
//   port<Port_Dig>()->ToApi_Dig(place, …);
class OrElse {
 public:
  template <class C, class F> [[nodiscard]] OrElse(C* owner, F run) : own{.orElse = {owner, run}} {}

 private:
  const Asking own;
};

// A request as it was made.
struct Asked {
  std::string name;
  Json parameters;
  Reply then;
  ErrorReply orElse;
  bool wait;
  Watch page = {};  // that has asked it by itself, if one has
  bool unseen = false, insists = false;
  int number = 0;  // later ones have higher numbers
};
extern Question<void(Asked& asked)> beforeAsked;  // tells the page
extern Question<void(const Asked& asked, const Json& reply)> handReply;
extern Question<bool(const Asked& asked, const Json& reply, const std::string& why)> asksAgain;  // else it stays refused
