// Includes what most screens need: lists, tabs, cells, texts, popups, and ways to other screens.
#pragma once
#include "services/Language.h"
#include "ui/badges/RedNodeController.h"
#include "ui/blocks/waiting.h"
#include "ui/cells/CellItemList.h"
#include "ui/func/Func.h"
#include "ui/lists/DataListController.h"
#include "ui/lists/TabController.h"
#include "ui/lists/showList.h"
#include "ui/tips/TipPort.h"
