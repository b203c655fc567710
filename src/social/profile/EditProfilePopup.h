#pragma once

#include "account/players/AvatarIndexes.h"
#include "social/cards/PopupViewer.h"
#include "social/profile/PictureButtons.h"
#include "ui/popups/ClosePopup.h"
#include "ui/screens/UIView.h"

namespace engine {
class InputField;
class Text;
}  // namespace engine

namespace game {

class PictureList;
class ProfilePicture;

// The editor of the player's name and picture: a window of PopupViewer, or a popup of the popup service. It
// closes by itself; after a save only when the back-end has taken all, and else it says what it hasn't.
class EditProfilePopup : public ClosePopup, public IWindow {
 public:
  std::function<void()> OnValidateAction, OnCancelAction;

  void Setup(const EditProfilePopupRequest& request);
  void SetAvatar(int backgroundIndex, int frameIndex, int avatarIndex);
  bool IsInSight() const override { return IsOn() || IsUnderWay(); }

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnCloseClicked() override;

 private:
  void Populate();
  void AddButtons(PictureList& list, engine::GameObject& parent, PictureButtonGroup& group, bool noBorder,
                  bool noCharacter);
  void ShowId();
  void Pick(const AvatarIndexes& picks);
  AvatarIndexes Picks() const;
  void ShowPicks();
  void ShowPicker(bool isShown);
  void OnEdit() { ShowPicker(true); }
  void OnEditDone() { ShowPicker(false); }
  void OnCopyPlayerId();

  void SaveProfile();
  engine::Task<> Save();
  // Answers the id of the text that says what was not saved; an empty one if all was.
  engine::Task<std::string> SaveChanges();
  void SetSaving(bool isSaving);
  void ShowMessage(const std::string& textId);
  void OnCancel();
  void Close();

  engine::Ref<engine::InputField> playerName;
  engine::Ref<engine::Text> playerID, message;
  std::vector<engine::Ref<ProfilePicture>> previews;
  engine::Ref<engine::Button> confirmButton, cancelButton;
  engine::Ref<engine::GameObject> closeObject, savingIcon;
  engine::Ref<engine::Animator> editAnimator;
  engine::Ref<engine::CanvasGroup> editCanvasGroup;
  engine::Ref<engine::GameObject> profileAvatarParent, profileFrameParent, profileBackgroundParent;

  PictureButtonGroup profileButtons, profileBackgroundButtons, profileFrameButtons;
  bool isPopulated = false;
  bool isPicking_ = false;
  // At the opening. What differs is the player's own change: the rest may have been changed on another
  // device.
  std::string shownName_;
  AvatarIndexes shownPicks_;
  int visit_ = 0;  // Counts the closings: an answer to an earlier visit's save isn't shown.
};

}  // namespace game
