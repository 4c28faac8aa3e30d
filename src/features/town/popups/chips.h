// How strong a device is. From strongRank on it bears the fine picture.
#pragma once
#include <string>

#include "engine/core/question.h"

struct DeviceInfo;

namespace town {

constexpr int strongRank = 3;
int rankOf(const DeviceInfo& device, const std::string& cpuModels);  // "4 MODEL,-1 MODEL"; one that isn't ranked there is estimated

extern Question<int(int64_t totalMemory)> firstQuality;  // which picture the game gives a device by itself; 0 is the best

}  // namespace town
