// Makes the final record of a result from the server's reply, with a function for each kind of fight.
#pragma once
#include "battle/results/FightEndVo.h"
#include "battle/results/reporting.h"

// Turns one server reply into the record that a result screen shows. The public functions take no
// arguments and share one return type, so a row of endings.cpp can point at whichever of them fits
// its fight. The shared steps build on each other: withAwards makes the record, withGains adds to
// it, and withStars goes last. The reader keeps references, so the reply, the awards and the
// player's earlier state must outlive it.
struct ReplyReader {
  ReplyReader(const PlayerBefore& before, const Json& reply, const FightAwards& awards);
  const PlayerBefore& before;
  const Json& reply;
  const FightAwards& awards;
  const bool won;

  // plain() reads only the awards. gains() also reads experience and gold, and stars() also the stars.
  template <class Vo> Ref<FightEndVo> plain() const { return withAwards<Vo>(); }
  template <class Vo> Ref<FightEndVo> gains() const { return withGains<Vo>(); }
  template <class Vo> Ref<FightEndVo> stars() const { return withStars<Vo>(); }
  Ref<FightEndVo> stage() const { return common(-1); }
  Ref<FightEndVo> cityBoss() const;
  Ref<FightEndVo> arena() const;
  Ref<FightEndVo> superArena() const;
  Ref<FightEndVo> mounts() const;
  Ref<FightEndVo> hunt() const;
  Ref<FightEndVo> worldBoss() const;
  Ref<FightEndVo> worldBossHelp() const;
  Ref<FightEndVo> guildBoss() const;
  Ref<FightEndVo> tower() const;
  Ref<FightEndVo> team() const;
  Ref<FightEndVo> maze() const;
  Ref<FightEndVo> sideStory() const;
  Ref<FightEndVo> campaign() const;
  Ref<FightEndVo> daily() const;
  Ref<FightEndVo> siege() const;
  Ref<FightEndVo> endless() const;

 private:
  Ref<FightEndVo> common(int stageLevel) const;
  void takeGains(FightEndCommonVo& record, int goldReceived = 0) const;
  static void takeStars(FightEndVo& record);

  template <class Vo> Ref<Vo> withAwards() const {
    const auto record = make<Vo>();
    record->awards = join(awards.drops());
    return record;
  }
  // takeGains needs a FightEndCommonVo, so Vo must derive from it. With an empty awards.all that
  // step is skipped, and the record keeps its default gains.
  template <class Vo> Ref<Vo> withGains() const {
    const Ref<Vo> record = withAwards<Vo>();
    if (!awards.all.empty()) takeGains(*record);
    return record;
  }
  template <class Vo> Ref<Vo> withStars() const {
    const Ref<Vo> record = withGains<Vo>();
    takeStars(*record);
    return record;
  }
  template <class Vo> Ref<Vo> duel() const;
};
