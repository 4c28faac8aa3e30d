// Sells provisions by a simple question, without their popup.
#pragma once

namespace events {

void AddAction();

}  // namespace events
