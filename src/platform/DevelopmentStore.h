// Replaces the store during development: asks what should happen to each purchase, and answers as the publisher's SDK does.
#pragma once
#include "platform/NativeSide.h"

Json developmentStore(std::string_view method, const NativeArguments& arguments);  // handles calls to the SDK's class OrvelSDKUtil
