#pragma once

#include <memory>
#include <optional>
#include <set>
#include <string_view>
#include <utility>

#include "content/records/BoosterType.h"
#include "engine/base/Ref.h"

namespace game {

class BoosterChoicePopup;
class BuyBoosterPopup;
class CoinStoreFlowController;
class IconDatabase;
class IPopup;
class IPopupService;

// The boosters that a player chooses before a level. What is chosen stands in StartBoosters.
class BoosterHelper : public engine::Trackable {
 public:
  // As remote resources and messages name them.
  static constexpr std::pair<std::string_view, BoosterType> BoosterTypeDict[] = {
      {"colorClear", BoosterType::ColorClear},   {"horizontalZap", BoosterType::HorizontalZap},
      {"verticalZap", BoosterType::VerticalZap}, {"rainbowBubble", BoosterType::RainbowBubble},
      {"starShower", BoosterType::StarShower},   {"superFill", BoosterType::SuperFill},
      {"moreBubbles", BoosterType::MoreBubbles},
  };

  static std::optional<BoosterType> FindBoosterType(std::string_view name) {
    for (const auto& [known, type] : BoosterTypeDict)
      if (known == name) return type;
    return std::nullopt;
  }

  // For a new choice. A popup that comes back goes on with the last.
  void ChooseNone();
  void BindTo(BoosterChoicePopup& popup, IPopupService& popupService,
              std::shared_ptr<IconDatabase> iconDatabase);
  void UnbindFrom(BoosterChoicePopup& popup);
  // Once it is on, for the coming level.
  void KeepOn(BoosterType booster) { kept_.insert(booster); }
  // The player has won it by a video: it is on for the coming level, and stays on.
  void HandleRandomBoosterAwarded(BoosterType booster);

 private:
  void Toggle(BoosterType booster);
  void Offer(BoosterType booster);
  void Buy();
  void CloseOffer();
  void HandleIntroStart(IPopup& popup);

  engine::Ref<BoosterChoicePopup> popup_;
  engine::Ref<BuyBoosterPopup> buyPopup_;
  IPopupService* popupService_ = nullptr;
  std::shared_ptr<IconDatabase> iconDatabase_;
  std::shared_ptr<CoinStoreFlowController> coinStore_;
  std::set<BoosterType> kept_;
  BoosterType forSale_ = BoosterType::None;
  bool hasPurchasedBooster_ = false;
};

}  // namespace game
