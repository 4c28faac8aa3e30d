// How powerful a device is. From strongRank on it can show the fine picture.
#pragma once
#include <string>

#include "engine/core/question.h"

struct DeviceInfo;

namespace town {

constexpr int strongRank = 3;
// Looks up the processor's rank in cpuModels, such as "4 MODEL,-1 MODEL". Estimates it if it is -1 or missing.
int rankOf(const DeviceInfo& device, const std::string& cpuModels);

extern Question<int(int64_t totalMemory)> firstQuality;  // a device's default picture quality; 0 is the best

}  // namespace town
