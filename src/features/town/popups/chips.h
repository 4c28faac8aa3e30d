// How strong a device is. From strongRank on it bears the fine picture.
#pragma once
#include <string>

struct DeviceInfo;

namespace town {

constexpr int strongRank = 3;
int rankOf(const DeviceInfo& device, const std::string& cpuModels);  // "4 MODEL,-1 MODEL"; one that isn't ranked there is estimated

}  // namespace town
