// As long as it stands, nobody waits for what is asked, nor for what the replies lead to: no sand-glass stands over what he does meanwhile.
// What others do, or a clock, makes a page ask so.   const Unseen now; lookAgain();
#pragma once

class Unseen {
 public:
  Unseen();
  ~Unseen();
  Unseen(const Unseen&) = delete;

 private:
  const bool before;
};
