/*
 * Lets the player combine a picture, a background and a frame into a logo and hands the result to
 * whoever listens to onSaveLogo. The buttons are made once, on the first showing; a tap marks one
 * in its group, and the preview is redrawn from the three marks. Saving and resetting both raise
 * the event, so a listener also hears of a cancelled choice, as the logo to go back to.
 */
#include "social/teampane/CreateProfilePresenter.h"

#include "account/players/PfUserDataClass.h"
#include "engine/animation/Animator.h"
#include "engine/objects/Methods.h"
#include "engine/objects/World.h"
#include "foundation/services/ResourceService.h"
#include "foundation/services/ServiceLocator.h"
#include "social/profile/PictureLists.h"
#include "social/rows/ProfilePicture.h"

namespace game {

ENGINE_COMPONENT(CreateProfilePresenter);

void CreateProfilePresenter::Fields(engine::Fields& f) {
  BasicContainer::Fields(f);
  f("preview", preview);
  f("profileAvatarParent", profileAvatarParent);
  f("profileFrameParent", profileFrameParent);
  f("profileBackgroundParent", profileBackgroundParent);
}

void CreateProfilePresenter::Methods(engine::Methods& m) {
  BasicContainer::Methods(m);
  m("SaveProfile", &CreateProfilePresenter::SaveProfile);
  m("OnCancel", &CreateProfilePresenter::OnCancel);
}

void CreateProfilePresenter::Initialize(UIStateManager& service) {
  BasicContainer::Initialize(service);
  View = this;
  Animate(false);
}

void CreateProfilePresenter::InitializeView() {
  // Once the buttons exist, a team's member finds the marks as they were left, while a player
  // without a team starts from the default logo at each showing.
  if (isPopulated && PfUserDataClass::HasClan()) return;
  if (!isPopulated) Populate();
  ResetClanShieldToDefault();
}

void CreateProfilePresenter::Populate() {
  using Lists = QzScriptableObject;
  AddButtons(Lists::Get<ProfileList>()->Choices(), *profileAvatarParent, profileButtons);
  AddButtons(Lists::Get<ProfileBackgroundList>()->Choices(), *profileBackgroundParent,
             profileBackgroundButtons);
  AddButtons(Lists::Get<ProfileFrameList>()->Choices(), *profileFrameParent, profileFrameButtons);
  isPopulated = true;
}

void CreateProfilePresenter::AddButtons(const std::vector<PictureChoice>& choices, engine::GameObject& parent,
                                        PictureButtonGroup& group) {
  const auto prefab = ServiceLocator::Instance().GetService<ResourceService>().GetCreateProfileButtonPrefab();
  for (const auto& [index, picture] : choices) {
    auto& button = *engine::Instantiate(prefab, &parent).Get<CreateProfileButton>();
    button.Object().SetName(parent.Name() + std::to_string(index));
    button.Initialize(picture.sprite, index, false, picture.color);
    // The group is captured by reference, so it must be a member that lives as long as the
    // buttons, never a local.
    button.OnSelected.Add(this, [this, &group](int picked) {
      group.Select(picked);
      ShowChoice();
    });
    group.Add(button);
  }
}

void CreateProfilePresenter::ResetClanShieldToDefault() {
  const LogoValues logo =
      PfUserDataClass::HasClan() ? LogoValues::Of(**PfUserDataClass::ClanData) : LogoValues();
  profileButtons.Select(logo.ProfileIndex);
  profileBackgroundButtons.Select(logo.BackgroundIndex);
  profileFrameButtons.Select(logo.FrameIndex);
  ShowChoice();
  // Listeners get the logo itself, not Choice(), because SetDefaultView can bring control here
  // before Populate has made a button to mark.
  onSaveLogo(logo);
}

LogoValues CreateProfilePresenter::Choice() const {
  return {.ProfileIndex = profileButtons.Marked(),
          .BackgroundIndex = profileBackgroundButtons.Marked(),
          .FrameIndex = profileFrameButtons.Marked()};
}

void CreateProfilePresenter::ShowChoice() {
  const LogoValues logo = Choice();
  // ShowTeam takes the background first and the picture last, unlike LogoValues; all three are
  // plain indices, so a swap would go unnoticed by the compiler.
  preview->ShowTeam(logo.BackgroundIndex, logo.FrameIndex, logo.ProfileIndex);
}

void CreateProfilePresenter::SaveProfile() {
  onSaveLogo(Choice());
  Animate(false);
}

bool CreateProfilePresenter::IsOpen() const {
  return Object().Get<engine::Animator>()->GetBool(ShowParam);
}

void CreateProfilePresenter::OnCancel() {
  Animate(false);
  ResetClanShieldToDefault();
}

}  // namespace game
