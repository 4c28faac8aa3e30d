// Widgets that wait for the server.
#pragma once
#include "engine/interface/widgets.h"

// Right after its request is sent: the button stays down and takes no press until the answer is there, whatever that is.
void holdUntilAnswered(const Ref<Button>& button);

// Counts down to a server time and then asks, once for that time: a redraw with the same time, because the server's clock is a
// little behind, doesn't ask again. format and pattern as for countdown().
void countdownThenAsk(const Ref<Text>& label, int64_t until, Callback<> ask, std::string format = "h:m:s", std::string pattern = {});
