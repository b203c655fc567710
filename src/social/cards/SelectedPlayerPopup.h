#pragma once
#include "social/cards/SocialWindow.h"
#include "engine/base/Event.h"
namespace game {
struct PlayerLeaderboardEntry;
class SelectedPlayerPopup : public SocialWindow {
 public:
  // When it has closed; after a change of role, when that has been answered.
  engine::Event<> OnPopupClosed;
  void Setup(const PlayerLeaderboardEntry& entry);
  void Hide() override;
};
}  // namespace game
