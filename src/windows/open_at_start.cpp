/*
 * Registers OpenAtStart, which opens the window named in its field.
 */
#include "windows/open_at_start.h"

COMPONENT(OpenAtStart)
