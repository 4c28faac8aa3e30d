// Goods of the shops, and the exchange of rubies for gold.
#pragma once
#include "data/table.h"

struct Base_shop : Object {
  int id = 0, price = 0, hot = 0, isShow = 0, buylv = 0;
  int type = 0;  // the shop's page: 2 dresses, 3 mounts
  std::string payType;
  std::string award;  // without a count
};

struct Base_shop_mall : Object {
  int id = 0, type = 0, daily_type = 0, isfree = 0, quality = 0, show_time = 0, state = 0, aN = 0, aMax = 0, aET = 0, recharge_type = 0,
      recharge_price = 0;
  int index = -1;  // not used by the game yet
  std::string award, price, info;
  std::string fpid;     // set: paid with money
  bool isCard() const;  // whether it is a hero or a hero's shards
};

struct Base_point_shop : Object {
  int id = 0, payType = 0, price = 0, hot = 0, isShow = 0, buylv = 0;
  std::string award;
};

// The points that a player gets for buying the num-th share in the raffle.
struct Base_point_exchange : Object {
  static inline const Table<Base_point_exchange> table{"base_point_exchange"};
  int id = 0, num = 0, exchange = 0;
  int type = 0;  // 1: today, 2: in all
};

struct User_shop : Object {
  int id = 0, serverTime = 0;
  std::string uid;
};

// An offer of the mall that sells a single thing. The game suggests it if the player has too little of that.
struct ExchangeVO_TipBuy : Object {
  int id = 0;
  std::string alone;
};

struct User_gold_pointing : Object {
  int id = 0, uid = 0, spar = 0, gold = 0, timeStamp = 0;
  int multiple = 0;  // 2 or more: a lucky exchange
};

struct User_golddigging : Object {
  int pid = 0, dignum = 0, click = 0, goldcount = 0, golddiggingtime = 0;
  std::string uid;
};

struct User_pointGold : Object {
  int goldlv = 0, count = 0, getgoldtimeLogin = 0, movespar = 0, totalcount = 0;
  std::string uid;
};
