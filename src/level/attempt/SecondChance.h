#pragma once

#include <string>

#include "level/attempt/LevelPart.h"
#include "ui/popups/AnsweredPopup.h"

namespace game {

class VuvavedSecondChancePopup;

// Offers more shots when the last one is spent: once for nothing, and for coins or a video.
class SecondChance : public LevelPart {
 public:
  void OpenSecondChancePopup();

 protected:
  void OnUpdate() override;

 private:
  // Null while there is no offer.
  VuvavedSecondChancePopup* Offer() const;
  int SecondChanceCost(const std::string& keyPrefix) const;
  bool OffersVideo() const;
  std::string TakeHint() const;
  void FillPopup(VuvavedSecondChancePopup& popup);
  void CloseSecondChancePopup();
  void OnSecondChancePopupBuyClicked();
  void OnSecondChancePopupWatchAdClicked();
  void OnSecondChancePopupFreebeeClicked();
  void OnSecondChancePopupCloseClicked();
  void GrantSecondChanceBoosters();
  void StartSecondChance();

  AnsweredPopup popup_;
  bool isVideoOffered_ = false;
  int secondChancesBought = 0;  // With coins.
};

}  // namespace game
