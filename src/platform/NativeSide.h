// Code outside the game: the publisher's SDK, the share SDK, the makers' utility plug-in. The game calls them by class and method. Their
// later answers arrive as text at an object's operation: tellGame("KestruneSDK", "OrvelSDKLoginCallBack", "{…}").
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
  // Returns the method's result, or null if it has none. Throws NativeError if there is no such class or method.
  virtual Json call(std::string_view type, std::string_view method, const NativeArguments& arguments) = 0;
};

// The desktop has no publisher's SDK: the game uses its own accounts, and the plug-in describes this machine.
// A small development store handles purchases, if the server accepts its payments.
inline bool hasDevelopmentStore = false;
NativeSide& nativeSide();
void setNativeSide(NativeSide* other);  // null: back to this platform's own

void tellGame(std::string_view object, std::string_view operation, const std::string& text);
