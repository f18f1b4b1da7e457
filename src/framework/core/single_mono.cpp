#include "framework/core/single_mono.h"

COMPONENT(DontDestroy)
