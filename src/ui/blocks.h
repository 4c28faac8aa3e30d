// Includes all shared blocks of screens. docs/views.md explains them.
#pragma once
#include "engine/interface/arrangements.h"
#include "engine/interface/dragging.h"
#include "engine/interface/meters.h"
#include "engine/interface/sparks.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/GoalRow.h"
#include "ui/blocks/Standings.h"
#include "ui/blocks/needs.h"
#include "ui/blocks/showHero.h"
#include "ui/blocks/waiting.h"
