/*
 * Fills a friend from JSON: the plain fields by name, then his heroes from "user_pet" in
 * afterRead. isSelect isn't described, so it keeps its default.
 */
#include "spare/friends/CellFriendVo.h"

#include "data/fights/FightPlayerVO.h"

DESCRIBE("zelq.ui.friend.CellFriendVo", CellFriendVo, void, name, love, uid, (power, "fight"), (roleID, "roleId"), isFriend);

void CellFriendVo::afterRead(const Json& json) { listPet = GetUserPetsFromJson(json["user_pet"], {}, FightPlayerVO()); }
