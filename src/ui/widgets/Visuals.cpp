#include "ui/widgets/Visuals.h"

#include "engine/canvas/Graphic.h"
#include "engine/render/Renderer.h"

namespace game {
namespace {

template <class T>
void HideAll(const engine::GameObject& top, std::vector<engine::Ref<engine::Component>>& hidden) {
  for (T* visual : top.GetAllInChildren<T>(engine::Inactive::Include)) {
    if (!visual->IsEnabled()) continue;
    hidden.emplace_back(visual);
    visual->SetEnabled(false);
  }
}

}  // namespace

void Visuals::Hide(const engine::GameObject& top) {
  HideAll<engine::Graphic>(top, hidden_);
  HideAll<engine::Renderer>(top, hidden_);
}

void Visuals::Show() {
  for (const engine::Ref<engine::Component>& visual : std::exchange(hidden_, {}))
    if (visual) visual->SetEnabled(true);
}

}  // namespace game
