#pragma once

// What nearly every file of the game includes, compiled once.
#include "engine/Precompiled.h"
#include "engine/base/Event.h"
#include "engine/base/Log.h"
#include "engine/base/PerRun.h"
#include "engine/objects/Component.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/Methods.h"
#include "engine/objects/Time.h"
#include "engine/objects/World.h"
#include "engine/resources/Asset.h"
#include "engine/resources/Template.h"
#include "engine/routines/Task.h"
