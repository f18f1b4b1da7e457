#pragma once
// All that most windows need, for their .cpp. docs/templates.md shows each piece.
#include "engine/text/numbers.h"
#include "engine/ui/image.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"
#include "framework/notice/notices.h"
#include "framework/text/text.h"
#include "inventory/pay.h"
#include "ui/kit/cell_list.h"
#include "ui/kit/controls.h"
#include "ui/kit/displays.h"
#include "ui/kit/item_cell.h"
#include "ui/kit/tabs.h"
