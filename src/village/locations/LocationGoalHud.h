#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class Animator;
class Button;
class ImageView;
class StateGraph;
class Text;
}  // namespace engine

namespace game {

struct CollectionLocationData;

// The plate that names the current location and counts its mandatory decorations. Its arrows lead to the
// other locations, and with the last decoration it starts the party and pays the chest.
class LocationGoalHud : public engine::Component {
 public:
  // Tells the village's graph that the record has another current location.
  static constexpr const char* EventName = "LocationBackgroundChange";

  static inline engine::Event<> OnPartyTime;
  static inline engine::Event<> OnNoCompletedGoalClicked;

  // In a tutorial (`ftue`) a completed location isn't celebrated yet.
  void SetElement(bool ftue);
  void OnShopFtue();
  void AnimateBar();
  void OnDecorationPlaced(const std::string& npcId, bool ftue);
  void CollectRewardButton();
  // To the previous location (`foreground`) or the next, in a ring.
  void ChangeLocation(bool foreground);
  static std::vector<std::string> OrderLocationByLevel(const std::vector<std::string>& unlockedIds);
  // Below 0 when x is unlocked before y.
  static int LocationSorter(const CollectionLocationData& x, const CollectionLocationData& y);
  // The village's, or null.
  static engine::StateGraph* GetFSM();
  // From the party until the chest is paid.
  bool IsCelebrating() const { return celebration_.IsRunning(); }

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Draw();
  bool IsCollected() const;
  void ShowArrows();
  void ResetChangeZone();
  engine::Routine DelayedUpdate();
  engine::Routine Celebrate(std::string locationId);
  engine::Routine PayChest(std::string locationId);

  engine::Ref<engine::Button> m_button;
  engine::Ref<engine::Text> m_locationTitle;
  engine::Ref<engine::Text> m_locationProgression;
  engine::Ref<engine::ImageView> m_fillImage;
  engine::Ref<engine::ImageView> m_rewardIcon;
  engine::Ref<engine::GameObject> m_buttonLeft;
  engine::Ref<engine::GameObject> m_buttonRight;
  engine::Ref<engine::GameObject> completeGreenElement;
  engine::Ref<engine::Animator> animator;

  bool isCompleted = false;
  std::string currentLocation;
  bool isChangingZone = false;
  bool justRewarded = false;
  engine::RoutineHandle celebration_;
};

}  // namespace game
