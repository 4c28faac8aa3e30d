/*
 * Empties `then` before running it, so the callback may set another.
 */
#include "ui/views/WhenHidden.h"

#include <utility>

#include "ui/screens.h"

DESCRIBE("WhenHidden", WhenHidden, void);

void WhenHidden::onDisable() { std::exchange(then, {})(); }
