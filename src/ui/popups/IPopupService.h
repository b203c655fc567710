#pragma once

#include <string>
#include <typeinfo>
#include <vector>

#include "ui/popups/IPopup.h"

namespace engine {
class Camera;
}

namespace game {

// Opens and closes popups, one after the other: a command is taken at once and carried out when those before
// it are done. Only the popup on top of the stack is shown; the one below comes back when it closes.
//
//   auto* popup = NewPopupService::Instance()->GetPopup<ClosePopup>("AboutPopup");
//   popup->CloseEvent.AddIfNew(this, &Hub::CloseAbout);  // It may be the same popup as last time.
//   NewPopupService::Instance()->OpenAndGoToFrontOfQueue(popup);
//
// A popup only says that the player wants to leave: CloseAbout hands it to ClosePopup.
class IPopupService {
 public:
  virtual ~IPopupService() = default;

  // The popup of that key, made when it is first asked for; switched off until it is opened. Null, with an
  // error in the log, when there is none or it has no T.
  template <class T>
  T* GetPopup(const std::string& popupKey, bool useParentAttachPoint = false) {
    PopupKind kind{typeid(T), [](const engine::GameObject& object) -> IPopup* { return object.Get<T>(); }};
    return dynamic_cast<T*>(FindOrMake(popupKey, useParentAttachPoint, kind));
  }
  // All that there are.
  virtual std::vector<std::string> GetKeys() const = 0;

  // In place of all that is open.
  virtual void OpenAndCloseOthers(IPopup* popup) = 0;
  // Over what is open.
  virtual void OpenAndGoToFrontOfQueue(IPopup* popup) = 0;
  // At once and beside the stack.
  virtual void OpenPopupOnly(IPopup* popup) = 0;
  virtual void ClosePopup(IPopup* popup) = 0;
  // Commands that come before the last one is closed are dropped.
  virtual void CloseAllPopups() = 0;
  // Forgets the commands that have not begun.
  virtual void ResetQueue() = 0;

  // The one on top; null when none is open.
  virtual IPopup* ActivePopup() const = 0;
  virtual bool IsAnyPopupOpen() const = 0;
  // Whether any has opened since the scene did.
  virtual bool HasAnyOpened() const = 0;
  // Open, covered by another one, or about to open.
  virtual bool IsOnStack(const IPopup& popup) const = 0;
  // Whether something opens or closes, or is about to.
  virtual bool IsTransitioning() const = 0;

  virtual bool IsLoadingIndicatorVisible() const = 0;
  virtual void SetLoadingIndicatorVisible(bool visible) = 0;
  // Whether a popup is made anew each time.
  virtual void SetDestroyOnHide(IPopup* popup, bool state) = 0;

  // Sees the popups; null where the screen needs no camera.
  virtual engine::Camera* PopupupCamera() const = 0;
  // What popups stand below.
  virtual engine::GameObject& AttachPoint() const = 0;

 protected:
  struct PopupKind {
    const std::type_info& type;
    IPopup* (*find)(const engine::GameObject&);
  };
  virtual IPopup* FindOrMake(const std::string& popupKey, bool useParentAttachPoint,
                             const PopupKind& kind) = 0;
};

}  // namespace game
