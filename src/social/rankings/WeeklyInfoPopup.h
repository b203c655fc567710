#pragma once

#include <vector>

#include "social/cards/SocialWindow.h"

namespace game {

class RewardChestTooltipButton;

// Tells how the weekly ranking works, and what it pays. Its template is "Social/Windows/WeeklyInfoPopup".
class WeeklyInfoPopup : public SocialWindow {
 public:
  // Shows it.
  void Setup();

  void Fields(engine::Fields& f) override;

 private:
  // Stands for all ranks that win the same as this one.
  struct Prize {
    int rank = 1;
    engine::Ref<RewardChestTooltipButton> chest;

    void Fields(engine::Fields& f);
  };

  std::vector<Prize> prizes;
};

}  // namespace game
