#pragma once

#include <gmock/gmock.h>

#include "engine/objects/World.h"
#include "engine/resources/Template.h"
