// The gold in the warehouse of the player's manor.
#pragma once

struct ManorGold;
int stockOf(const ManorGold& gold);
