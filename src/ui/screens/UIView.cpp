#include "ui/screens/UIView.h"

#include "engine/base/Log.h"
#include "engine/objects/World.h"
#include "social/cards/SocialWindow.h"
#include "social/profile/EditProfilePopup.h"

namespace game {

using engine::GameObject;

ENGINE_COMPONENT(UIView);
ENGINE_DATA_ASSET(CommonPrefabs);
ENGINE_DATA_ASSET(PopupPrefabs);

void CommonPrefabs::Fields(engine::Fields& f) {
  f("Canvas", Canvas);
}

void PopupPrefabs::Fields(engine::Fields& f) {
  f("EditProfilePopup", EditProfilePopup);
  f("SelectedPlayerPopup", SelectedPlayerPopup);
  f("SelectedClanPopup", SelectedClanPopup);
  f("SelectedGroupPopup", SelectedGroupPopup);
  f("TeamInfoPopup", TeamInfoPopup);
  f("WeeklyInfoPopup", WeeklyInfoPopup);
  f("LoadingPopup", LoadingPopup);
}

UIView& UIView::Instance() {
  if (!instance_) instance_ = &engine::NewObject<UIView>(InstanceName);
  return *instance_;
}

GameObject& UIView::RootCanvas() {
  engine::Ref<GameObject>& root = Instance().rootWindow;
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
  window->SetSiblingIndex(static_cast<int>(root.Children().size()));
  window->SetActive(true);
  return *window;
}

GameObject* UIView::GetInstance(const Prefab& prefab) {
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
  for (const auto& [prefab, window] : instance_->WindowsDictionary) {
    if (!window || !window->IsActive()) continue;
    if (const auto* card = window->Get<SocialWindow>(); card && card->IsInSight()) return true;
    if (const auto* editor = window->Get<EditProfilePopup>(); editor && editor->IsInSight()) return true;
  }
  return false;
}

}  // namespace game
