#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"
#include "ui/texts/CountdownColors.h"

namespace engine {
class Text;
}

namespace game {

class ImageFillMeter;
struct MinimapEventData;

// The village's button for an event map: counts down to its start or end, shows how far the player is, and
// tells of its beginning and its last hours.
class VuvavedMinimapEventHUD : public engine::Component, public Singleton<VuvavedMinimapEventHUD> {
 public:
  // Answers whether it shows an event, after introducing one that is new.
  void Init(std::function<void(bool)> done);
  // Tells of an event that is about to end, and calls back then.
  void CheckState(std::function<void()> done);
  virtual void OnClick();
  // Its button, without a popup.
  void ShowIfRunning();

  void HideHUD();
  void GrowToExist();
  void StartVibrating();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnCreate() override;
  void OnUpdate() override;

 private:
  using Answered = std::function<void()>;

  void Show();
  void ShowCountdown();
  bool AreLastHours() const;
  engine::Routine Invite(const char* popupKey, Answered answered);

  // May be the button's own object, which leaves no gap among the others.
  engine::Ref<engine::GameObject> m_visualElements;
  engine::Ref<engine::GameObject> m_timerBar, m_mainIconObject, m_comingSoonObject;
  engine::Ref<engine::Text> m_timerText, m_completeText;
  engine::Ref<ImageFillMeter> m_progressMeter;
  CountdownColors timerColors_;

  std::shared_ptr<const MinimapEventData> m_currentMinimapEvent;
  // All levels are won.
  bool completed = false;
  std::int64_t shownSecond_ = 0;
};

}  // namespace game
