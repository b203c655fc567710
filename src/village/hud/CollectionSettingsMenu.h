#pragma once

#include <string>

#include "engine/base/PerRun.h"
#include "services/settings/SettingsMenu.h"

namespace game {

// The settings as the village offers them: with the developers' screens behind the about popup.
class CollectionSettingsMenu : public SettingsMenu {
 public:
  // The keys of the developers' popups, which the tools enter. Without them the buttons do nothing.
  struct DebugPopups {
    std::string friends, cohorts, gymLevels;
  };
  static inline engine::PerRun<DebugPopups> debugPopups;

 protected:
  void ListenTo(VuvavedSettingsPopup& popup, bool on) override;
  void ListenTo(AboutPopup& popup, bool on) override;

 private:
  using Self = CollectionSettingsMenu;

  void OpenABTestingCheats() { StartRoutine(LeaveAboutFor(debugPopups->cohorts)); }
  void OpenFriendsDebug() { StartRoutine(LeaveAboutFor(debugPopups->friends)); }
  void OpenGymLevels();
  void GoToTitle();
  void ResetCollectionScreen();
  engine::Routine LeaveAboutFor(std::string popupKey);
};

}  // namespace game
