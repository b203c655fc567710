#pragma once

#include <string>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

namespace game {

enum class BerryEffector;
enum class CoinEffector;

// Steps on the way into the game that each player takes once.
enum class FunnelEvents {
  GAME_LAUNCHED,
  TITLE_PLAY_CLICKED,
  COLLECTION_SCREEN_LOADED,
  GAMEPLAY_SCREEN_LOADED
};
ENGINE_ENUM(FunnelEvents, GAME_LAUNCHED, TITLE_PLAY_CLICKED, COLLECTION_SCREEN_LOADED, GAMEPLAY_SCREEN_LOADED)

// What is told about how the game is played. Never fails and never waits.
class Analytics {
 public:
  // Everything that is told, by name.
  static inline engine::Event<const std::string&> Told;

  static void Basic_Event(const std::string& name) { Told(name); }
  static void LevelStart_Event() { Told("LevelStart"); }
  static void Funnel_event(FunnelEvents step) { Told(engine::EnumName(step)); }
  static void Coins_Event(CoinEffector, int, const std::string&) { Told("Coins"); }
  static void Wumpleberries_Event(BerryEffector, int, const std::string&) { Told("Wumpleberries"); }
  static void UpdateCoinCurrency() {}
  static void UpdateWumpleberryCurrency() {}
  static void LogPlayerInventory() {}
  static void EndTrackLoadTime() { Told("LoadTime"); }
};

}  // namespace game
