/*
 * Converts walk records to and from text with fields separated by "|". Encode writes the player's
 * own record, which starts with the room; Decode expects the uid before it, so the positions
 * differ by one. Bad numbers and short records throw inside fromFields, and Decode turns that into
 * a warning and an empty record, which callers know by its empty uid.
 */
#include "features/town/walk/WalkData.h"

#include <stdexcept>

#include "data/player/User.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "stage/persons/PersonModel.h"

namespace town {

// Values that would round to zero become plain 0, so -.04 doesn't keep its minus sign.
static std::string tenths(float value) { return decimals(std::abs(value) < .05f ? 0 : value, 1); }

std::string WalkData::Encode(int room, const User& player) const {
  return join({text(room), tenths(position.x), tenths(position.y), tenths(position.z), player.ride, player.dress, player.pet,
               tenths(rotation.x), tenths(rotation.y), tenths(rotation.z), tenths(moveSpeed)},
              "|");
}

template <class Number> static Number numberAt(const std::vector<std::string>& fields, size_t index) {
  Number value{};
  if (index >= fields.size() || !read(Json(fields[index]), value) || !std::isfinite(double(value)))
    throw std::invalid_argument("field " + text(index) + " is no number");
  return value;
}

static Vec3 pointAt(const std::vector<std::string>& fields, size_t index) {
  return {numberAt<float>(fields, index), numberAt<float>(fields, index + 1), numberAt<float>(fields, index + 2)};
}

static WalkData fromFields(const std::vector<std::string>& fields) {
  const auto word = [&](size_t index) { return index < fields.size() ? fields[index] : ""; };
  WalkData record;
  record.uid = word(0);
  // "17|C2" is a complete record: uid 17 and an action. It has to return here, before the fields
  // are read as numbers.
  if (word(1).starts_with('C')) {
    record.cmd = word(1);
    return record;
  }
  // Fields 0 to 6 are required, the later ones optional. Rotation fills 8 to 10 and therefore
  // needs at least 11 fields.
  if (fields.size() < 7) throw std::invalid_argument("too few fields");
  record.town = numberAt<int>(fields, 1);
  record.position = pointAt(fields, 2);
  record.ride = word(5);
  record.dress = word(6);
  if (fields.size() > 7) {
    record.pet = PersonModel::getRoleUrl(numberAt<int>(fields, 7));
    record.urlPic = PersonModel::getRolePic(numberAt<int>(fields, 7));
  }
  if (fields.size() > 10) record.rotation = pointAt(fields, 8);
  if (fields.size() > 11) record.moveSpeed = float(numberAt<int>(fields, 11));
  // Decode removes ordinary spaces from the whole record, so those within names come as no-break
  // spaces and are turned back here.
  record.name = replaced(word(12), "\u00a0", " ");
  record.title = word(13);
  record.lv = word(14);
  record.vip = word(15);
  record.isBot = word(16) == "1";
  return record;
}

WalkData WalkData::Decode(std::string_view record) {
  if (trimmed(record).empty()) return {};
  try {
    return fromFields(splitAll(replaced(std::string(record), " ", ""), "|"));
  } catch (const std::invalid_argument& error) {
    logWarning(std::string("WALK CMD DECODE ERROR :") + error.what());
    return {};
  }
}

bool WalkData::IsOutLimit(const WalkData& other) const {
  const Vec3 off = position - other.position;
  // A changed speed counts at once, so starts and stops are told even without much movement.
  // Otherwise .4 along x is within the limit, and .6 is not.
  return moveSpeed != other.moveSpeed || std::abs(off.x) > .5f || std::abs(off.y) > .25f || std::abs(off.z) > .5f;
}

Json EquieData::ToJsonData(Json into) const {
  into.set("eh", head);
  into.set("eb", body);
  into.set("ew", weapon);
  return into;
}

}  // namespace town
