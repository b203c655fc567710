#pragma once

#include <map>
#include <set>

#include "support/GameTest.h"

namespace game {

class VuvavedBubbleShooter;
struct VuvavedPlayerData;

// The whole game in the hands of a new player, who follows every tutorial, wins every level and closes what
// else comes up: by taps alone, with no prepared record.
class StoryTest : public GameTest {
 protected:
  // Is told what is in view.
  using BeforeMove = std::function<void(const std::string&)>;

  StoryTest() { levelsTeach = true; }

  static VuvavedPlayerData& Record();
  static int LevelsWon();
  static bool IsVillageAtRest();

  // Until that level or a later one is won, and the village has nothing more to say.
  void PlayThrough(int level, const BeforeMove& beforeMove = {});
  // Throws when the player is stuck.
  void PlayUntil(const std::function<bool()>& isDone, const BeforeMove& beforeMove = {});
  bool TapIfShown(const std::string& button);
  void Shoot();

  // For a player with a mind of their own. A popup is named without "(Clone)".
  virtual void Answer(const std::string& popup);
  // The level's steps are over. The next shot wins it.
  virtual void FinishLevel(VuvavedBubbleShooter& level);

  // What has come into view, and how many levels were won each time.
  std::map<std::string, std::vector<int>> met;
  // The steps that were due in the levels played, whatever their boards.
  std::set<std::string> stepsDue;

 private:
  // Notes what is in view.
  void Look();
  void Move();
  void FollowStep();
  void TakeTurn(VuvavedBubbleShooter& level);
  static bool HasRead(const std::string& step);
  int NoteStepsDue(VuvavedBubbleShooter& level);

  std::string inView_;
  int pictures_ = 0;
};

}  // namespace game
