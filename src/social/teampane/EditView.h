#pragma once

#include "social/teampane/ClanForm.h"

namespace game {

// Lets a team's officers change all but its name. The cached record changes when the back-end has taken it.
class EditView : public ClanForm {
 public:
  static inline engine::Ref<BasicContainer> View;

  void Initialize(UIStateManager& service) override;
  void InitializeView() override { ResetClanDataToDefault(); }

  void Fields(engine::Fields& f) override;

 private:
  std::string ClanName() const override;
  void ResetClanDataToDefault() override;
  void Submit() override;
  void CancelEdit() override;

  void ShowOutcome(bool isSaved);

  engine::Ref<engine::Text> clanNameText;
};

// A screen with nothing but what its template shows. No pane has one.
class DescriptionView : public BasicContainer {
 public:
  static inline engine::Ref<BasicContainer> View;

  void Initialize(UIStateManager& service) override;
};

}  // namespace game
