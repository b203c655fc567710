/*
 * Joins the popup where boosters are chosen to the level that uses them. The static accessors read
 * and write StartBoosters and the saved inventory, so callers need no helper for them. An instance
 * is needed just while a popup is bound, and it holds the state of that popup, such as the open
 * offer and the boosters that can't be switched off.
 */
#pragma once

#include <memory>
#include <optional>
#include <set>
#include <string_view>
#include <utility>

#include "content/records/BoosterType.h"
#include "engine/base/Ref.h"
#include "rules/boosters/StartBoosters.h"

namespace game {

class BoosterChoicePopup;
class BuyBoosterPopup;
class CoinStoreFlowController;
class IconDatabase;
class IPopup;
class IPopupService;

// The boosters that a player chooses before a level.
class BoosterHelper : public engine::Trackable {
 public:
  // As remote resources and messages name them.
  static constexpr std::pair<std::string_view, BoosterType> BoosterTypeDict[] = {
      {"colorClear", BoosterType::ColorClear},   {"horizontalZap", BoosterType::HorizontalZap},
      {"verticalZap", BoosterType::VerticalZap}, {"rainbowBubble", BoosterType::RainbowBubble},
      {"starShower", BoosterType::StarShower},   {"superFill", BoosterType::SuperFill},
      {"moreBubbles", BoosterType::MoreBubbles},
  };

  // Compares the exact spelling, case included: "superFill" is found, "SuperFill" is not. An
  // unknown name gives nullopt and not BoosterType::None, so the caller has to check.
  static std::optional<BoosterType> FindBoosterType(std::string_view name) {
    for (const auto& [known, type] : BoosterTypeDict)
      if (known == name) return type;
    return std::nullopt;
  }

  // Begins with nothing chosen.
  void BindTo(BoosterChoicePopup& popup, IPopupService& popupService,
              std::shared_ptr<IconDatabase> iconDatabase);
  // Takes the popup that was bound, since the handlers are removed from the one passed in.
  void UnbindFrom(BoosterChoicePopup& popup);
  // When the level is over.
  void Finish();
  // The player has won it by a video: it is on for the coming level, and stays on.
  void HandleRandomBoosterAwarded(BoosterType booster);

  // What the coming level starts with, and what the player has.
  static bool startWithStarShower() { return StartBoosters::Has(BoosterType::StarShower); }
  // Sets the choice without looking at the inventory or at the forced boosters; those checks
  // belong to Toggle().
  static void SetStartWithStarShower(bool on) { StartBoosters::Set(BoosterType::StarShower, on); }
  static bool startWithSuperFill() { return StartBoosters::Has(BoosterType::SuperFill); }
  static void SetStartWithSuperFill(bool on) { StartBoosters::Set(BoosterType::SuperFill, on); }
  static bool startWithMoreBubbles() { return StartBoosters::Has(BoosterType::MoreBubbles); }
  static void SetStartWithMoreBubbles(bool on) { StartBoosters::Set(BoosterType::MoreBubbles, on); }
  static bool startWithQueueExtend() { return StartBoosters::Has(BoosterType::QueueExtend); }
  static void SetStartWithQueueExtend(bool on) { StartBoosters::Set(BoosterType::QueueExtend, on); }
  static int starShowerQuantity() { return QuantityOf(BoosterType::StarShower); }
  static int superFillQuantity() { return QuantityOf(BoosterType::SuperFill); }
  static int moreBubblesQuantity() { return QuantityOf(BoosterType::MoreBubbles); }

 private:
  static int QuantityOf(BoosterType booster);
  void ToggleStarShowerBooster() { Toggle(BoosterType::StarShower); }
  void ToggleSuperFillBooster() { Toggle(BoosterType::SuperFill); }
  void ToggleMoreBubblesBooster() { Toggle(BoosterType::MoreBubbles); }
  void Toggle(BoosterType booster);
  void ShowChoice();
  void Offer(BoosterType booster);
  void Buy();
  void CloseOffer();
  void HandleIntroStart(IPopup& popup);

  engine::Ref<BoosterChoicePopup> popup_;
  // Set while an offer is open, which also keeps a second one from opening.
  engine::Ref<BuyBoosterPopup> buyPopup_;
  // Not owned, so the service has to outlive its use here.
  IPopupService* popupService_ = nullptr;
  std::shared_ptr<IconDatabase> iconDatabase_;
  std::shared_ptr<CoinStoreFlowController> coinStore_;
  // Won by video, and fixed until the next BindTo().
  std::set<BoosterType> forced_;
  // Still needed after the offer has closed, when HandleIntroStart() switches on what was bought.
  BoosterType forSale_ = BoosterType::None;
  // Set by Buy() and cleared by the next intro.
  bool hasPurchasedBooster_ = false;
};

}  // namespace game
