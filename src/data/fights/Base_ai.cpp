/*
 * Connects the columns of base_ai with the fields of its rows.
 */
#include "data/fights/Base_ai.h"

DESCRIBE("base_ai", Base_ai, void, id, name, data, content, effect);
