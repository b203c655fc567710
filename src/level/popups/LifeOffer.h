#pragma once

#include "ui/popups/AnsweredPopup.h"

namespace game {

// "Out of lives", in a level and in the village: one life for a video, or all for coins.
class LifeOffer : public engine::Trackable {
 public:
  engine::Event<> Declined, CoinsMissing, ConnectClicked;
  // Whether the player has watched the video, where one was offered.
  engine::Event<bool> VideoAnswered;
  // The player has got what he came for.
  engine::Event<> Helped;

  void Open();
  void Close();

 private:
  void OfferVideo();
  void OnVideoFinished(bool completed);
  void Refill();
  void Decline();
  void Connect() { ConnectClicked(); }

  AnsweredPopup popup_;
  bool hasVideo_ = false;
};

}  // namespace game
