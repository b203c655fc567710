#pragma once

#include <memory>
#include <optional>

#include "engine/animation/Tween.h"
#include "events/seasonal/SeasonalEventManager.h"
#include "playerdata/currency/PriceTag.h"
#include "ui/popups/ClosePopup.h"

namespace engine {
class ImageView;
class Text;
}  // namespace engine

namespace game {

class IconDatabase;
class ImageFillMeter;

// What the popups of a seasonal event have in common: they tell of the current one, each with those of these
// parts that its template has.
class SeasonalGoalPopup : public ClosePopup {
 public:
  // The player leaves by its green button, and not by the cross or the back key.
  engine::Event<> OkEvent;

  void Fields(engine::Fields& f) override;

 protected:
  // "37/50"
  void ShowCount(int progress);
  // The meter starts with what the player saw last.
  void ShowSeenProgress();
  void ShowTimeLeft(const std::string& label);

  void OnCreate() override;
  void OnIntroStart() override;

  engine::Ref<engine::Text> m_headerText, m_progressText, m_timerText;
  engine::Ref<ImageFillMeter> m_progressMeter;

 private:
  engine::Ref<engine::Button> m_OKButton;
  engine::Ref<engine::Text> m_blurbText;
  engine::Color m_timerTextColor, m_timerTextAlertColor;
  engine::Ref<engine::ImageView> m_objectiveIcon;
  std::shared_ptr<IconDatabase> m_iconDatabase;
};

// Announces a new event.
class SeasonalEventFTUEPopup : public SeasonalGoalPopup {
 protected:
  void OnIntroStart() override;
};

// Follows the reward.
class SeasonalEventCompletedPopup : public SeasonalGoalPopup {};

// The time has run out short of the goal.
class SeasonalEventFailedPopup : public SeasonalGoalPopup {
 public:
  void Init();
};

// For a goal that runs; when it is over, the popup asks to be closed.
class SeasonalRunningGoalPopup : public SeasonalGoalPopup {
 public:
  virtual void Init() = 0;
  bool IsStillOffered() const;

 protected:
  void OnUpdate() override;

  std::optional<ActiveSeasonalEvent> m_activeSeasonalEvent;  // What it shows.
};

// The goal, the progress and the time left. It flies out of the village's button.
class SeasonalEventPopup : public SeasonalRunningGoalPopup {
 public:
  engine::Event<> PayToWin;

  void Init() override;
  // A place in the world.
  void FlyFrom(engine::Vec3 position) { origin_ = position; }

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnUpdate() override;
  void OnIntroStart() override;
  void OnIntroEnd() override;
  void OnOutroStart() override;

 private:
  void Fly(engine::Vec3 from, float scale, float hop);
  void ReportMissingParts() const;

  engine::Ref<engine::Button> m_PayToWinButton;
  engine::Ref<engine::GameObject> m_timerBar;
  engine::Ref<engine::GameObject> movementTarget;
  float popupSpeed = 0.2f;  // Half of a flight. The animator's intro and outro last a whole one.

  bool completed = false;
  std::optional<engine::Vec3> origin_;
};

// Offers the rest of the way for coins, the less the closer the goal. Who opened it takes the payment.
class SeasonalEventPayToWinPopup : public SeasonalRunningGoalPopup {
 public:
  engine::Event<> WinFill;

  void Init() override;
  const PriceTag& Price() const { return price_; }

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  engine::Ref<engine::Button> m_PayToWinButton;
  engine::Ref<engine::Text> m_buttonAmountText;
  PriceTag price_;
};

}  // namespace game
