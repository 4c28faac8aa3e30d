// A store for trying out purchases without one: it asks what is to happen to each. It speaks as the publisher's kit does.
#pragma once
#include "platform/NativeSide.h"

Json developmentStore(std::string_view method, const NativeArguments& arguments);  // of the kit's own class
