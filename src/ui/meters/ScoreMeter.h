#pragma once

#include "ui/meters/ImageFillMeter.h"
#include "ui/meters/ScoreMeterStar.h"

namespace game {

// All from 0 to 1.
class IScoreMeter {
 public:
  virtual ~IScoreMeter() = default;
  virtual float star1Fill() const = 0;
  virtual void SetStar1Fill(float value) = 0;
  virtual float star2Fill() const = 0;
  virtual void SetStar2Fill(float value) = 0;
  virtual float star3Fill() const = 0;
  virtual void SetStar3Fill(float value) = 0;
  virtual float fillAmount() const = 0;
  virtual void SetFillAmount(float value) = 0;
};

// A bar with three stars on it, each of which lights up for good once the score has reached it.
// No screen has one yet: a level's score is told after it, by MissionTallyPopup.
class ScoreMeter : public engine::Component, public IScoreMeter {
 public:
  float star1Fill() const override { return stars_[0].fill; }
  void SetStar1Fill(float value) override { Place(stars_[0], value); }
  float star2Fill() const override { return stars_[1].fill; }
  void SetStar2Fill(float value) override { Place(stars_[1], value); }
  float star3Fill() const override { return stars_[2].fill; }
  void SetStar3Fill(float value) override { Place(stars_[2], value); }
  float fillAmount() const override { return m_fillAmount; }
  void SetFillAmount(float value) override;

  void Fields(engine::Fields& f) override;

 private:
  struct Star {
    engine::Ref<ScoreMeterStar> star;
    float fill = 0;
  };
  void Place(Star& star, float fill);

  engine::Ref<ImageFillMeter> imageFillMeter;
  Star stars_[3];
  engine::Ref<engine::GameObject> startPosition;  // The ends of the bar.
  engine::Ref<engine::GameObject> endPosition;
  float m_fillAmount = 0;
};

}  // namespace game
