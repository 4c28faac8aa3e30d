/*
 * Lists the columns that fill the escort table, the robbery settings and the player's escort
 * record, without logic of its own.
 */
#include "data/stages/escort.h"

DESCRIBE("base_dart", Base_dart, void, id, vip, quality, award, robbery_reward, despatch_loss, fight_loss, delivery_time, runTime,
         battleData, info);
DESCRIBE("base_dart_robber_set", Base_dart_robber_set, void, id, num, interval_time, set_time);
DESCRIBE("User_dart", User_dart, void, id, uid, did, schedule, waiting_time, haul_num, buy_haul_num, robber_num, buy_robber_num, encounter,
         robber, load);
