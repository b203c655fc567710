/*
 * Runs everything that lives, from the order of a frame to the coming, going and destruction of
 * objects and the change of scenes. Frame walks the phases in a fixed order, calling components
 * through hook lists and other systems through registered steps. Components enter those lists when
 * they go live and leave them when they stop, so no list has to ask who is enabled. Hooks may
 * create, disable or destroy anything, so loops here work on copies, indexes or Refs, and
 * destroyed objects are kept until DestroyDoomed frees them. Scene changes come last, through
 * ChangeScene, OpenScene and CloseScene.
 */
#include "engine/objects/World.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Guarded.h"
#include "engine/base/MainThread.h"
#include "engine/files/FileWriter.h"
#include "engine/files/Preferences.h"
#include "engine/resources/Template.h"

namespace engine {
namespace {

std::unique_ptr<World>& TheWorld() {
  static std::unique_ptr<World> world;
  return world;
}

struct FrameStep {
  FramePhase phase;
  int order;
  void (*step)();
};

// Built on first use, so that static objects in other source files can register steps before main,
// in whatever order they are constructed.
std::vector<FrameStep>& FrameSteps() {
  static std::vector<FrameStep> steps;
  return steps;
}

// All phases share one list, sorted by order. It is walked by iterator, so a step must not
// register another.
void RunFrameSteps(FramePhase phase) {
  for (const FrameStep& step : FrameSteps())
    if (step.phase == phase) Guarded([] { return "A step of the frame"; }, step.step);
}

// Parents before children, in order.
void CollectActive(GameObject& top, std::vector<GameObject*>& found) {
  // The top is taken without a look at its own switch; Activate checks that before calling.
  found.push_back(&top);
  for (GameObject* child : top.Children())
    if (child->IsActiveSelf()) CollectActive(*child, found);
}

}  // namespace

bool AddFrameStep(FramePhase phase, int order, void (*step)()) {
  auto& steps = FrameSteps();
  // Equal orders keep the order of registration: with 10 and 20 present, another 10 goes between
  // them.
  auto place = std::ranges::upper_bound(steps, order, {}, &FrameStep::order);
  steps.insert(place, {phase, order, step});
  // The result lets a static variable do the registering through its initializer.
  return true;
}

World& World::Instance() {
  // The constructor is private, which rules out make_unique.
  if (!TheWorld()) TheWorld().reset(new World);
  return *TheWorld();
}

// The old world must stay reachable through Instance while its objects end, since their hooks may
// call the free functions. Only then is it deleted and the clock set back.
void World::Restart() {
  if (TheWorld()) {
    World& ending = *TheWorld();
    ending.CloseScene();
    // What is kept may leave something in the scene as it goes, and the other way round.
    for (Scene* scene : {ending.kept_.get(), ending.scene_.get(), ending.kept_.get()})
      ending.DestroyRoots(*scene);
  }
  StopAllRoutines();
  TheWorld().reset();
  Time::Reset();
}

World::World() : scene_(std::make_unique<Scene>("")), kept_(std::make_unique<Scene>("kept")) {}
World::~World() = default;

// A component with a start hook gets no fixed step or update before its start, because only Start
// puts it in those lists. Destruction comes after drawing and before the scene change; what the
// change destroys is freed by a later DestroyDoomed.
void World::Frame(float seconds) {
  Time::Advance(seconds);
  RunMainThreadWork();
  RunFrameSteps(FramePhase::Input);

  Time::RunFixedSteps([this] {
    hooks_[int(Hook::FixedUpdate)].Call(&Component::OnFixedUpdate);
    RunFrameSteps(FramePhase::FixedStep);
    ResumeRoutines(RoutinePhase::FixedStep);
  });
  hooks_[int(Hook::Start)].CallOnce(*this);
  hooks_[int(Hook::Update)].Call(&Component::OnUpdate);
  ResumeRoutines(RoutinePhase::Frame);
  // What has come alive since must not be seen before it has started.
  hooks_[int(Hook::Start)].CallOnce(*this);
  RunFrameSteps(FramePhase::Animate);
  hooks_[int(Hook::LateUpdate)].Call(&Component::OnLateUpdate);
  RunFrameSteps(FramePhase::Draw);
  ResumeRoutines(RoutinePhase::EndOfFrame);
  DestroyDoomed();
  if (load_) ChangeScene();
}

// --- hooks ---

void World::HookList::Add(Component& component) {
  int& place = component.hookPlaces_[int(hook_)];
  if (place >= 0 || !component.type_->hooks[int(hook_)]) return;
  // The place is the component's index in this list, and negative while it is not in it.
  place = static_cast<int>(components_.size());
  components_.push_back(&component);
}

void World::HookList::Remove(Component& component) {
  int& place = component.hookPlaces_[int(hook_)];
  if (place < 0) return;
  // The slot is emptied and not erased, so that a loop now running over the list neither skips nor
  // repeats a neighbour.
  components_[place] = nullptr;
  place = -1;
  hasGaps_ = true;
}

void World::HookList::CloseGaps() {
  // Moves places along with the components: from A, gap, C, the place of C goes from 2 to 1. Must
  // not run while a loop is inside the list.
  if (!std::exchange(hasGaps_, false)) return;
  std::erase(components_, nullptr);
  for (std::size_t i = 0; i < components_.size(); ++i)
    components_[i]->hookPlaces_[int(hook_)] = static_cast<int>(i);
}

void World::HookList::Call(void (Component::*method)()) {
  CloseGaps();
  // The count is taken once, so a component added during the calls waits for the next round.
  // Indexes stay valid when an addition makes the vector grow.
  for (std::size_t i = 0, count = components_.size(); i < count; ++i)
    if (Component* component = components_[i]) World::Call(*component, method);
}

void World::HookList::CallOnce(World& world) {
  // What a start brings to life starts in the same frame.
  for (std::size_t i = 0; i < components_.size(); ++i) {
    Component* component = components_[i];
    if (!component) continue;
    // Leaves the list before its start runs, so that it is started once even if that start
    // switches it off and on again.
    Remove(*component);
    world.Start(*component);
  }
  CloseGaps();
}

template <class... Args>
void World::Call(Component& component, void (Component::*method)(Args...), Args... args) {
  Guarded([&] { return component.ToText(); }, [&] { (component.*method)(args...); });
}

// --- coming alive and going ---

void World::Activate(const std::vector<GameObject*>& tops) {
  std::vector<GameObject*> objects;
  for (GameObject* top : tops)
    if (top->activeSelf_) CollectActive(*top, objects);
  std::vector<Ref<Component>> components;
  for (GameObject* object : objects) {
    object->active_ = true;
    for (Component* component : object->components_) components.emplace_back(component);
  }
  for (const Ref<Component>& component : components)
    if (component && component->object_->active_) Create(*component);
  for (const Ref<Component>& component : components)
    if (component && component->object_->active_ && component->enabled_) GoLive(*component);
}

// Marks the whole branch inactive before the first OnDisable, so hooks see one consistent state.
// Components whose object a hook has made active again are passed over.
void World::Deactivate(GameObject& top) {
  std::vector<GameObject*> objects;
  CollectActive(top, objects);
  std::vector<Ref<Component>> components;
  for (GameObject* object : objects) {
    object->active_ = false;
    for (Component* component : object->components_) components.emplace_back(component);
  }
  for (const Ref<Component>& component : components) {
    if (!component || component->object_->active_) continue;
    StopLiving(*component);
    // OnDisable may have ended the component, so the Ref is asked once more.
    if (component) StopRoutinesOf(*component);
  }
}

void World::Create(Component& component) {
  // Set before the call, so switching an object off and on does not create its components again.
  if (std::exchange(component.created_, true)) return;
  Call(component, &Component::OnCreate);
}

// A component that still has to start waits in the start list alone; the others enter the update
// lists at once. One that is disabled before its start keeps started_ false and queues again when
// enabled.
void World::GoLive(Component& component) {
  if (std::exchange(component.live_, true)) return;
  Ref<Component> still = &component;
  Call(component, &Component::OnEnable);
  // OnEnable may have destroyed or disabled the component; adding it now would leave it in lists
  // that StopLiving has already cleared.
  if (!still || !component.live_) return;
  if (!component.started_ && component.type_->hooks[int(Hook::Start)])
    return hooks_[int(Hook::Start)].Add(component);
  component.started_ = true;
  for (Hook hook : {Hook::FixedUpdate, Hook::Update, Hook::LateUpdate}) hooks_[int(hook)].Add(component);
}

void World::Start(Component& component) {
  component.started_ = true;
  // Joins the lists before OnStart, so that a component that disables itself there is taken out
  // again by StopLiving.
  for (Hook hook : {Hook::FixedUpdate, Hook::Update, Hook::LateUpdate}) hooks_[int(hook)].Add(component);
  Call(component, &Component::OnStart);
}

// Does nothing for a component that is not live, so every path that ends one can call it. The
// lists are left before OnDisable runs.
void World::StopLiving(Component& component) {
  if (!std::exchange(component.live_, false)) return;
  for (HookList& list : hooks_) list.Remove(component);
  Call(component, &Component::OnDisable);
}

void World::Place(GameObject& object, GameObject* parent) {
  // Without a parent the object goes to the loaded scene. Below a parent that is inactive or in no
  // scene it stays asleep.
  object.Enter(parent, parent ? parent->scene_ : scene_.get());
  if (object.scene_ && (!parent || parent->active_)) Activate({&object});
}

void World::Keep(GameObject& object) {
  if (object.parent_)
    return Log::Warning(object.name_ + " stands below " + object.parent_->name_ + " and goes with its scene");
  if (object.scene_ == kept_.get() || object.destroyed_) return;
  object.Leave();
  object.Enter(nullptr, kept_.get());
}

// --- destruction ---

void World::DestroyLater(Trackable& target, float delay) {
  // Without a delay the time is already due when DestroyDoomed runs at the end of the frame.
  doomed_.push_back({&target, Time::Now() + delay});
}

void World::DestroyNow(GameObject& object) {
  // Its hooks may come here again.
  if (std::exchange(object.destroyed_, true)) return;
  if (object.active_) Deactivate(object);
  EndObject(object);
  object.Leave();
  object.parent_ = nullptr;
  object.SetScene(nullptr);
  // From here the world owns the object, and DestroyDoomed deletes it.
  deadObjects_.emplace_back(&object);
}

void World::EndObject(GameObject& object) {
  object.destroyed_ = true;
  // Hooks may change both lists, so copies are walked. A child that has been moved elsewhere or
  // destroyed meanwhile is left out.
  for (Component* component : std::vector<Component*>(object.components_)) EndComponent(*component);
  for (GameObject* child : std::vector<GameObject*>(object.children_))
    if (child->parent_ == &object && !child->destroyed_) EndObject(*child);
  object.EndLife();
}

void World::EndComponent(Component& component) {
  // Something may end while all around it is being switched off, before its own turn.
  StopLiving(component);
  // OnDestroy answers OnCreate: a component whose object was never active gets neither.
  if (std::exchange(component.created_, false)) Call(component, &Component::OnDestroy);
  StopRoutinesOf(component, true);
  component.EndLife();
}

void World::DestroyNow(Component& component) {
  GameObject& object = *component.object_;
  // When the whole object is being destroyed, EndObject ends its components, and they must not be
  // detached one by one.
  if (object.destroyed_ || std::exchange(component.destroyed_, true)) return;
  EndComponent(component);
  object.Detach(component);
  deadComponents_.emplace_back(&component);
}

void World::DestroyDoomed() {
  // Hooks may add to the list during the loop, so it goes by index and takes the target out first.
  // A new entry that is already due is handled in the same pass.
  for (std::size_t i = 0; i < doomed_.size(); ++i) {
    if (doomed_[i].at > Time::Now()) continue;
    Ref<Trackable> target = std::move(doomed_[i].target);
    if (auto* object = dynamic_cast<GameObject*>(target.Get())) DestroyNow(*object);
    if (auto* component = dynamic_cast<Component*>(target.Get())) DestroyNow(*component);
  }
  std::erase_if(doomed_, [](const Doomed& doomed) { return !doomed.target; });
  // Destructors may end further objects.
  std::exchange(deadComponents_, {}).clear();
  std::exchange(deadObjects_, {}).clear();
}

// --- scenes ---

std::shared_ptr<const SceneLoad> World::LoadScene(std::string name) {
  // Whoever waits for the earlier request sees it finished and failed, and does not wait forever.
  if (load_) load_->done = load_->failed = true;
  nextScene_ = std::move(name);
  load_ = std::make_shared<SceneLoad>();
  return load_;
}

void World::ChangeScene() {
  // The request is taken out first, so a LoadScene called by a hook during the change stands as a
  // new one for the next frame.
  std::shared_ptr<SceneLoad> load = std::exchange(load_, nullptr);
  std::string name = nextScene_;
  std::shared_ptr<Template> content = Load<Template>("Scenes/" + name);
  load->done = true;
  load->progress = 1;
  // The old scene is still open here and stays so when the new one cannot be found.
  if (!content) {
    Log::Error("There is no scene \"" + name + "\"");
    load->failed = true;
    return;
  }
  OpenScene(*content, name);
}

void World::OpenScene(const Template& content, std::string name) {
  CloseScene();
  scene_->name_ = std::move(name);
  std::unique_ptr<GameObject> root(content.Root().Clone());
  std::vector<GameObject*> tops{root.get()};
  if (root->name_.empty()) {
    // A nameless root only holds the others together: its children are taken from it, and it is
    // deleted on return.
    tops = std::exchange(root->children_, {});
  } else {
    root.release();
  }
  // All tops are in the scene before any hook runs, so an OnCreate can find the others.
  for (GameObject* top : tops) top->Enter(nullptr, scene_.get());
  Activate(tops);
  SceneLoaded(scene_->Name());
}

void World::CloseScene() {
  DestroyRoots(*scene_);
  std::string name = scene_->Name();
  if (!name.empty()) SceneUnloaded(name);
}

void World::DestroyRoots(Scene& scene) {
  // What ends may make something new, which ends with it.
  auto alive = [](const GameObject* root) { return !root->destroyed_; };
  constexpr int kMostRounds = 100;
  // If a hook makes a new root every time, 100 rounds are run, then the error is logged and the
  // rest is left standing.
  for (int rounds = 0; std::ranges::any_of(scene.roots_, alive); ++rounds) {
    if (rounds == kMostRounds)
      return Log::Error(scene.roots_.back()->name_ + " is made again whenever it is destroyed");
    for (GameObject* root : std::vector<GameObject*>(scene.roots_)) DestroyNow(*root);
  }
}

template <class... Args>
void World::TellAll(void (Component::*method)(Args...), Args... args) {
  std::vector<Component*> all = FindAll<Component>();
  std::vector<Ref<Component>> components(all.begin(), all.end());
  for (const Ref<Component>& component : components)
    if (component && component->live_) Call(*component, method, args...);
}

void World::Pause(bool paused) {
  // Components come first, so that what they put into the preferences is saved with the rest.
  TellAll(&Component::OnPause, paused);
  Preferences::Save();
  FileWriter::TryAgain();
}
void World::Focus(bool focused) {
  TellAll(&Component::OnFocus, focused);
}
void World::Quit() {
  TellAll(&Component::OnQuit);
  Preferences::Save();
  FileWriter::TryAgain();
}

// --- free functions ---

GameObject& NewObject(std::string name, GameObject* parent) {
  auto* object = new GameObject(std::move(name));
  World::Instance().Place(*object, parent);
  return *object;
}

GameObject& Instantiate(const Template& original, GameObject* parent) {
  return Instantiate(original.Root(), parent);
}

GameObject& Instantiate(const std::shared_ptr<Template>& original, GameObject* parent) {
  if (!original) throw std::logic_error("There is no template to make an object of");
  return Instantiate(original->Root(), parent);
}

GameObject& Instantiate(const GameObject& original, GameObject* parent) {
  GameObject* copy = original.Clone();
  // Named before it is placed, so that its first hooks see the final name.
  copy->SetName(original.Name() + "(Clone)");
  World::Instance().Place(*copy, parent);
  return *copy;
}

void Destroy(GameObject* object, float delay) {
  if (object) World::Instance().DestroyLater(*object, delay);
}
void Destroy(Component* component, float delay) {
  if (component) World::Instance().DestroyLater(*component, delay);
}
void DestroyNow(GameObject* object) {
  if (object) World::Instance().DestroyNow(*object);
}
void DestroyNow(Component* component) {
  if (component) World::Instance().DestroyNow(*component);
}
void KeepAcrossScenes(GameObject& object) {
  World::Instance().Keep(object);
}

namespace {

template <class Match>
GameObject* FindWhere(Inactive inactive, Match match) {
  GameObject* found = nullptr;
  auto search = [&](auto& self, GameObject& object) -> void {
    // Searches depth first, parents before children, and ends at the first match. Skipping an
    // inactive object skips all below it.
    if (found || (inactive == Inactive::Skip && !object.IsActiveSelf())) return;
    if (match(object)) {
      found = &object;
      return;
    }
    for (GameObject* child : object.Children()) self(self, *child);
  };
  World::Instance().ForEachRoot([&](GameObject& root) { search(search, root); });
  return found;
}

}  // namespace

GameObject* FindObject(std::string_view name, Inactive inactive) {
  // "Panel/Title/Text" gives "Panel" and "Title/Text"; without a slash the whole name is the first
  // part and the rest is empty.
  std::size_t slash = std::min(name.find('/'), name.size());
  std::string_view first = name.substr(0, slash), rest = name.substr(std::min(slash + 1, name.size()));
  GameObject* top = FindWhere(inactive, [&](GameObject& object) {
    // Several objects may be called "Panel"; one that lacks the rest of the path below it is
    // passed over.
    return object.Name() == first && (rest.empty() || object.Find(rest));
  });
  return rest.empty() || !top ? top : top->Find(rest);
}

GameObject* FindWithTag(std::string_view tag) {
  return FindWhere(Inactive::Skip, [&](GameObject& object) { return object.Tag() == tag; });
}

}  // namespace engine
