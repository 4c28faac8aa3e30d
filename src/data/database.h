// The configuration database that came with the update.
#pragma once
#include "engine/io/database.h"

Database& configuration();
