#pragma once

// Closes the list of an open Dropdown. False: none is open.
bool closeChoices();
