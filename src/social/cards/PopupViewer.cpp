/*
 * Opens a social window from its template and at once calls the window's Setup with the data to
 * show. The templates come from one data asset, looked up at each call. Each function pairs a
 * template with the component class expected on it, so the two must be changed together.
 */
#include "social/cards/PopupViewer.h"

#include "engine/objects/GameObject.h"
#include "social/cards/SelectedPlayerPopup.h"
#include "social/cards/TeamCards.h"
#include "social/profile/EditProfilePopup.h"
#include "social/rankings/WeeklyInfoPopup.h"
#include "ui/screens/UIView.h"

namespace game {
namespace {

// The windows' templates.
class PopupPrefabs : public QzScriptableObject {
 public:
  UIView::Prefab EditProfilePopup, SelectedPlayerPopup, SelectedClanPopup, SelectedGroupPopup, TeamInfoPopup,
      WeeklyInfoPopup;

  // The text names are the keys under which the asset lists its templates; a new window needs a
  // member and a line here.
  void Fields(engine::Fields& f) override {
    f("EditProfilePopup", EditProfilePopup);
    f("SelectedPlayerPopup", SelectedPlayerPopup);
    f("SelectedClanPopup", SelectedClanPopup);
    f("SelectedGroupPopup", SelectedGroupPopup);
    f("TeamInfoPopup", TeamInfoPopup);
    f("WeeklyInfoPopup", WeeklyInfoPopup);
  }
};
ENGINE_DATA_ASSET(PopupPrefabs);

// The asset has to exist, as the result is used without a check.
PopupPrefabs& Prefabs() {
  return *QzScriptableObject::Get<PopupPrefabs>();
}

template <class Window>
Window& Show(const UIView::Prefab& prefab) {
  // The opened object itself must carry a Window component, because the pointer is dereferenced
  // right away.
  return *UIView::ShowWindow(prefab).Get<Window>();
}

}  // namespace

void PopupViewer::ShowEditProfilePopup(const EditProfilePopupRequest& request) {
  Show<EditProfilePopup>(Prefabs().EditProfilePopup).Setup(request);
}

SelectedPlayerPopup* PopupViewer::ShowSelectedPlayerPopup(const PlayerLeaderboardEntry& entry,
                                                          bool isWeekly) {
  auto& card = Show<SelectedPlayerPopup>(Prefabs().SelectedPlayerPopup);
  card.Setup(entry, isWeekly);
  // The pointer leads to the component on the open window, so it is of use only while that window
  // exists.
  return &card;
}

// Despite the shared name, a ranking row opens the group window, while the overload with ClanData
// opens the clan window. The argument's type decides.
void PopupViewer::ShowSelectedClanPopup(const online::EntityLeaderboardRow& entry) {
  Show<SelectedGroupPopup>(Prefabs().SelectedGroupPopup).Setup(entry);
}

void PopupViewer::ShowSelectedClanPopup(const ClanData& clanData, ClanRow* clanRow) {
  // The row goes along so that the card can have it send the join.
  Show<SelectedClanPopup>(Prefabs().SelectedClanPopup).Setup(clanData, clanRow);
}

void PopupViewer::ShowTeamInfoPanelPopup() {
  Show<TeamInfoPopup>(Prefabs().TeamInfoPopup).Setup();
}

void PopupViewer::ShowWeeklyInfoPanelPopup() {
  Show<WeeklyInfoPopup>(Prefabs().WeeklyInfoPopup).Setup();
}

}  // namespace game
