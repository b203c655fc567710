/*
 * Runs the editor of a player's name and picture from opening to closing. Setup fills the name
 * field and the three button groups and remembers both as shown; from then on the groups hold the
 * picks, and a tap passes them on to the previews. SaveProfile starts Save, which waits while
 * SaveChanges sends what differs from the remembered values, and then either closes or shows a
 * message. Close raises visit_, so a save that ends after the closing leaves the next opening
 * alone.
 */
#include "social/profile/EditProfilePopup.h"

#include "account/backend/PfProfile.h"
#include "account/login/FirebaseManager.h"
#include "account/players/OwnProfile.h"
#include "account/players/PfUserDataClass.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/InputField.h"
#include "engine/device/Device.h"
#include "engine/objects/World.h"
#include "foundation/services/ResourceService.h"
#include "foundation/services/ServiceLocator.h"
#include "foundation/texts/Localization.h"
#include "online/backend/BackendError.h"
#include "social/profile/PictureLists.h"
#include "social/rows/ProfilePicture.h"
#include "ui/popups/NewPopupService.h"
#include "ui/screens/AnswerOf.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(EditProfilePopup);

void EditProfilePopup::Fields(engine::Fields& f) {
  ClosePopup::Fields(f);
  f("playerName", playerName);
  f("playerID", playerID);
  f("message", message);
  f("previews", previews);
  f("confirmButton", confirmButton);
  f("cancelButton", cancelButton);
  f("closeObject", closeObject);
  f("savingIcon", savingIcon);
  f("editAnimator", editAnimator);
  f("editCanvasGroup", editCanvasGroup);
  f("profileAvatarParent", profileAvatarParent);
  f("profileFrameParent", profileFrameParent);
  f("profileBackgroundParent", profileBackgroundParent);
}

void EditProfilePopup::Methods(engine::Methods& m) {
  ClosePopup::Methods(m);
  m("OnEdit", &EditProfilePopup::OnEdit);
  // Both names lead to one handler, which just hides the picker. The picks live in the button
  // groups and stay as tapped until they are saved or Setup sets them anew.
  m("OnValidateEdit", &EditProfilePopup::OnEditDone);
  m("OnCancelEdit", &EditProfilePopup::OnEditDone);
  m("OnCopyPlayerId", &EditProfilePopup::OnCopyPlayerId);
  m("SaveProfile", &EditProfilePopup::SaveProfile);
  m("OnCancel", &EditProfilePopup::OnCancel);
}

void EditProfilePopup::Setup(const EditProfilePopupRequest& request) {
  const OwnProfile own = OwnProfile::Last();
  // An empty name in the request stands for none given; the last kept one is shown then.
  playerName->SetText(request.playerName.empty() ? own.name : request.playerName);
  OnValidateAction = request.OnYesAction;
  OnCancelAction = request.OnNoAction;
  ShowId();
  // Who is asked for a name has no use for it.
  playerID->Object().Parent()->SetActive(!request.fromTitleScreen);
  SetShown(cancelButton, request.fromTitleScreen);
  SetShown(closeObject, !request.fromTitleScreen);
  ShowMessage({});
  SetSaving(false);
  ShowPicker(false);

  // The buttons are made once and serve later openings too. They have to be there before Pick,
  // which marks one in each group.
  if (!isPopulated) Populate();
  Pick(PfUserDataClass::GetPlayerAvatarIndexes());
  // Taken once the field and the groups are filled, since SaveChanges compares with these. The
  // name is read back from the field, so a change that the field itself makes to the text doesn't
  // count as the player's.
  shownName_ = playerName->GetText();
  shownPicks_ = Picks();
  SetIsOn(true);
}

void EditProfilePopup::ShowId() {
  const FirebaseManager* identity = FirebaseManager::Instance();
  playerID->SetText(identity ? identity->UserId : "");
}

// --- the picture ---

void EditProfilePopup::Populate() {
  using Lists = QzScriptableObject;
  AddButtons(*Lists::Get<PlayerProfileAvatarList>(), *profileAvatarParent, profileButtons, false, true);
  AddButtons(*Lists::Get<PlayerProfileBackgroundList>(), *profileBackgroundParent, profileBackgroundButtons,
             false, false);
  AddButtons(*Lists::Get<PlayerProfileFrameList>(), *profileFrameParent, profileFrameButtons, true, false);
  isPopulated = true;
}

void EditProfilePopup::AddButtons(PictureList& list, engine::GameObject& parent, PictureButtonGroup& group,
                                  bool noBorder, bool noCharacter) {
  const auto prefab =
      ServiceLocator::Instance().GetService<ResourceService>().GetPlayerSlotProfileButtonPrefab();
  for (const auto& [index, picture] : list.Choices()) {
    auto& button = *engine::Instantiate(prefab, &parent).Get<PlayerSlotProfileButton>();
    button.Object().SetName(parent.Name() + std::to_string(index));
    button.Initialize(picture.sprite, index, false, noBorder, noCharacter);
    // The group is captured by reference, so it must live as long as the button can be tapped;
    // Populate passes members of this popup. The group takes the number first, because ShowPicks
    // reads it from there.
    button.OnSelected.Add(this, [this, &group](int picked) {
      group.Select(picked);
      ShowPicks();
    });
    group.Add(button);
  }
}

