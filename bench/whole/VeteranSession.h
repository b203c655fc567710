#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "../GameSession.h"
#include "Cost.h"
#include "engine/render/Painter.h"

namespace game {

struct VuvavedPlayerData;

constexpr int kVeteransLevels = 3000;

// Of many years and a full village.
void MakeVeteran(VuvavedPlayerData& record);

// Such a player, with the players' levels and today's events.
class VeteranSession : public GameSession {
 public:
  VeteranSession();

  engine::Driver& Play() { return *driver_; }
  // The present frame as a window would, in software.
  Cost Draw();
  // The first of them begins with the action.
  Stretch Frames(int count, const std::function<void()>& action = {});

  // Any level is this one from now on.
  void PlayOnly(const std::string& levelText);
  // Taps Play. The frames from the last answer until the level's scene is open.
  Stretch EnterLevel();
  // Answers the popups until the player may shoot.
  void BeginLevel();
  // With one shot, and through the popups until the village is open. The frames from the last answer on.
  Stretch WinAndReturn();
  // Opens the village of this record.
  void ReturnTo(const VuvavedPlayerData& record);
  // Answers the popups until the village is at rest.
  void AwaitVillage();

  // The longest frame of all this session's waiting.
  Cost LongestFrame() const { return longest_; }

 private:
  Stretch Await(std::string_view what, const std::function<bool()>& isOver);
  void AnswerPopup();

  std::unique_ptr<engine::Painter> painter_;
  Cost longest_;
  double nextAnswer_ = 0;
  bool isEntering_ = false;
};

}  // namespace game
