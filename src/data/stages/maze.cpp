/*
 * Lists by name the fields of the maze's tables, of the player's state in it and of its log.
 */
#include "data/stages/maze.h"

// User_maze::BaseData finds its row by comparing layer, not id, so layer has to stay in this list.
DESCRIBE("base_maze", Base_maze, void, id, layer, cost_physical, battleData, escort_city, dead_cost_pro);
DESCRIBE("base_maze_props", Base_maze_props, void, id, type, name, property, skill_buff, addNumber, addPercent);
DESCRIBE("base_maze_shop", Base_maze_shop, void, id, type, items, price, original_price);
DESCRIBE("base_maze_box", Base_maze_box, void, id, type, award);
DESCRIBE("base_maze_enemy", Base_maze_enemy, void, id, type, award);
DESCRIBE("User_maze", User_maze, void, id, uid, layer, physical, event_open, event_type, event_content, record_award, record_property,
         revival, dead);
DESCRIBE("User_maze_intelligence", User_maze_intelligence, void, id, uid, ouid, ouid_name, content, times);
