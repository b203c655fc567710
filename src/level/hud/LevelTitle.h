#pragma once

#include <string>

#include "ui/texts/BaseLocalizer.h"

namespace game {

// How far it is to the end of the event, this level included.
std::string EventLevelTitle();

// Names the level that is played: by its number on the main map, else by the challenge or the event.
class LevelTitle : public BaseLocalizer {
 public:
  void RefreshText() override;
};

}  // namespace game
