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

// Such a player, or another, with the players' levels and today's events.
class VeteranSession : public GameSession {
 public:
  explicit VeteranSession(const std::function<void(VuvavedPlayerData&)>& makeRecord = MakeVeteran,
                          engine::Vec2 screen = {540, 960});
  ~VeteranSession();

  engine::Driver& Play() { return *driver_; }
  // The present frame as a window would, in software.
  Cost Draw();
  // From now on frames are drawn by themselves. At a screen's pace each is, lasts a sixtieth of a second or
  // longer, and goes without pictures that are still being read. Otherwise it is two for each second of the
  // game.
  enum class Pace { Screen, Machine };
  void ShowFrames(Pace pace);
  // The first of them begins with the action.
  Stretch Frames(int count, const std::function<void()>& action = {});

  // Any level is this one from now on.
  void PlayOnly(const std::string& levelText);
  // From the tap on Play in the village, through the popups, to the board's first whole picture.
  Trip EnterLevel();
  // Answers the popups until the player may shoot.
  void BeginLevel();
  // With one shot. From the last tap in the level to the first whole picture of the village that takes taps.
  Trip WinAndReturn();
  // Opens the village of this record.
  void ReturnTo(const VuvavedPlayerData& record);
  // The same, with the server's copy gone too.
  void StartOver(const VuvavedPlayerData& record);
  // Answers the popups until the village is at rest.
  void AwaitVillage();
  void AwaitSync();

  // The longest frame of all this session's waiting.
  Cost LongestFrame() const { return longest_; }

 private:
  void ShowFrame();
  bool IsPictureWhole() const { return !painter_->HasLeftOut(); }
  void Await(std::string_view what, const std::function<bool()>& isOver);
  bool MayAnswer() const;
  void AnswerPopup();

  std::unique_ptr<engine::Painter> painter_;
  Cost longest_;
  double nextAnswer_ = 0;
  bool isEntering_ = false;
  Pace pace_ = Pace::Machine;
  Cost picture_;
  Trip trip_;
};

}  // namespace game
