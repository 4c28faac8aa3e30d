// What lies beyond the game's own code: the publisher's kit, the share kit, the makers' utility plug-in. Each is called by class and
// method. What it has to say later arrives as text at an object's operation: tellGame("KestruneSDK", "OrvelSDKLoginCallBack", "{…}").
#pragma once
#include <stdexcept>
#include <vector>

#include "engine/core/describe.h"

struct NativeError : std::runtime_error {
  using std::runtime_error::runtime_error;
};
using NativeArguments = std::vector<Any>;

class NativeSide {
 public:
  virtual ~NativeSide() = default;
  // A text, or null of a method that gives nothing. Throws NativeError where there is no such class or method.
  virtual Json call(std::string_view type, std::string_view method, const NativeArguments& arguments) = 0;
};

// On the desktop there is no publisher's kit: the game runs on its own accounts, and the plug-in tells of this machine.
// Where the realm takes its money, a small development store answers purchases.
inline bool hasDevelopmentStore = false;
NativeSide& nativeSide();
void setNativeSide(NativeSide* other);  // null: this platform's own again

void tellGame(std::string_view object, std::string_view operation, const std::string& text);
