/*
 * Creates windows from templates on first use and afterwards only switches them on and off.
 * ShowWindow finds the root canvas, looks the window up by its template and brings it to the
 * front. The instance, the canvas and the windows are held by references that may become null, and
 * each is made or found again when next needed.
 */
#include "ui/screens/UIView.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/objects/World.h"

namespace game {

using engine::GameObject;

ENGINE_COMPONENT(UIView);
ENGINE_DATA_ASSET(CommonPrefabs);

void CommonPrefabs::Fields(engine::Fields& f) {
  f("Canvas", Canvas);
  f("LoadingPopup", LoadingPopup);
}

UIView& UIView::Instance() {
  if (!instance_) instance_ = &engine::NewObject<UIView>(InstanceName);
  return *instance_;
}

GameObject& UIView::RootCanvas() {
  engine::Ref<GameObject>& root = Instance().rootWindow;
  // The canvas is sought in this order: the one already known, one in the scene with the tag, the
  // template at CanvasPath, and last the one from CommonPrefabs.
  if (!root) root = engine::FindWithTag(CanvasTag);
  if (root) return *root;
  const Prefab canvas = engine::Load<engine::Template>(CanvasPath);
  root = &engine::Instantiate(canvas ? canvas : QzScriptableObject::Get<CommonPrefabs>()->Canvas);
  return *root;
}

GameObject& UIView::ShowWindow(const Prefab& prefab) {
  GameObject& root = RootCanvas();
  engine::Ref<GameObject>& window = Instance().WindowsDictionary[prefab];
  if (!window) window = &engine::Instantiate(prefab, &root);
  // Done on each showing, since windows shown later have been placed after this one.
  window->SetSiblingIndex(static_cast<int>(root.Children().size()));
  window->SetActive(true);
  return *window;
}

GameObject* UIView::GetInstance(const Prefab& prefab) {
  // Asks instance_ directly, so that a mere query doesn't create a UIView. For the same reason the
  // lookup uses find, which adds no empty entry.
  if (!instance_) return nullptr;
  const auto found = instance_->WindowsDictionary.find(prefab);
  return found == instance_->WindowsDictionary.end() ? nullptr : found->second.Get();
}

void UIView::HideWindow(const Prefab& prefab) {
  GameObject* window = GetInstance(prefab);
  window ? window->SetActive(false) : engine::Log::Info("Window not found");
}

void UIView::HideAll() {
  for (const auto& [prefab, window] : Instance().WindowsDictionary) HideWindow(prefab);
}

bool UIView::IsAnyWindowInSight() {
  if (!instance_) return false;
  return std::ranges::any_of(instance_->WindowsDictionary, [](const auto& entry) {
    // An active window without an IWindow component doesn't count.
    const auto* window =
        entry.second && entry.second->IsActive() ? entry.second->template Get<IWindow>() : nullptr;
    return window && window->IsInSight();
  });
}

}  // namespace game
