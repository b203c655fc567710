#pragma once

#include <array>
#include <string>
#include <string_view>

#include "social/profile/LogoValues.h"
#include "ui/screens/BasicContainer.h"

namespace engine {
class Animator;
class Button;
class InputField;
class Text;
}  // namespace engine

namespace game {

class ProfilePicture;

// The levels that a team can ask of who joins it.
inline constexpr std::array ClanMinimumLevelOptions{0,    50,   100,  150,  200,  250,  300,  400,
                                                    500,  600,  700,  800,  900,  1000, 1200, 1400,
                                                    1600, 1800, 2000, 2500, 3000, 3500};

// Each is true where the text is all right.
struct CheckClanResult {
  bool isClanNameValid = true;
  bool isClanDescriptionValid = true;
  bool isClanNameCharacterValid = true;
  bool isClanNameTooLong = true;
  bool isClanDescriptionTooLong = true;

  static CheckClanResult Of(std::string_view name, std::string_view description);
  // The id of the text that tells the first fault; empty without one.
  std::string MessageId() const;
};

// What founding a team and editing one have in common: description, type, required level and logo.
class ClanForm : public BasicContainer {
 public:
  void Initialize(UIStateManager& service) override;
  void OnShow() override;
  void OnHide() override {}
  void SetDefaultView() override { ResetClanDataToDefault(); }

  void Fields(engine::Fields& f) override;

 protected:
  virtual std::string ClanName() const = 0;
  virtual void ResetClanDataToDefault() = 0;
  // With what has passed the checks.
  virtual void Submit() = 0;
  virtual void CancelEdit() = 0;
  // An override calls its base.
  virtual void SetLogo(const LogoValues& values);

  void Fill(const ClanData& team);
  // That record with what the form says.
  ClanData Filled(ClanData team) const;
  // From the request to its answer, in which time the save button does nothing.
  void SetSaving(bool isSaving);
  // Adds to the team's level in the rankings, and gives them its logo.
  static void SendGroupLevel(const ClanData& team, int levels);

 private:
  void SaveClan();
  void EditLogo();
  void EditClanType() { SetOpen(!clanIsOpen); }
  void EditClanMinimumLevelPlus();
  void EditClanMinimumLevelMinus();
  void SetOpen(bool isOpen);
  void SetMinimumLevel(int level);

  engine::Ref<ProfilePicture> logo;
  engine::Ref<engine::InputField> clanDescriptionText;
  engine::Ref<engine::Text> clanRequiredLevelText, clanTypeText, errorMessageText;
  engine::Ref<engine::Animator> errorMessage;
  engine::Ref<engine::Button> saveButton, cancelButton, editLogo, editClanMinimumLevelPlus,
      editClanMinimumLevelMinus;
  std::vector<engine::Ref<engine::Button>> editClanType;

  LogoValues logo_;
  bool clanIsOpen = true;
  int minimumLevel_ = 0;
  bool isSaving_ = false;
};

}  // namespace game
