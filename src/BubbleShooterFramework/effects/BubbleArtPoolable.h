#pragma once

#include "foundation/pool/BasePoolable.h"

namespace shooter {

// The root of what a bubble looks like, hung under its art placement. Kinds whose art does something derive
// from it.
class BubbleArtPoolable : public BasePoolable {};

}  // namespace shooter
