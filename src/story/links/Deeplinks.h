#pragma once

#include <functional>
#include <memory>
#include <string>

#include "content/records/RewardData.h"
#include "engine/base/PerRun.h"
#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace online {
struct Product;
}

namespace game {

class MultiPurchaseSuccessPopupViewModel;

// Runs the commands that the buttons of an in-app message can carry:
//
//   showShop   showShop-Coins   startLevel   emailSupport   openUrl-https://...   event-iam.sale
//   grantCoins-100[-link]   grantBooster-superFill-2[-link]   grantRewards-{"coins": 100, "hearts": 2}[-link]
//   iap-coinpack1-500   iap-{"sku": "offer1", "coins": 500, "NPCUnlock": "a, b"}
//   adBoosterReward-{"superFill": 2, "starShower": 1}
//   purchaseByCoins-{"boosterType": "superFill", "quantity": 3, "cost": 900}
//
// Some give goods away, so no link from outside the game, which SceneLinks.h receives, gets here.
class Deeplinks : public engine::Component, public Singleton<Deeplinks> {
 public:
  // Makes this the instance, unless there is one.
  void Init();

  // A malformed command does nothing.
  static void Process(const std::string& link);
  // When the village is ready: opens the store if that was asked for too early, and calls back once it is
  // closed.
  static void ProcessSavedDeeplink(std::function<void()> onComplete);
  void EmailSupport();

  // Empty for a text that is no JSON object. Throws engine::DataError for a quantity that is none.
  static RewardData ParseMessageRewards(const std::string& payloadString);

  static void HandlePurchaseResult(const std::string& sku, const online::Product* product, bool wasSuccessful,
                                   const std::function<void()>& fulfill);
  // Grants the reward at once.
  void OpenPurchaseCompletePopup(const RewardData& rewardData);
  // Grants `m_rewardData` when the player has seen it.
  void OpenRewardSequencePopup(std::function<void()> doneCallback);

  RewardData m_rewardData;

 protected:
  void OnCreate() override { Init(); }

 private:
  static void ShowShop();
  engine::Routine WaitForPopup(std::function<void()> onComplete);
  static void BuyRewards(const std::string& json);
  static void BuyCoins(const std::string& arguments);
  static void Buy(const std::string& productId, RewardData rewards);
  static void Grant(const online::Product& product);
  static void GrantRewards(const std::string& arguments);
  void OpenMultiPurchasePopup(const RewardData& rewardData);

  static inline engine::PerRun<bool> s_deeplinkProcessed;
  static inline engine::PerRun<std::string> savedDeeplink;

  std::shared_ptr<MultiPurchaseSuccessPopupViewModel> purchaseViewModel_;
};

}  // namespace game
