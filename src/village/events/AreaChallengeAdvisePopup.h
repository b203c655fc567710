#pragma once

#include <functional>

#include "events/challenges/ZoneLooks.h"
#include "ui/popups/ClosePopup.h"

namespace engine {
class Text;
}

namespace game {

class CollectionHudManager;

// Tells of an area challenge that has begun, and leads on to its board. It closes itself.
class AreaChallengeAdvisePopup : public ClosePopup {
 public:
  void OpenLeaderboard();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

  // Called once, when the player leaves this popup or the board that it has led to.
  std::function<void()> closeCallback;

 protected:
  void OnEnable() override;
  void OnCloseClicked() override;

 private:
  std::string AdviceFor(const std::string& zoneName) const;

  engine::Ref<engine::ImageView> m_zoneImage;
  engine::Ref<engine::Text> m_zoneText;
  std::vector<AreaChallengeZoneImagesConfig> m_zoneImagesConfigs;
  std::string m_zoneNameBaseKey = "AreaChallenge_Info_1";
  engine::Ref<CollectionHudManager> m_collectionHudManager;
};

}  // namespace game
