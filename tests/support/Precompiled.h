#pragma once

// Only what never changes: a header of ours, taken from the compiler's cache with another file time, would
// count as a second one of the same name.
#include <gmock/gmock.h>

#include <coroutine>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>