void EditProfilePopup::Pick(const AvatarIndexes& picks) {
  profileBackgroundButtons.Select(picks.background);
  profileFrameButtons.Select(picks.frame);
  profileButtons.Select(picks.profile);
  ShowPicks();
}

AvatarIndexes EditProfilePopup::Picks() const {
  // Filled by position: profile, frame, background, which is the reverse of what SetAvatar takes.
  // Mixing the two up would compile, as all are plain numbers.
  return {profileButtons.Selected(), profileFrameButtons.Selected(), profileBackgroundButtons.Selected()};
}

void EditProfilePopup::ShowPicks() {
  SetAvatar(profileBackgroundButtons.Selected(), profileFrameButtons.Selected(), profileButtons.Selected());
}

void EditProfilePopup::SetAvatar(int backgroundIndex, int frameIndex, int avatarIndex) {
  for (const auto& preview : previews) preview->ShowPlayer(backgroundIndex, frameIndex, avatarIndex);
}

void EditProfilePopup::ShowPicker(bool isShown) {
  // OnCloseClicked goes by this flag to tell whether it leaves the picker or the whole editor.
  isPicking_ = isShown;
  editCanvasGroup->SetBlocksTouches(isShown);
  editAnimator->SetBool("Show", isShown);
}

void EditProfilePopup::OnCopyPlayerId() {
  engine::Device::Instance().copy(playerID->GetText());
}

// --- leaving ---

void EditProfilePopup::SaveProfile() {
  ShowMessage({});
  // Has to come before Save, which isn't awaited here: with the button disabled, a second tap
  // can't start another save while the first one waits.
  SetSaving(true);
  Save();
}

engine::Task<> EditProfilePopup::Save() {
  // The wait may outlast the popup or this opening of it. If visit_ was 3 at the start and Close
  // has made it 4, the answer is dropped. The test of self comes first, because visit_ can't be
  // read once the popup is gone.
  const engine::Ref self(this);
  const int visit = visit_;
  const std::string failureTextId = co_await SaveChanges();
  if (!self || visit_ != visit) co_return;
  if (!failureTextId.empty()) {
    SetSaving(false);
    co_return ShowMessage(failureTextId);
  }
  // The saving state stays on here; the next Setup resets it. The callback runs from a copy, so it
  // may open the editor again and replace OnValidateAction while it is running.
  Close();
  if (const auto validate = OnValidateAction) validate();
}

engine::Task<std::string> EditProfilePopup::SaveChanges() {
  // Everything that is needed from the popup is read before the first wait. Later edits or the
  // popup's end therefore don't change what is sent.
  const std::string name = playerName->GetText();
  const AvatarIndexes picks = Picks();
  const bool isNewPicture = picks != shownPicks_;
  PfProfile& profile = PfModule::Get<PfProfile>();
  if (PfProfile::SignedInPlayer().empty()) co_return "Profile_NotSaved";
  // The name goes first, and its failure ends the save before the picture is sent. When the
  // picture fails, the name has already been dealt with, hence a text of its own.
  if (name != shownName_) {
    const auto result =
        co_await AnswerOf<PfUpdateDisplayNameResult>([&](auto done) { profile.UpdateUserName(name, done); });
    const bool isRefused = result.Error.ErrorCode == static_cast<int>(online::BackendErrorCode::NameRefused);
    if (!result.IsSuccess) co_return isRefused ? "Profile_NameRefused" : "Profile_NotSaved";
  }
  if (isNewPicture && !co_await AnswerOf<bool>([&](auto done) { profile.UpdateUserPicture(picks, done); }))
    co_return "Profile_PictureNotSaved";
  co_return "";
}

void EditProfilePopup::SetSaving(bool isSaving) {
  confirmButton->SetInteractable(!isSaving);
  SetShown(savingIcon, isSaving);
}

void EditProfilePopup::ShowMessage(const std::string& textId) {
  SetShown(message, !textId.empty());
  if (!textId.empty()) message->SetText(Localization::GetText(textId));
}

// While the picker is open, the first close only hides it; the next one cancels the editor.
void EditProfilePopup::OnCloseClicked() {
  isPicking_ ? ShowPicker(false) : OnCancel();
}

void EditProfilePopup::OnCancel() {
  Close();
  if (const auto cancel = OnCancelAction) cancel();
}

void EditProfilePopup::Close() {
  ++visit_;
  IPopupService* service = NewPopupService::Instance();
  // A popup below the service's attach point is closed through the service. Anywhere else, or
  // without a service, it switches itself off.
  const bool isOfService = service && Object().IsBelow(service->AttachPoint());
  isOfService ? service->ClosePopup(this) : SetIsOn(false);
}

}  // namespace game
