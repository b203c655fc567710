#pragma once

#include <functional>

#include "account/teams/RequestInfo.h"
#include "engine/objects/Component.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace game {

class ImageFillMeter;
class ProfilePicture;

// On the row of a request for lives: how many have come.
class HeartRequestController : public engine::Component {
 public:
  void Show(int lives);

  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<ImageFillMeter> slider;
  engine::Ref<engine::Text> heartText;
};

// A row of the team's board: somebody who wants to join, or a member who asks for lives.
class ClanJoinRequestRow : public engine::Component {
 public:
  using Done = std::function<void()>;

  int DataIndex = 0;

  // The call-backs come when the back-end has done it, also if the row is gone by then.
  void SetData(const RequestInfo& data, int dataIndex, Done accept, Done decline);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  void ShowRequester();
  void Accept();
  void AcceptJoinRequest();
  void DeclineJoinRequest();
  void SendHeart();

  engine::Ref<engine::Text> playerName;
  engine::Ref<ProfilePicture> profilePicture;
  engine::Ref<engine::Button> acceptButton, declineButton;  // Either may be absent.
  engine::Ref<engine::GameObject> sentMark;                 // May be absent.

  RequestInfo _data;
  Done onAccepted, onDeclined;
};

}  // namespace game
