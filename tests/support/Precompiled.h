#pragma once

#include "foundation/Precompiled.h"
// After ours, which says how the standard library is to be read.
#include <gmock/gmock.h>
