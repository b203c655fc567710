#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class CanvasGroup;
}
namespace game {
class IPopup;
class LoadingPopup;
}  // namespace game

namespace shooter {

// Changes scenes behind the loading popup: out of the old one, which is let go of entirely, and into the
// next. There is one, and it survives the change.
class LoadingScreenLoader : public engine::Component {
 public:
  // A routine that fetches what a scene, given by its name, can't open without.
  using Preparation = std::function<engine::Routine(std::string sceneName)>;

  // The popup covers the old scene, which is about to go.
  engine::Event<> PreLoadLevelEvent;

  // Refused, with a warning, while another load is under way.
  void LoadLevel(const std::string& sceneName);
  bool IsLoading() const { return load_.IsRunning(); }

  // For the whole run. One that takes too long is left behind, and the scene opens without it.
  static void AddPreparation(Preparation preparation);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  engine::Routine Load(std::string sceneName);
  engine::Routine MovePopup(bool isOn);
  void OnPopupMoved(game::IPopup&) { isPopupMoving_ = false; }
  engine::Routine Prepare(std::string sceneName);
  static std::vector<Preparation>& Preparations();

  engine::Ref<game::LoadingPopup> popup;
  engine::Ref<engine::CanvasGroup> uiBlocker;

  bool isPopupMoving_ = false;
  engine::RoutineHandle load_;
};

}  // namespace shooter
