#pragma once

#include <map>
#include <memory>

#include "engine/objects/Component.h"
#include "engine/resources/Template.h"
#include "foundation/services/QzScriptableObject.h"

namespace game {

class CommonPrefabs : public QzScriptableObject {
 public:
  std::shared_ptr<engine::Template> Canvas;  // For a scene that has none for windows.
  std::shared_ptr<engine::Template> LoadingPopup;

  void Fields(engine::Fields& f) override;
};

// One that takes the back key, and taps beside it, as long as it is in sight.
class IWindow {
 public:
  virtual ~IWindow() = default;
  // Also while it is on its way out.
  virtual bool IsInSight() const = 0;
};

// Keeps a scene's windows, one of each template. They are only ever hidden, and come back as they were.
class UIView : public engine::Component {
 public:
  using Prefab = std::shared_ptr<engine::Template>;

  static constexpr char InstanceName[] = "UIView(Object)";
  static constexpr char CanvasTag[] = "CanvasMain";
  static constexpr char CanvasPath[] = "UI/CanvasMain";

  // Each scene gets its own on first use.
  static UIView& Instance();

  // In front of the others.
  static engine::GameObject& ShowWindow(const Prefab& prefab);
  static void HideWindow(const Prefab& prefab);
  static void HideAll();
  // Null for one that was never shown.
  static engine::GameObject* GetInstance(const Prefab& prefab);
  static engine::GameObject& RootCanvas();
  // Nothing behind it should heed what is meant for it.
  static bool IsAnyWindowInSight();

 private:
  static inline engine::Ref<UIView> instance_;

  std::map<Prefab, engine::Ref<engine::GameObject>> WindowsDictionary;
  engine::Ref<engine::GameObject> rootWindow;
};

}  // namespace game
