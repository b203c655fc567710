#pragma once

#include <string>

#include "ui/texts/BaseLocalizer.h"

namespace game {

// How far it is to the end of the event, this level included.
std::string EventLevelTitle();

// How a level is called that was chosen to be played: by its number on the main map, else by the challenge or
// the event. A new player's first level counts as the first of the map.
std::string TitleOfLevel(int levelIndex);

// Names the level that is played.
class LevelTitle : public BaseLocalizer {
 public:
  void RefreshText() override;
};

}  // namespace game
