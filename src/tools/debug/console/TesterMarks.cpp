/*
 * Marks the current player as a tester, by drawn circles or by a button; both end in MarkAsTester,
 * which changes the record, saves it and reports it. The gesture is sampled once per frame: a
 * sample may add a point, the points are tested for a closed circle, and circles are counted until
 * there are enough. The button first waits for a running sync to end.
 */
#include "tools/debug/console/TesterMarks.h"

#include "content/constants/GameConstants.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/Screen.h"
#include "engine/device/Input.h"
#include "engine/objects/Methods.h"
#include "engine/objects/Time.h"
#include "engine/sound/AudioClip.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "services/analytics/Analytics.h"
#include "ui/audio/AudioManager.h"

namespace game {
namespace {

using engine::Input;
using engine::Vec2;

constexpr float kPointSpacing = 10;  // In pixels.
constexpr std::size_t kFewestPoints = 10;
constexpr float kLongestWaitForConstants = 3;

void MarkAsTester() {
  VuvavedSaveService* service = VuvavedSaveService::Instance();
  // Without the service there is no record to mark, and no event is sent either.
  if (!service) return;
  service->playerData.isTester = true;
  service->Save(false);
  Analytics::Custom_Event("userStats", {{"isTester", true}});
}

bool IsSyncing() {
  return VuvavedSaveService::Instance() && VuvavedSaveService::Instance()->isSyncingPlayerData;
}

}  // namespace

// --- the gesture ---

ENGINE_COMPONENT(CircleGestureDetector);

void CircleGestureDetector::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_cheatActiveClip", m_cheatActiveClip);
  f("numOfCircleToActivate", numOfCircleToActivate);
}

void CircleGestureDetector::OnUpdate() {
  if (isProcessed || !isGestureDone()) return;
  StartRoutine(PlaySoundEffectSequence());
  MarkAsTester();
  isProcessed = true;
}

bool CircleGestureDetector::isGestureDone() {
  const std::optional<Vec2> point = Input::HasMouse() ? SampleMouse() : SampleTouch();
  // A point 10 pixels or less from the last one is dropped, so a resting hand doesn't fill the
  // list.
  if (point && (gestureDetector.empty() || Distance(*point, gestureDetector.back()) > kPointSpacing))
    gestureDetector.push_back(*point);
  if (!IsCircle()) return false;
  // The points go and the count stays, so the next circle can follow in the same stroke.
  gestureDetector.clear();
  return ++gestureCount >= numOfCircleToActivate;
}

std::optional<Vec2> CircleGestureDetector::SampleTouch() {
  if (Input::Touches().size() != 1) {
    BeginAnew();
    return {};
  }
  const engine::Touch& touch = Input::Touches().front();
  // Drops the points but not the count, which goes once there isn't exactly one touch.
  if (!touch.IsDown()) gestureDetector.clear();
  return touch.phase == engine::TouchPhase::Moved ? std::optional(touch.position) : std::nullopt;
}

std::optional<Vec2> CircleGestureDetector::SampleMouse() {
  if (Input::WasReleased()) BeginAnew();
  return Input::IsHeld() ? std::optional(Input::MousePosition()) : std::nullopt;
}

bool CircleGestureDetector::IsCircle() {
  if (gestureDetector.size() < kFewestPoints) return false;
  Vec2 gestureSum, before;
  float gestureLength = 0;
  // With 10 points i runs from 0 to 7, so the newest segment waits for the next point.
  for (std::size_t i = 0; i + 2 < gestureDetector.size(); ++i) {
    const Vec2 segment = gestureDetector[i + 1] - gestureDetector[i];
    // Below zero means a turn of more than 90 degrees. The first segment meets a zero vector,
    // which gives 0 and passes.
    if (Dot(segment, before) < 0) {
      BeginAnew();
      return false;
    }
    gestureSum = gestureSum + segment;
    gestureLength += segment.Length();
    before = segment;
  }
  const float size = engine::Screen::Size().x + engine::Screen::Size().y;
  // The sum of the segments is the straight way from start to end, short when the line closes. At
  // 1080 by 1920 size is 3000: the line must be longer than 750 pixels and end less than 375 from
  // its start.
  return gestureLength > std::floor(size / 4) && gestureSum.Length() < std::floor(size / 8);
}

void CircleGestureDetector::BeginAnew() {
  gestureDetector.clear();
  gestureCount = 0;
}

engine::Routine CircleGestureDetector::PlaySoundEffectSequence() {
  AudioManager::Instance().PlaySoundEffect(m_cheatActiveClip);
  // Five plays in all, at about 0, 0.3, 0.5, 0.6 and 0.7 seconds.
  for (const float pause : {0.3f, 0.2f, 0.1f, 0.1f}) {
    co_await engine::Seconds(pause);
    AudioManager::Instance().PlaySoundEffect(m_cheatActiveClip);
  }
}

// --- the button ---

ENGINE_COMPONENT(DebugFlagTestUser);

void DebugFlagTestUser::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_flagUserTester", m_flagUserTester);
}

void DebugFlagTestUser::Methods(engine::Methods& m) {
  m("OnButtonPressed", &DebugFlagTestUser::OnButtonPressed);
}

engine::Routine DebugFlagTestUser::WaitForDataInitCoroutine() {
  // A sync is waited for without limit, the constants for 3 seconds counted from the start. After
  // a sync of 5 seconds they get no further wait.
  for (float waited = 0;
       IsSyncing() || (!GameConstants::ConstantsLoaded() && waited < kLongestWaitForConstants);
       waited += engine::Time::Delta())
    co_await engine::NextFrame();
  const VuvavedPlayerData* record = VuvavedSaveService::Record();
  m_flagUserTester->SetInteractable(record && !record->isTester);
}

void DebugFlagTestUser::OnButtonPressed() {
  m_flagUserTester->SetInteractable(false);
  MarkAsTester();
}

}  // namespace game
