/*
 * Turns calls to open and close popups into queued commands, which one routine carries out in
 * order with at least a frame between them. The stack holds the popups in their order of cover:
 * opening hides those that are on, closing brings the next one back. Instances are kept by key and
 * reused until a close destroys them. Each switch waits for the popup's own end event, with a time
 * limit, and the dim layer is then set to match what is open. OpenPopupOnly bypasses queue and
 * stack, and the unloading of a scene resets everything.
 */
#include "ui/popups/NewPopupService.h"

#include <algorithm>
#include <ranges>

#include "engine/canvas/RectTransform.h"
#include "engine/objects/World.h"
#include "engine/render/Camera.h"
#include "ui/popups/AddedPopups.h"
#include "ui/popups/PopupWaits.h"
#include "ui/screens/LoadingIndicator.h"
#include "ui/screens/UIView.h"

namespace game {

using engine::GameObject;
using engine::NextFrame;
using engine::Ref;
using engine::Routine;

ENGINE_COMPONENT(NewPopupService);

namespace {

// No intro or outro takes this long in game time: its animator is broken, and must not hold up the other
// popups.
constexpr double kLongestTransition = 5;

// A popup in its outro is already off but still counts as open here.
bool IsOpen(const IPopup& popup) {
  return popup.IsOn() || popup.IsTransitioningIn() || popup.IsTransitioningOut();
}

std::string StateOf(const IPopup& popup) {
  auto word = [](bool value) { return value ? "True" : "False"; };
  return std::string("isOn: ") + word(popup.IsOn()) +
         ", isTransitioningIn: " + word(popup.IsTransitioningIn()) +
         ", isTransitioningOut: " + word(popup.IsTransitioningOut()) +
         ", gameObjectActive: " + word(popup.IsGameObjectActive());
}

// An object with a RectTransform is placed by its anchor, one without by its local position.
void PutInPlace(GameObject& object) {
  if (auto* rect = object.Get<engine::RectTransform>()) return rect->SetAnchoredPosition({});
  object.transform.SetLocalPosition({});
}

}  // namespace

void PopupConfig::Fields(engine::Fields& f) {
  f("Key", Key);
  f("ResourcePath", ResourcePath);
  f("Cache", Cache);
  f("CacheOnScenes", CacheOnScenes);
  f("DestroyOnHide", DestroyOnHide);
  f("HideDim", HideDim);
}

std::string PopupCommand::ToString() const {
  return "PopupCommand [Popup " + (Popup ? Popup->ToString() : "null") + ", Action " +
         engine::EnumName(Action) + "]";
}

// --- life ---

void NewPopupService::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_popupConfigs", m_popupConfigs);
  f("m_dimTemplate", m_dimTemplate);
  f("m_popupCamera", m_popupCamera);
  f("m_attachPoint", m_attachPoint);
  f("m_attachPointParent", m_attachPointParent);
}

void NewPopupService::CreateInstance() {
  auto made = engine::Load<engine::Template>("PopupService");
  if (!made) return LogIt::Error("NewPopupService", "There is no template PopupService");
  SetInstance(engine::Instantiate(made).Get<IPopupService>());
}

void NewPopupService::OnCreate() {
  engine::KeepAcrossScenes(Object());
  // An added key gets a config with default settings. The loop below runs afterwards, so a
  // replaced template path reaches the added keys as well.
  for (const std::string& key : *addedPopupKeys) m_popupConfigs.emplace_back().Key = key;
  for (PopupConfig& config : m_popupConfigs)
    if (const auto other = replacedPopupTemplates->find(config.Key); other != replacedPopupTemplates->end())
      config.ResourcePath = other->second;
}

void NewPopupService::OnEnable() {
  engine::World::Instance().SceneLoaded.Add(this, &NewPopupService::CachePopups);
  engine::World::Instance().SceneUnloaded.Add(this, &NewPopupService::ResetPopups);
}

void NewPopupService::OnDisable() {
  engine::World::Instance().SceneLoaded.Remove(this, &NewPopupService::CachePopups);
  engine::World::Instance().SceneUnloaded.Remove(this, &NewPopupService::ResetPopups);
}

