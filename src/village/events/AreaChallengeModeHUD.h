/*
 * Declares the area challenge's button and the per-zone settings for its look. Taps and board
 * actions arrive through thin public methods that pass to the shared code in ChallengeButton,
 * which in turn reads the challenge's state through CacheState and HasState.
 */
#pragma once

#include "events/challenges/AreaChallengeManager.h"
#include "events/challenges/ZoneLooks.h"
#include "village/events/ChallengeButton.h"

namespace game {

// How the button looks for one zone.
struct AreaChallengeZoneButtonImageConfig {
  AreaChallengeZone zone{};
  // When null, the button's present picture stays.
  std::shared_ptr<engine::Sprite> buttonSprite;
  // A localization key; when empty, the label stays as it is.
  std::string buttonTextKey;

  void Fields(engine::Fields& f);
};

// The village's button for the challenge of an area. A new challenge is introduced by the advice.
class AreaChallengeModeHUD : public ChallengeButton {
 public:
  AreaChallengeModeHUD();

  void HandleBrunkosIconClicked() { OpenAreaChallengeLeaderboard(); }
  void OpenAreaChallengeLeaderboard(Callback closeCallbackAction = {});
  void OpenAreaChallengeAdvise(Callback closeCallbackAction = {});
  void HandlePlayChallengeLeaderboard() { PlayFromBoard(); }
  void CloseChallengeLeaderboard() { CloseBoard(); }
  void HandleCollectButtonChallengeLeaderboard() { CollectFromBoard(); }

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void ShowTexts() override;
  void OnCreate() override;

 private:
  // Takes a snapshot, which doesn't follow later changes until it is taken again.
  void CacheState() override { m_activeChallengeData = AreaChallengeManager::GetCurrentChallengeState(); }
  bool HasState() const override { return m_activeChallengeData.has_value(); }
  void StartLevel() override;
  void ShowZone();

  // Empty until the first CacheState, or when there is no current challenge.
  std::optional<ActiveAreaChallengeData> m_activeChallengeData;
  engine::Ref<engine::Text> m_zoneButtonText;
  engine::Ref<engine::ImageView> m_zoneButtonImage;
  // When false, ShowZone changes neither the picture nor the text.
  bool m_customizeZoneButtonImage = true;
  std::vector<AreaChallengeZoneButtonImageConfig> m_zoneButtonImageConfigs;
};

}  // namespace game
