// Says how requests are made, and what happens if they are refused. ui/views/asking.h repeats those that a page makes by itself.
#pragma once
#include <optional>

#include "net/SocketServer.h"
#include "net/api.h"

// Applies to all requests made in its scope. A request made in a later callback needs its own.
// Fields that are left out come from the Asking around it.
//   const Asking own{.page = pageOf(*this), .unseen = true};
//   api(this, "Dart.toteEnd", …);
struct Asking {
  std::optional<Watch> page = {};  // the page that asks automatically: the player has pressed nothing
  bool unseen = false;             // the player isn't waiting for the reply, nor for requests that follow from it: no spinner is shown
  bool insists = false;            // repeated until it is answered, such as a fight's result or a paid order
  ErrorReply orElse = {};          // runs after a refusal, unless the request will be repeated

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
  static bool isUnseen() { return latest && latest->unseen; }  // whether the player isn't waiting for requests made now
};

// Undoes a change if the request is refused:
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
  Watch page = {};  // the page that has asked automatically, if any
  bool unseen = false, insists = false;
  int number = 0;  // later ones have higher numbers
};
extern Question<void(Asked& asked)> beforeAsked;  // notes which page asks
extern Question<void(const Asked& asked, const Json& reply)> handReply;
extern Question<bool(const Asked& asked, const Json& reply, const std::string& why)> asksAgain;  // false: the refusal is final
