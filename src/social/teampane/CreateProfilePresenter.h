#pragma once

#include "social/profile/LogoValues.h"
#include "social/profile/PictureButtons.h"
#include "ui/screens/BasicContainer.h"

namespace game {

class ProfilePicture;
struct PictureChoice;

// The picker of a team's logo, which lies over the form that has opened it.
class CreateProfilePresenter : public BasicContainer {
 public:
  static inline engine::Ref<BasicContainer> View;
  // With the choice when it is saved; with the team's logo, or the default one, whenever the picker is reset.
  static inline engine::Event<const LogoValues&> onSaveLogo;

  void Initialize(UIStateManager& service) override;
  void InitializeView() override;
  void OnShow() override { InitializeView(); }
  void OnHide() override {}
  void SetDefaultView() override { ResetClanShieldToDefault(); }
  bool IsOpen() const;
  void OnCancel();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 private:
  void Populate();
  void AddButtons(const std::vector<PictureChoice>& choices, engine::GameObject& parent,
                  PictureButtonGroup& group);
  void ResetClanShieldToDefault();
  LogoValues Choice() const;
  void ShowChoice();
  void SaveProfile();

  engine::Ref<ProfilePicture> preview;
  engine::Ref<engine::GameObject> profileAvatarParent, profileFrameParent, profileBackgroundParent;
  PictureButtonGroup profileButtons, profileBackgroundButtons, profileFrameButtons;
  bool isPopulated = false;
};

}  // namespace game
