#pragma once

#include <string>
#include <type_traits>

#include "engine/base/Event.h"

namespace game {

// What a screen shows, as named properties that tell when they change. The setter of each is
//
//   void SetIsWalking(bool value) { SetProperty(isWalking_, value, "IsWalking"); }
class IViewModel {
 public:
  virtual ~IViewModel() = default;

  // With the name of the property.
  engine::Event<IViewModel&, const std::string&> PropertyChanged;

 protected:
  // Stores the value, then tells; answers whether it was another one.
  template <class T>
  bool SetProperty(T& field, const std::type_identity_t<T>& newValue, const std::string& propertyName) {
    if (propertyName.empty()) return OnPropertyChanged(propertyName);
    bool isSame = field == newValue;
    // What is no number stays none.
    if constexpr (std::is_floating_point_v<T>) isSame |= field != field && newValue != newValue;
    if (isSame) return false;
    field = newValue;
    return OnPropertyChanged(propertyName);
  }
  // For what has changed in place. False, and an error in the log, without a name.
  bool OnPropertyChanged(const std::string& propertyName);
};

// A view-model that is a plain object.
class BaseViewModel : public engine::Trackable, public virtual IViewModel {};

}  // namespace game
