#pragma once

#include <functional>
#include <string>

#include "ui/popups/ClosePopup.h"

namespace engine {
class InputField;
class Text;
}  // namespace engine

namespace game {

class IFriendService;
struct FriendActionResult;

// Calls every operation of the friends service by hand. The answers go to the log.
class FriendsDebugPopup : public ClosePopup {
 public:
  void HandleSendFriendRequestClick();
  void HandleRemoveFriendClick();
  void HandleAcceptFriendClick();
  void HandleDeclineFriendClick();
  void HandleForceAddFriendClick();
  void HandleGetFriendsClick();
  void HandleGetFriendRequestsClick();
  void HandleCheckFriendStatusClick();
  void HandleBlockUserClick();
  void HandleUnblockUserClick();
  void HandleClearFieldClick();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnEnable() override;

 private:
  using OnAction = std::function<void(const FriendActionResult&)>;
  using Action = void (IFriendService::*)(const std::string&, OnAction);

  // With the id in the field.
  void Call(Action action, OnAction onResult);

  engine::Ref<engine::InputField> m_playerIdInput;
  engine::Ref<engine::Text> m_userID;
  IFriendService* _friendService = nullptr;  // Null in a preview.
};

}  // namespace game
