#pragma once

#include "engine/base/PerRun.h"
#include "ui/popups/ClosePopup.h"

namespace engine {
class Text;
}

namespace game {

class TextWithFieldLocalizer;

// Who made the game and which version it is. Where cheats are allowed, also the way to the developers'
// screens.
class AboutPopup : public ClosePopup {
 public:
  engine::Event<> SupportClickEvent;

  // For development.
  engine::Event<> NewDailyGiftRequested;
  engine::Event<> ABTestingCheatClickedEvent;
  engine::Event<> GymLevelsClickedEvent;
  engine::Event<> GoToTitleClickedEvent;
  engine::Event<> ResetCollectionScreenClickedEvent;
  engine::Event<> FriendsDebugClickedEvent;

  // Outlines what stands in the village, from its next opening on.
  static inline engine::PerRun<bool> IsGridWanted;

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnEnable() override;

 private:
  void OnSupportButtonClicked();
  void DispatchNewDailyGiftRequested() { NewDailyGiftRequested(); }
  void DispatchABTestingClicked() { ABTestingCheatClickedEvent(); }
  void DispatchGymLevelsClicked() { GymLevelsClickedEvent(); }
  void DispatchFriendsDebugClicked() { FriendsDebugClickedEvent(); }
  void OnCollectionGridClicked();
  void OnGotoTitleClicked() { GoToTitleClickedEvent(); }
  void OnResetCollectionClicked() { ResetCollectionScreenClickedEvent(); }

  engine::Ref<engine::Button> m_supportButton;
  engine::Ref<TextWithFieldLocalizer> version;
  engine::Ref<engine::GameObject> cheats;
  engine::Ref<engine::Text> m_adsGracePeriod, m_collectionGridText;
};

}  // namespace game
