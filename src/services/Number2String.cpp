#include "services/Number2String.h"

#include "services/Language.h"

// Ids of texts; 0 is none.
static std::string nameOf(std::initializer_list<int> ids, int index) {
  return index >= 0 && index < int(ids.size()) && ids.begin()[index] ? say(ids.begin()[index]) : "";
}

std::string Number2String::GetData(ENumber2String what, int index) {
  switch (what) {
    case ENumber2String::QUALITY_CH: return nameOf({0, 19032, 19033, 19034, 19035, 19036}, index);
    case ENumber2String::QUALITY: return nameOf({0, 358, 359, 360, 361, 362}, index);
    case ENumber2String::QUALITY_COLOR: return nameOf({71549, 71550, 71551, 71552, 71553, 71554}, index);
    case ENumber2String::CAREER: return nameOf({425, 19037, 19038, 19039, 19040, 19041}, index);
    case ENumber2String::GUILD_DUTY: return nameOf({19042, 19043, 19044}, index);
    case ENumber2String::RANK_LIST_INFO: return nameOf({19045, 19046, 19047}, index);
    default: return {};
  }
}

std::string Number2String::QUALITY(int index) { return nameOf({357, 358, 359, 360, 361, 362, 444}, index); }
std::string Number2String::CAREER(int index) { return nameOf({0, 19037, 19038, 19039}, index); }
std::string Number2String::CAREER_NAME(int index) { return nameOf({425, 426, 427, 428}, index); }
std::string Number2String::NATION(int index) { return nameOf({47001, 47002, 47003, 47004}, index); }
std::string Number2String::EquipType(int type) { return nameOf({0, 368, 372, 369, 370, 373, 371}, type); }
std::string Number2String::EquipEvoType(int type) { return nameOf({368, 421}, type); }
