#include "engine/canvas/Pointers.h"
#include "engine/canvas/Text.h"
#include "engine/machine/Device.h"
#include "engine/objects/Time.h"
#include "playerdata/saving/VuvavedSaveService.h"

namespace game {
namespace {

constexpr float kHoldingTime = 5;

std::string DescribePlayer() {
  const VuvavedSaveService* service = VuvavedSaveService::Instance();
  if (!service || service->playerData.playerId.empty()) return "Missing player id.";
  const std::string& facebookId = service->playerData.facebookId;
  return "Player ID: " + service->playerData.playerId +
         "\n Facebook ID: " + (facebookId.empty() ? "Missing facebook id" : facebookId);
}

}  // namespace

// Makes its object's text tell the game's version and, for someone who asks for help and holds it long
// enough, who the player is.
class VersionScript : public engine::Component,
                      public engine::PointerDownHandler,
                      public engine::PointerUpHandler {
 public:
  void OnPointerDown(const engine::PointerEvent&) override { isHeld = true; }
  void OnPointerUp(const engine::PointerEvent&) override { isHeld = false; }

 protected:
  void OnStart() override { Show(); }
  void OnUpdate() override {
    timeHeld = isHeld ? timeHeld + engine::Time::Delta() : 0;
    const bool isTime = timeHeld >= kHoldingTime;
    if (isTime) {
      timeHeld = 0;
      showingPlayerId = !showingPlayerId;
    }
    // The player may sign in meanwhile.
    if (isTime || showingPlayerId) Show();
  }

 private:
  void Show() {
    if (auto* label = Object().Get<engine::Text>())
      label->SetText(showingPlayerId ? DescribePlayer() : engine::Device::Get().version);
  }

  bool isHeld = false;
  float timeHeld = 0;
  bool showingPlayerId = false;
};
ENGINE_COMPONENT(VersionScript);

}  // namespace game
