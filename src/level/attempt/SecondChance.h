#pragma once

#include <string>

#include "level/attempt/LevelPart.h"
#include "ui/popups/AnsweredPopup.h"

namespace game {

// Offers more shots when the last one is spent: for nothing once, else for coins or a video.
class SecondChance : public LevelPart {
 public:
  void OpenSecondChancePopup();

 private:
  int SecondChanceCost(const std::string& keyPrefix) const;
  void CloseSecondChancePopup();
  void OnSecondChancePopupBuyClicked();
  void OnSecondChancePopupWatchAdClicked();
  void OnSecondChancePopupFreebeeClicked();
  void OnSecondChancePopupCloseClicked();
  void GrantSecondChanceBoosters();
  void StartSecondChance();

  AnsweredPopup popup_;
  int secondChancesBought = 0;  // With coins.
};

}  // namespace game
