#pragma once

#include <utility>

#include "progression/rewards/RewardData.h"
#include "ui/popups/ClosePopup.h"
#include "ui/views/IViewModel.h"

namespace game {

class MultiPurchaseSuccessPopupViewModel : public BaseViewModel {
 public:
  explicit MultiPurchaseSuccessPopupViewModel(RewardData rewardData) : m_rewardData(std::move(rewardData)) {}

  const RewardData m_rewardData;
};

// Lists the goods of a reward that was bought.
class MultiPurchaseSuccessPopupView : public ClosePopup {
 public:
  void SetViewModel(MultiPurchaseSuccessPopupViewModel* /*viewModel*/) {}
};

}  // namespace game