// Covers a scene that is already open when the service starts. Popups that have been made by then
// are found in the map and not made twice.
void NewPopupService::OnStart() {
  const std::string& scene = engine::World::Instance().ActiveSceneName();
  if (!scene.empty()) CachePopups(scene);
}

// GetPopup is called for its side effect: the popup is made and kept switched off. With Cache set
// and CacheOnScenes naming just "Hub", loading "Hub" makes it and loading another scene doesn't;
// an empty list matches each scene.
void NewPopupService::CachePopups(const std::string& scene) {
  for (const PopupConfig& config : m_popupConfigs) {
    if (!config.Cache) continue;
    if (config.CacheOnScenes.empty() || std::ranges::count(config.CacheOnScenes, scene) > 0)
      GetPopup<IPopup>(config.Key);
  }
}

void NewPopupService::ResetPopups(const std::string&) {
  // Stopped first, so that no routine goes on working with popups that are being reset.
  StopAllRoutines();
  // Whoever hears that a popup hides may ask for another one.
  const auto popups = m_instantiatedPopups;
  for (const auto& [key, popup] : popups) {
    if (!popup) continue;
    popup->SetInteractable(false);
    popup->SetIsOn(false);
    popup->SetGameObjectActive(false);
    popup->ResetPopup();
  }
  m_popupStack.clear();
  m_popupCommandQueue.clear();
  // A stopped routine can't clear its own flag. Left true, it would keep Queue from starting a new
  // one, and later commands would wait forever.
  _isProcessingCommands = hasAnyOpened_ = false;
  // The indicator went with the scene's canvas.
  isLoadingIndicatorVisible_ = false;
  ShowScrim(false);
}

engine::Camera* NewPopupService::PopupupCamera() const {
  return m_popupCamera ? m_popupCamera.Get() : engine::Camera::Main();
}
GameObject& NewPopupService::AttachPoint() const {
  // Without a node of their own, popups hang below the service's object and so outlive scenes with
  // it.
  return m_attachPoint ? *m_attachPoint : Object();
}
GameObject& NewPopupService::AttachPointParent() const {
  return m_attachPointParent ? *m_attachPointParent : Object();
}

// --- the popups there are ---

std::vector<std::string> NewPopupService::GetKeys() const {
  std::vector<std::string> keys;
  for (const PopupConfig& config : m_popupConfigs) keys.push_back(config.Key);
  return keys;
}

// The result points into m_popupConfigs itself, so a change made through it lasts. Adding configs
// could move them and leave the pointer dangling.
PopupConfig* NewPopupService::GetPopupConfig(const std::string& popupKey) {
  auto found = std::ranges::find(m_popupConfigs, popupKey, &PopupConfig::Key);
  return found == m_popupConfigs.end() ? nullptr : &*found;
}

// Searches by address among the popups made here. The dim layer isn't in that map, so it has no
// config.
PopupConfig* NewPopupService::GetPopupConfig(const IPopup& popup) {
  for (auto& [key, made] : m_instantiatedPopups)
    if (made == &popup) return GetPopupConfig(key);
  return nullptr;
}

// The setting belongs to the key, not the instance: it also holds for popups made later from the
// same config. It is read at the end of a close, so it may still be changed while the popup is
// open.
void NewPopupService::SetDestroyOnHide(IPopup* popup, bool state) {
  PopupConfig* config = popup ? GetPopupConfig(*popup) : nullptr;
  if (!config) return LogIt::Error(this, "can't find config for popup");
  config->DestroyOnHide = state;
}

