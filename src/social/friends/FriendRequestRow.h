#pragma once

#include <functional>

#include "account/friends/FriendResults.h"
#include "engine/objects/Component.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace game {

// Somebody who asks to be the player's friend.
class FriendRequestRow : public engine::Component {
 public:
  // The call-back comes when the back-end has taken the answer, also if the row is gone by then.
  void SetData(const PfFriendInfo& sender, std::function<void()> onAnswered);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  void Accept();
  void Decline();
  void SetInteractable(bool interactable);
  // Closes the row until the back-end has answered.
  std::function<void(const FriendActionResult&)> EndOfAnswer();

  engine::Ref<engine::Text> playerName;
  engine::Ref<engine::Button> acceptButton, declineButton;
  PfFriendInfo sender_;
  std::function<void()> onAnswered_;
};

}  // namespace game
