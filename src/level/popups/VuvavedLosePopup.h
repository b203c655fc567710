#pragma once

#include "level/popups/BoosterChoicePopup.h"
#include "level/popups/EndingWords.h"

namespace game {

class HeartCounter;
class HeartService;

// After a lost level: PlayEvent replays it with the boosters chosen here, CancelEvent leaves.
class VuvavedLosePopup : public BoosterChoicePopup {
 public:
  void UpdateLevelInfoPopupData(int streakLevel, bool isStreakEventActive, HeartService* heartService);
  void SetEnding(bool didQuit, bool hasCostLife);
  HeartCounter& Lives() const { return *m_heartCounter; }
  // A loss has one video, and whoever has seen it may still go home.
  void HoldToLevel() override {}

  void Fields(engine::Fields& f) override;

 private:
  engine::Ref<engine::GameObject> m_morvathImage, m_kingQuilloImage;
  engine::Ref<engine::GameObject> brokenHeart, wholeHeart;
  EndingWords words;
  engine::Ref<HeartCounter> m_heartCounter;
};

}  // namespace game
