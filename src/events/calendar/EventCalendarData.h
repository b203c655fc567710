#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/base/Enum.h"
#include "engine/data/DateTime.h"
#include "events/minimap/MinimapEventData.h"

namespace engine {
struct Sprite;
}

namespace game {

enum class EventType {
  Minimap_default,
  Minimap_winter,
  Minimap_fall,
  Minimap_Castle,
  WumpleBerryHill_generic,
  WumpleberryHill_Valentines,
  WumpleberryHill_China,
  LevelChallenge,  // The seasonal event.
  SteakEvent,
  BrunkoChallenge,
  ChooseOne,
  AreaChallenge,
  TeamBattle,
  WumpleberryHill_Summer,
  WumpleberryHill_Autumn,
};
ENGINE_ENUM(EventType, Minimap_default, Minimap_winter, Minimap_fall, Minimap_Castle, WumpleBerryHill_generic,
            WumpleberryHill_Valentines, WumpleberryHill_China, LevelChallenge, SteakEvent, BrunkoChallenge,
            ChooseOne, AreaChallenge, TeamBattle, WumpleberryHill_Summer, WumpleberryHill_Autumn)

// A map's of that look. Its picture in Calendar has the kind's name.
std::optional<EventType> KindOf(MinimapEventType look);

// One row of the events calendar.
struct EventCalendarData {
  EventType type = EventType::Minimap_default;
  std::string id;
  std::string name;  // The text id of its title, where its kind has none.
  engine::DateTime startDate, endDate;
  int minLevelToUnlock = 0;
  bool showTimer = true;
  bool isTopEvent = false;
  std::shared_ptr<engine::Sprite> backgroundSprite;

  bool IsMap() const;
  bool IsRunning() const;
  bool IsEventUnlocked() const;
  bool IsEventCompleted() const;
};

}  // namespace game
