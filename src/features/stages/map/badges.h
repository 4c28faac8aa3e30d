// The red dots of the story: root/copy/normal/copy_3/prize is a star box of the third chapter that waits.
#pragma once
#include <string>

namespace story {
std::string redOfKind(int copyType);
}
