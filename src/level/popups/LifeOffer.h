#pragma once

#include <functional>

#include "ui/popups/AnsweredPopup.h"

namespace game {

class Mailbox;

// "Out of lives", in a level and in the village: what friends and team mates have sent, one life for a video,
// or all for coins.
class LifeOffer : public engine::Trackable {
 public:
  engine::Event<> Declined, CoinsMissing, ConnectClicked;
  // Whether the player has watched the video, where one was offered.
  engine::Event<bool> VideoAnswered;

  // What follows comes once the player has got what he came for.
  void Open(Mailbox& mailbox, std::function<void()> next);

 private:
  void Close();
  void OfferVideo();
  void OnVideoFinished(bool completed);
  void Refill();
  void Decline();
  void OpenMailbox() { engine::StartRoutine(TakeFromMail()); }
  engine::Routine TakeFromMail();
  engine::Routine TakeFromTeam();
  // Neither behind something else nor busy with a sign-in.
  bool IsOnTop() const;
  void Connect() { ConnectClicked(); }
  engine::Routine GoOn();

  AnsweredPopup popup_;
  engine::Ref<Mailbox> mailbox_;
  std::function<void()> next_;
  bool hasVideo_ = false;
};

}  // namespace game
