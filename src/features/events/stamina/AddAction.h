// Sells provisions with a plain question, without the provisions popup.
#pragma once

namespace events {

void AddAction();

}  // namespace events
