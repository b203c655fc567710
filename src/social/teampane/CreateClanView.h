#pragma once

#include <memory>

#include "playerdata/currency/PriceTag.h"
#include "social/teampane/ClanForm.h"

namespace game {

class IconDatabase;

// Founds a team, for coins. They come back if the back-end doesn't make it.
class CreateClanView : public ClanForm {
 public:
  static inline engine::Ref<BasicContainer> View;

  void Initialize(UIStateManager& service) override;

  void Fields(engine::Fields& f) override;

 private:
  std::string ClanName() const override;
  void ResetClanDataToDefault() override;
  void Submit() override;
  void CancelEdit() override;
  void SetLogo(const LogoValues& values) override;

  ClanData NewTeam() const;
  void ShowOutcome(bool isFounded);

  engine::Ref<engine::InputField> clanNameText;
  engine::Ref<engine::Text> clanCostText;
  PriceTag price_;
  std::shared_ptr<IconDatabase> m_iconDatabase;
};

}  // namespace game
