#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/objects/GameObject.h"
#include "engine/objects/Scene.h"
#include "engine/objects/Time.h"

namespace engine {

class Template;

// A scene on its way: loaded at the end of a frame, in place of the one before.
struct SceneLoad {
  bool done = false;
  bool failed = false;  // There is no such scene, or another was asked for before its turn came.
  float progress = 0;
};

// All that lives: the loaded scene, the objects that outlive scenes, and the frame that calls them.
class World {
 public:
  // There is one; a test starts it anew.
  static World& Instance();
  static void Restart();

  // One frame: what came from other threads, fixed steps, starts, updates, routines, starts of what these
  // made, moving things, late updates, drawing, end-of-frame waits, destructions.
  void Frame(float seconds);

  const std::string& ActiveSceneName() const { return scene_->Name(); }
  // Takes place at the end of this frame; a later call before then replaces an earlier one. The game changes
  // scenes through its loading screen, not by this.
  std::shared_ptr<const SceneLoad> LoadScene(std::string name);
  // At once, for tests and previews. The children of a nameless root stand in the scene by themselves, as
  // scene files have them; any other template becomes its one object.
  void OpenScene(const Template& content, std::string name);
  Event<const std::string&> SceneLoaded;
  Event<const std::string&> SceneUnloaded;

  // The loaded scene's root objects, then those that outlive scenes.
  template <class Visit>
  void ForEachRoot(Visit visit) {
    for (Scene* scene : {scene_.get(), kept_.get()}) {
      std::vector<GameObject*> roots = scene->Roots();
      for (GameObject* root : roots) visit(*root);
    }
  }

  void Pause(bool paused);
  void Focus(bool focused);
  void Quit();

  // --- what the free functions below stand on ---
  void Place(GameObject& object, GameObject* parent);
  void Keep(GameObject& object);
  void DestroyLater(Trackable& target, float delay);
  void DestroyNow(GameObject& object);
  void DestroyNow(Component& component);

  World(const World&) = delete;
  ~World();

 private:
  friend class GameObject;
  friend class Component;

  // Components that override one hook, in the order in which they came alive. One that leaves in the middle
  // of a frame leaves a gap, closed before the next.
  class HookList {
   public:
    explicit HookList(Hook hook) : hook_(hook) {}
    void Add(Component& component);
    void Remove(Component& component);
    void Call(void (Component::*method)());
    void CallOnce(World& world);

   private:
    void CloseGaps();
    Hook hook_;
    std::vector<Component*> components_;
    bool hasGaps_ = false;
  };

  struct Doomed {
    Ref<Trackable> target;
    double at;
  };

  World();
  void Activate(const std::vector<GameObject*>& tops);
  void Deactivate(GameObject& top);
  void GoLive(Component& component);
  void StopLiving(Component& component);
  void Create(Component& component);
  void Start(Component& component);
  void EndObject(GameObject& object);
  void EndComponent(Component& component);
  void DestroyDoomed();
  void ChangeScene();
  void CloseScene();
  void DestroyRoots(Scene& scene);
  template <class... Args>
  static void Call(Component& component, void (Component::*method)(Args...), Args... args);
  template <class... Args>
  void TellAll(void (Component::*method)(Args...), Args... args);

  std::unique_ptr<Scene> scene_;
  std::unique_ptr<Scene> kept_;
  HookList hooks_[kHookCount] = {HookList(Hook::Start), HookList(Hook::FixedUpdate), HookList(Hook::Update),
                                 HookList(Hook::LateUpdate)};
  std::vector<Doomed> doomed_;
  // Destroyed, but possibly still in the middle of a call.
  std::vector<std::unique_ptr<GameObject>> deadObjects_;
  std::vector<std::unique_ptr<Component>> deadComponents_;
  std::string nextScene_;
  std::shared_ptr<SceneLoad> load_;
};

// --- what game code calls ---

GameObject& NewObject(std::string name, GameObject* parent = nullptr);
template <class T>
T& NewObject(std::string name, GameObject* parent = nullptr) {
  return NewObject(std::move(name), parent).Add<T>();
}

// A copy of a template, or of an object that exists, named with "(Clone)". Its components are created and
// enabled before the call returns, if its parent is active.
GameObject& Instantiate(const Template& original, GameObject* parent = nullptr);
GameObject& Instantiate(const std::shared_ptr<Template>& original, GameObject* parent = nullptr);
GameObject& Instantiate(const GameObject& original, GameObject* parent = nullptr);

// Takes effect at the end of the frame, or after a delay in game time; twice is harmless.
void Destroy(GameObject* object, float delay = 0);
void Destroy(Component* component, float delay = 0);
void DestroyNow(GameObject* object);
void DestroyNow(Component* component);
// The object, which must have no parent, survives scene changes.
void KeepAcrossScenes(GameObject& object);

// Look-ups in the loaded scenes. They walk every object: remember what you find.
template <class T>
T* FindFirst(Inactive inactive = Inactive::Skip) {
  T* found = nullptr;
  World::Instance().ForEachRoot([&](GameObject& root) {
    if (!found) found = root.GetInChildren<T>(inactive);
  });
  return found;
}
template <class T>
std::vector<T*> FindAll(Inactive inactive = Inactive::Skip) {
  std::vector<T*> found;
  World::Instance().ForEachRoot([&](GameObject& root) { root.Collect(found, inactive); });
  return found;
}
GameObject* FindObject(std::string_view name, Inactive inactive = Inactive::Skip);
GameObject* FindWithTag(std::string_view tag);

// --- what takes part in every frame without being a component ---

enum class FramePhase { Input, FixedStep, Animate, Draw };
// Registered once, by a static object or at start-up; lower orders run first.
bool AddFrameStep(FramePhase phase, int order, void (*step)());

}  // namespace engine
