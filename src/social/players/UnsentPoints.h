#pragma once

#include <map>
#include <string>

#include "online/backend/BackendRecords.h"

namespace game {

// Weekly points that the back-end has not confirmed. They stand in the preferences, one entry for each
// player, so that a game that ends before they are sent loses none.
struct UnsentPoints {
  std::string statistic;
  int version = 0;  // Of the statistic's board; 0 while it isn't known.
  int counted = 0;  // What the back-end had before them.
  int points = 0;

  // An empty id stands for a player who has not signed in yet.
  static void Keep(const std::string& playerId, const UnsentPoints& unsent);
  static UnsentPoints Of(const std::string& playerId);
  static void Forget(const std::string& playerId);

  // Those that are not among these statistics of the player.
  int MissingIn(const std::map<std::string, online::Statistic>& statistics) const;

  void Fields(engine::Fields& f);
};

}  // namespace game
