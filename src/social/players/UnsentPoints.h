#pragma once

#include <string>

namespace engine {
class Fields;
}

namespace game {

// Weekly points that the back-end has not confirmed. They stand in the preferences, one entry for each
// player, so that a game that ends before they are sent loses none.
struct UnsentPoints {
  std::string statistic;
  std::string receipt;  // Some may have been counted under it.
  int points = 0;

  // An empty id stands for a player who has not signed in yet.
  static void Keep(const std::string& playerId, const UnsentPoints& unsent);
  static UnsentPoints Of(const std::string& playerId);
  static void Forget(const std::string& playerId);
  // When another user of the identity service goes on here: those of nobody yet are the last one's.
  static void Exchange(const std::string& userBefore, const std::string& userId);

  void Fields(engine::Fields& f);
};

}  // namespace game
