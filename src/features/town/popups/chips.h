// How powerful a device is. From strongRank on it can show the fine picture.
#pragma once
#include <string>

#include "engine/core/question.h"

struct DeviceInfo;

namespace town {

constexpr int strongRank = 3;
int rankOf(const DeviceInfo& device, const std::string& cpuModels);  // cpuModels: "4 MODEL,-1 MODEL". A model without a rank is estimated

extern Question<int(int64_t totalMemory)> firstQuality;  // a device's default picture quality; 0 is the best

}  // namespace town
