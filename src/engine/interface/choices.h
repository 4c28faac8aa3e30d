#pragma once

// The list that an open Dropdown has laid over everything. False: there is none.
bool closeChoices();