IPopup* NewPopupService::FindOrMake(const std::string& popupKey, bool useParentAttachPoint,
                                    const PopupKind& kind) {
  if (popupKey.empty()) {
    LogIt::Error(this, "Missing popupKey");
    return nullptr;
  }
  // A key that is already known gives back the same instance. If that is gone, or lacks the wanted
  // type, the error is logged and the code goes on to make a new one.
  if (const Ref<IPopup>* made = m_instantiatedPopups.Find(popupKey)) {
    if (IPopup* popup = *made ? kind.find((*made)->GetGameObject()) : nullptr) return popup;
    LogIt::Error(this, "Expected instantiated popup but got null");
  }
  const PopupConfig* config = GetPopupConfig(popupKey);
  if (config) return Make(*config, useParentAttachPoint, kind);
  LogIt::Error(this, "Cannot find PopupConfig for " + popupKey);
  return nullptr;
}

IPopup* NewPopupService::Make(const PopupConfig& config, bool useParentAttachPoint, const PopupKind& kind) {
  const std::string path = config.ResourcePath.empty() ? "Popups/" + config.Key : config.ResourcePath;
  auto original = engine::Load<engine::Template>(path);
  if (!original) {
    LogIt::Error(this, "unable it instantiate " + config.Key + " from " + path);
    return nullptr;
  }
  // Checked on the template before anything is instantiated, so a wrong type leaves no stray
  // object behind.
  if (!kind.find(original->Root())) {
    LogIt::Error(this, "Cannot find type " + ClassName(kind.type) + " at " + path);
    return nullptr;
  }
  GameObject& object =
      engine::Instantiate(original, useParentAttachPoint ? &AttachPointParent() : &AttachPoint());
  PutInPlace(object);
  object.transform.SetLocalScale(1);
  object.SetLayerOfTree(Object().Layer());
  IPopup* popup = kind.find(object);
  m_instantiatedPopups[config.Key] = popup;
  // Handed out switched off; ShowRoutine is what turns it on.
  popup->SetIsOn(false);
  popup->SetGameObjectActive(false);
  return popup;
}

// --- taking commands ---

void NewPopupService::StampFrame(const std::string& warning) {
  // The second command is still taken; the stamp serves the warning alone. Commands in frames 10
  // and 10 warn, in 10 and 11 they don't. The initial -1 lets frame 0 pass.
  const long long frame = engine::Time::Frame();
  if (lastFrameCommandAccepted >= frame) LogIt::Warn(this, warning);
  lastFrameCommandAccepted = frame;
}

void NewPopupService::Queue(IPopup* popup, PopupAction action) {
  m_popupCommandQueue.push_back({popup, action});
  // One routine at a time: while it runs, its loop picks up what is added here.
  if (!_isProcessingCommands) StartRoutine(ProcessCommandsRoutine());
}

// Both kinds of opening count. CloseAllReset carries no popup and so matches none.
bool NewPopupService::IsAwaited(const IPopup& popup) const {
  return std::ranges::any_of(m_popupCommandQueue, [&popup](const PopupCommand& command) {
    return command.Popup == &popup && command.Action != PopupAction::Close;
  });
}

void NewPopupService::OpenAndCloseOthers(IPopup* popup) {
  if (!popup) return LogIt::Error(this, "Cannot open a null popup.");
  if (popup == ActivePopup())
    LogIt::Error(this, "Why are we trying to open a popup " + popup->GetGameObject().Name() +
                           " that is already open?");
  StampFrame("PopupService received an OpenAndCloseOthers(" + popup->ToString() +
             ") command even though another command was received in the same frame.");
  // Queued even after the error above: a popup that is already on top is closed and opened again.
  // Unlike in OpenAndGoToFrontOfQueue, the stack stays as it is until the command's turn.
  Queue(popup, PopupAction::OpenAndCloseOthers);
}

void NewPopupService::OpenAndGoToFrontOfQueue(IPopup* popup) {
  if (!popup) return LogIt::Error(this, "Cannot open a null popup.");
  StampFrame("PopupService received two commands in the same frame");
  // Done at once and not when the command's turn comes, so ActivePopup already names the new
  // popup, and a close under way doesn't bring back the one beneath it.
  PutOnTop(popup);
  Queue(popup, PopupAction::OpenAndPutOnTopOfStack);
}

void NewPopupService::ClosePopup(IPopup* popup) {
  if (!popup) return LogIt::Error(this, "Cannot close a null popup.");
  StampFrame("PopupService received two commands in the same frame");
  Queue(popup, PopupAction::Close);
}

