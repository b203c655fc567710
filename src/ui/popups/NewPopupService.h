#pragma once

#include <deque>
#include <memory>

#include "engine/objects/Component.h"
#include "engine/resources/Template.h"
#include "foundation/logging/ClassName.h"
#include "foundation/logging/LogIt.h"
#include "foundation/services/Singleton.h"
#include "ui/popups/IPopupService.h"
#include "ui/popups/IPopupView.h"

namespace game {

struct PopupConfig {
  std::string Key;
  std::string ResourcePath;                // "Popups/<Key>" if it isn't given.
  bool Cache = false;                      // Made when a scene opens, before anybody asks for it.
  std::vector<std::string> CacheOnScenes;  // Those scenes; every one if none is named.
  bool DestroyOnHide = false;
  bool HideDim = false;

  void Fields(engine::Fields& f);
};

enum class PopupAction { Close, CloseAllReset, OpenAndCloseOthers, OpenAndPutOnTopOfStack };
ENGINE_ENUM(PopupAction, Close, CloseAllReset, OpenAndCloseOthers, OpenAndPutOnTopOfStack)

struct PopupCommand {
  engine::Ref<IPopup> Popup;
  PopupAction Action;

  std::string ToString() const;
};

// The popup service of the game. It owns every popup that it makes, and the dim layer that lies under the
// open one; both outlive scenes, but a scene that goes closes all.
class NewPopupService : public engine::Component, public IPopupService, public Singleton<IPopupService> {
 public:
  // From the template "PopupService".
  static void CreateInstance();

  // With a view-model to show; null, with an error in the log, for a popup that shows none of that kind.
  template <class T>
  IPopupView<T>* GetPopupView(const std::string& popupKey, T* viewModel) {
    auto* view = dynamic_cast<IPopupView<T>*>(GetPopup<IPopup>(popupKey));
    if (view) {
      view->SetViewModel(viewModel);
    } else {
      LogIt::Error(this, "Unable to find a PopupView with popupKey " + popupKey + " with ViewModel " +
                             (viewModel ? ClassName(typeid(*viewModel)) : ""));
    }
    return view;
  }

  std::vector<std::string> GetKeys() const override;
  void OpenAndCloseOthers(IPopup* popup) override;
  void OpenAndGoToFrontOfQueue(IPopup* popup) override;
  void OpenPopupOnly(IPopup* popup) override;
  void ClosePopup(IPopup* popup) override;
  void CloseAllPopups() override;
  void ResetQueue() override { m_popupCommandQueue.clear(); }
  IPopup* ActivePopup() const override;
  bool IsAnyPopupOpen() const override;
  bool HasAnyOpened() const override { return hasAnyOpened_; }
  bool IsOnStack(const IPopup& popup) const override;
  bool IsTransitioning() const override { return _isProcessingCommands; }
  bool IsLoadingIndicatorVisible() const override;
  void SetLoadingIndicatorVisible(bool visible) override;
  void SetDestroyOnHide(IPopup* popup, bool state) override;
  engine::Camera* PopupupCamera() const override;
  engine::GameObject& AttachPoint() const override;
  engine::GameObject& AttachPointParent() const;

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;
  IPopup* FindOrMake(const std::string& popupKey, bool useParentAttachPoint, const PopupKind& kind) override;

 private:
  IPopup* Make(const PopupConfig& config, bool useParentAttachPoint, const PopupKind& kind);
  PopupConfig* GetPopupConfig(const std::string& popupKey);
  PopupConfig* GetPopupConfig(const IPopup& popup);
  void CachePopups(const std::string& scene);
  void ResetPopups(const std::string& scene);

  // Notes the frame; a warning for the second command in one.
  void StampFrame(const std::string& warning);
  void Queue(IPopup* popup, PopupAction action);
  // Whether a command that hasn't begun opens it.
  bool IsAwaited(const IPopup& popup) const;
  void PutOnTop(IPopup* popup);

  engine::Routine ProcessCommandsRoutine();
  engine::Routine ProcessSingleCommandRoutine(PopupCommand command);
  engine::Routine ProcessOpenCommandRoutine(engine::Ref<IPopup> popup);
  // The popup below comes back, unless this one stays on the stack.
  engine::Routine ProcessCloseCommandRoutine(engine::Ref<IPopup> popup, bool keepOnStack);
  engine::Routine CloseStackRoutine();
  engine::Routine ShowRoutine(engine::Ref<IPopup> popup);
  // Until the popup says that its intro or outro is over, or for as long as any may take.
  engine::Routine SwitchRoutine(engine::Ref<IPopup> popup, bool on);

  void ShowScrim(bool on);
  void ShowScrimIfNeeded(const IPopup& popup);
  // As the popup on top wants it or, without one, those that are open beside the stack.
  void ShowScrimOfTop();
  bool WantsAnyOpenPopupScrim();
  IPopup* InstantiateScrim();

  std::vector<PopupConfig> m_popupConfigs;
  std::shared_ptr<engine::Template> m_dimTemplate;
  engine::Ref<engine::Camera> m_popupCamera;
  engine::Ref<engine::GameObject> m_attachPoint;
  engine::Ref<engine::GameObject> m_attachPointParent;
  bool isLoadingIndicatorVisible_ = false;

  engine::OrderedMap<std::string, engine::Ref<IPopup>> m_instantiatedPopups;
  std::vector<engine::Ref<IPopup>> m_popupStack;  // The top is the last.
  std::deque<PopupCommand> m_popupCommandQueue;
  bool _isProcessingCommands = false;
  bool hasAnyOpened_ = false;
  long long lastFrameCommandAccepted = -1;
  engine::Ref<IPopup> m_scrim;
};

}  // namespace game
