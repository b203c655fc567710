#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/objects/Component.h"
#include "social/challenges/LeaderboardData.h"

namespace engine {
class Animator;
class Template;
class Text;
}  // namespace engine

namespace game {

class VuvavedDynamoDB;

// On the tally: the player's row of the area challenge climbs past that of whoever is right behind. While a
// challenge runs that was announced, the panel is there from the start, so that the buttons below it don't
// move when the rows come.
class WinLevelAreaChallengeController : public engine::Component {
 public:
  // Empties the panel and asks for the rows. Without `forceInit`, only the first time.
  void Init(bool forceInit);
  // Now, or as soon as the rows are in place.
  void Animate();
  // The rows are placed once both have come.
  void HandleRankCallbackForUser(bool success, const LeaderboardData& own);
  void HandleReceivedTopPlayers(bool success, const std::vector<LeaderboardData>& rows);
  VuvavedDynamoDB* DynamoDb();

  void Fields(engine::Fields& f) override;

  bool IsInitialized = false;

 private:
  engine::Routine Load();
  void ShowNote(const std::string& textId);
  void PlaceRows();
  const ChallengeSlot* Runner() const;
  void AddRow(engine::GameObject& container, const ChallengeSlot& row);

  engine::Ref<engine::GameObject> m_topPlayerContent, m_bottomPlayerContent;
  std::shared_ptr<engine::Template> m_playerPrefab;
  engine::Ref<engine::Animator> m_animator;
  std::string m_animationTriggerName;
  engine::Ref<engine::GameObject> loading_;
  engine::Ref<engine::Text> note_;  // Why there are no rows.

  engine::Ref<VuvavedDynamoDB> m_wumpleDyanmoDb;
  std::vector<ChallengeSlot> m_players;  // By rank.
  std::optional<ChallengeSlot> m_currentPlayerData;
  bool isPlayerRankAvailable = false;
  bool isTopRankAvailable = false;
  bool animationEnabled = false;
  bool readyToAnimate = false;
};

}  // namespace game