void NewPopupService::CloseAllPopups() {
  StampFrame("PopupService received two commands in the same frame");
  Queue(nullptr, PopupAction::CloseAllReset);
}

void NewPopupService::OpenPopupOnly(IPopup* popup) {
  if (!popup) return LogIt::Error(this, "Cannot open a null popup.");
  StampFrame("PopupService received two commands in the same frame");
  // Active and off: it has just been asked to open, or to close.
  if (IsOpen(*popup) || popup->IsGameObjectActive())
    return LogIt::Warn(this, "Trying to open popup that is already visible or transitioning: " +
                                 popup->GetGameObject().Name());
  // Runs beside the command queue, so IsTransitioning doesn't tell of it. The popup isn't put on
  // the stack, but ClosePopup closes it through the queue.
  StartRoutine(ShowRoutine(popup));
}

// --- carrying them out ---

Routine NewPopupService::ProcessCommandsRoutine() {
  _isProcessingCommands = true;
  while (!m_popupCommandQueue.empty()) {
    PopupCommand command = m_popupCommandQueue.front();
    m_popupCommandQueue.pop_front();
    try {
      co_await ProcessSingleCommandRoutine(command);
    } catch (const std::exception& error) {
      // One broken popup must not take the others with it.
      LogIt::Error(this, command.ToString() + ": " + Describe(error));
    }
    // The flag is still set during this frame, so a command that arrives now is picked up by the
    // loop.
    co_await NextFrame();
  }
  _isProcessingCommands = false;
}

Routine NewPopupService::ProcessSingleCommandRoutine(PopupCommand command) {
  if (command.Action == PopupAction::CloseAllReset) {
    co_await CloseStackRoutine();
    m_popupCommandQueue.clear();
  } else if (!command.Popup) {
    LogIt::Warn(this, command.ToString() + " is dropped: the popup is gone");
  } else if (command.Action == PopupAction::Close) {
    co_await ProcessCloseCommandRoutine(command.Popup, false);
  } else if (command.Action == PopupAction::OpenAndCloseOthers) {
    // The opening half goes in front before the closing begins. It thus runs ahead of later
    // commands, and IsAwaited sees it, which keeps the popup from being destroyed if it is itself
    // among those closed.
    m_popupCommandQueue.push_front({command.Popup, PopupAction::OpenAndPutOnTopOfStack});
    co_await CloseStackRoutine();
  } else {
    co_await ProcessOpenCommandRoutine(command.Popup);
  }
}

Routine NewPopupService::CloseStackRoutine() {
  // The top is read afresh each round, because a popup may be put on the stack while another
  // closes; that one is closed too.
  while (IPopup* top = ActivePopup()) {
    co_await ProcessCloseCommandRoutine(top, false);
    co_await NextFrame();
  }
}

Routine NewPopupService::ProcessOpenCommandRoutine(Ref<IPopup> popup) {
  co_await NextFrame();
  if (!popup) co_return LogIt::Error(this, "Cannot open null popup");
  if (popup != ActivePopup() && std::ranges::count(m_popupStack, popup) > 0)
    LogIt::Warn(this, "Double adding popup " + popup->GetGameObject().Name() + " to the stack.");
  // Moves it up if something else got on top meanwhile: Shop, Help becomes Help, Shop when Shop
  // opens. The loop below walks a copy, since the stack may change during its waits.
  PutOnTop(popup.Get());
  // Usually the one below; more when several were put on top at once.
  for (const Ref<IPopup>& other : std::vector<Ref<IPopup>>(m_popupStack))
    if (other && other != popup && other->IsOn()) co_await ProcessCloseCommandRoutine(other, true);
  // Closing the others takes frames, in which the popup may have been destroyed.
  if (!popup) co_return;
  if (IsOpen(*popup)) {
    LogIt::Warn(this, "Opening popup " + popup->ToString() + " but it already appears to be open. " +
                          StateOf(*popup));
    co_return ShowScrimOfTop();
  }
  co_await ShowRoutine(popup);
}

