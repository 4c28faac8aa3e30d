/*
 * Describes the component, so that its cells can be filled in by name.
 */
#include "spare/login/CellServers.h"

DESCRIBE("zelq.ui.cover.CellServers", CellServers, void, cell);
