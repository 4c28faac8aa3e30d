// True while a component's onStart() runs. What the component does then isn't caused by a tap.
#pragma once

bool isOnStartRunning();