Routine NewPopupService::ProcessCloseCommandRoutine(Ref<IPopup> popup, bool keepOnStack) {
  if (!popup->IsOn() || popup->IsTransitioningIn() || popup->IsTransitioningOut())
    LogIt::Warn(this, "Popup " + popup->GetGameObject().Name() +
                          " is trying to close when it's already doing stuff. " + StateOf(*popup));
  // Input goes first, so that the player can't press anything during the outro.
  popup->SetInteractable(false);
  if (popup->IsOn()) {
    if (popup->IsTransitioningIn())
      LogIt::Warn(this, "ERROR:::How did we try to close a popup while it is opening?");
    co_await SwitchRoutine(popup, false);
    ShowScrimOfTop();
  }
  // Tested again, as the popup may have gone during its outro.
  if (popup) {
    popup->SetGameObjectActive(false);
    PutInPlace(popup->GetGameObject());
  }
  co_await NextFrame();
  // A covered popup ends here: switched off, but still on the stack and ready to come back.
  if (keepOnStack) co_return;

  const bool wasOnStack = std::erase(m_popupStack, popup) > 0;
  // A popup opened beside the stack covers nothing there, so nothing is brought back; nor does
  // DestroyOnHide apply to it.
  if (!wasOnStack) co_return ShowScrimOfTop();
  if (popup) {
    const PopupConfig* config = GetPopupConfig(*popup);
    // An awaited popup is spared, because the waiting command refers to this very instance. The
    // map entry goes before the object, so the next request for the key makes a new one.
    if (config && config->DestroyOnHide && !IsAwaited(*popup)) {
      m_instantiatedPopups.Erase(config->Key);
      engine::Destroy(&popup->GetGameObject());
    }
  }
  // With Hub below Shop, closing Shop leaves Hub on top, and Hub is shown again. If a command for
  // Hub is waiting, it is left to that command.
  const Ref<IPopup> top = ActivePopup();
  if (!top) co_return ShowScrimOfTop();
  // Its own command opens it, or takes it off the stack unseen.
  if (std::ranges::count(m_popupCommandQueue, top, &PopupCommand::Popup) > 0) co_return;
  co_await NextFrame();
  if (top) co_await ShowRoutine(top);
}

Routine NewPopupService::ShowRoutine(Ref<IPopup> popup) {
  hasAnyOpened_ = true;
  GameObject& object = popup->GetGameObject();
  object.SetActive(true);
  // Moved to the end of its parent's children, whereas the dim layer is put at index 0.
  if (object.Parent()) object.SetSiblingIndex(static_cast<int>(object.Parent()->Children().size()));
  ShowScrimIfNeeded(*popup);
  co_await NextFrame();
  // One that was opened beside the queue may be closed by it meanwhile.
  if (!popup || !popup->IsGameObjectActive()) co_return ShowScrimOfTop();
  if (!popup->IsOn()) co_await SwitchRoutine(popup, true);
  // Switched off again during its intro, it must not be given input.
  if (!popup || !popup->IsOn()) co_return;
  popup->SetInteractable(true);
  // Another popup may have changed the dim layer during the intro.
  ShowScrimIfNeeded(*popup);
  co_await NextFrame();
}

Routine NewPopupService::SwitchRoutine(Ref<IPopup> popup, bool on) {
  // Set up before the switch, so that an end event fired from within SetIsOn isn't missed.
  Latch end(on ? popup->IntroEndEvent : popup->OutroEndEvent);
  popup->SetIsOn(on);
  const double latest = engine::Time::Now() + kLongestTransition;
  auto isOver = [&] { return end || !popup || !popup->IsGameObjectActive(); };
  co_await engine::Until([&] { return isOver() || (on && !popup->IsOn()) || engine::Time::Now() >= latest; });
  // Past this line just the timeout is left: the popup is there, active and in the wanted state,
  // but no end came. Switched at 100, it is given up at 105.
  if (isOver() || popup->IsOn() != on) co_return;
  LogIt::Error(this, popup->ToString() + " doesn't say that its " + (on ? "intro" : "outro") +
                         " has ended. It counts as " + (on ? "open" : "closed") + " now.");
  // Ends the transition in the popup itself, so that others who wait for its end event go on as
  // well.
  popup->EndTransition();
}

