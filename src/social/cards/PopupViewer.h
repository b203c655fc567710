#pragma once

#include <functional>
#include <string>

namespace online {
struct EntityLeaderboardRow;
}

namespace game {

class ClanRow;
class SelectedPlayerPopup;
struct ClanData;
struct PlayerLeaderboardEntry;

struct EditProfilePopupRequest {
  std::string playerName;
  bool fromTitleScreen = false;
  std::function<void()> OnYesAction;
  std::function<void()> OnNoAction;
};

// Opens the windows of the social screens, and hands them what they show.
class PopupViewer {
 public:
  static void ShowEditProfilePopup(const EditProfilePopupRequest& request);
  static SelectedPlayerPopup* ShowSelectedPlayerPopup(const PlayerLeaderboardEntry& entry,
                                                      bool isWeekly = false);
  // The card of a team in a ranking, and that of one that was searched for.
  static void ShowSelectedClanPopup(const online::EntityLeaderboardRow& entry);
  static void ShowSelectedClanPopup(const ClanData& clanData, ClanRow* clanRow);
  static void ShowTeamInfoPanelPopup();
  static void ShowWeeklyInfoPanelPopup();
};

}  // namespace game
