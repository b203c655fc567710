#pragma once

#include "engine/base/Event.h"

namespace game {

// One level on a map. The map's owner sets what it shows.
class IMapLevelButton {
 public:
  virtual ~IMapLevelButton() = default;
  engine::Event<IMapLevelButton&> ClickEvent;

  // Counted from 0.
  virtual int levelIndex() const = 0;
  virtual void SetLevelIndex(int index) = 0;
  virtual bool locked() const = 0;
  virtual void SetLocked(bool locked) = 0;
  virtual int starCount() const = 0;
  virtual void SetStarCount(int count) = 0;
  virtual void Init() = 0;
};

}  // namespace game