// --- what the popups say ---

void NewPopupService::PutOnTop(IPopup* popup) {
  // Taken out first, so that a popup is on the stack at most once.
  std::erase(m_popupStack, popup);
  m_popupStack.emplace_back(popup);
}

IPopup* NewPopupService::ActivePopup() const {
  // Popups destroyed while on the stack leave empty references, which are passed over.
  for (const Ref<IPopup>& popup : m_popupStack | std::views::reverse)
    if (popup) return popup.Get();
  return nullptr;
}

bool NewPopupService::IsAnyPopupOpen() const {
  // Asks the popups made and not the stack, so those opened beside it count too. One in its outro
  // is off and doesn't.
  return std::ranges::any_of(m_instantiatedPopups,
                             [](auto& made) { return made.second && made.second->IsOn(); });
}

bool NewPopupService::IsOnStack(const IPopup& popup) const {
  // The queue is asked too, since OpenAndCloseOthers puts its popup on the stack only when its
  // turn comes.
  return std::ranges::any_of(m_popupStack, [&](const auto& other) { return other == &popup; }) ||
         IsAwaited(popup);
}

bool NewPopupService::IsLoadingIndicatorVisible() const {
  return isLoadingIndicatorVisible_;
}
void NewPopupService::SetLoadingIndicatorVisible(bool visible) {
  // Hiding what is already hidden does nothing and so loads no indicator. Showing it twice calls
  // Setup twice.
  if (!std::exchange(isLoadingIndicatorVisible_, visible) && !visible) return;
  const UIView::Prefab& indicator = QzScriptableObject::Get<CommonPrefabs>()->LoadingPopup;
  UIView::ShowWindow(indicator).Get<LoadingIndicator>()->Setup(visible);
}

// --- the dim layer ---

void NewPopupService::ShowScrimIfNeeded(const IPopup& popup) {
  const PopupConfig* config = GetPopupConfig(popup);
  if (!config) LogIt::Error(this, "can't find config for popup");
  // One wish for the dim layer is enough: a popup with HideDim still gets it while another open
  // one wants it.
  ShowScrim((config && !config->HideDim) || WantsAnyOpenPopupScrim());
}

void NewPopupService::ShowScrimOfTop() {
  const IPopup* top = ActivePopup();
  // A top that isn't on yet has no say; ShowRoutine sets the layer when it opens.
  if (top && top->IsOn()) return ShowScrimIfNeeded(*top);
  ShowScrim(WantsAnyOpenPopupScrim());
}

bool NewPopupService::WantsAnyOpenPopupScrim() {
  return std::ranges::any_of(m_instantiatedPopups, [this](const auto& made) {
    const auto& [key, popup] = made;
    // Keys get into the map through Make, which takes them from a config, so the lookup finds one.
    return popup && popup->IsOn() && popup->IsGameObjectActive() && !GetPopupConfig(key)->HideDim;
  });
}

void NewPopupService::ShowScrim(bool on) {
  // Made when it is first wanted; switching it off before that does nothing.
  if (on && !m_scrim) m_scrim = InstantiateScrim();
  if (m_scrim) m_scrim->SetIsOn(on);
}

// The dim layer is a popup itself, switched through SetIsOn like the others, but kept out of map
// and stack so that it doesn't count as open.
IPopup* NewPopupService::InstantiateScrim() {
  if (!m_dimTemplate || !m_dimTemplate->Root().Get<IPopup>()) {
    LogIt::Error(this, "not going to instantiate scrim because it is not a popup.");
    return nullptr;
  }
  GameObject& object = engine::Instantiate(m_dimTemplate, &AttachPoint());
  PutInPlace(object);
  object.transform.SetLocalScale(1);
  object.SetSiblingIndex(0);
  object.SetLayerOfTree(Object().Layer());
  return object.Get<IPopup>();
}

}  // namespace game
