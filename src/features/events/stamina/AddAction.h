// Buying provisions by a bare question, without the popup.
#pragma once

namespace events {

void AddAction();

}  // namespace events
