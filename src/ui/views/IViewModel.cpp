/*
 * Tells the handlers of PropertyChanged which property changed; a change without a name reaches
 * none of them.
 */
#include "ui/views/IViewModel.h"

#include "foundation/logging/LogIt.h"

namespace game {

bool IViewModel::OnPropertyChanged(const std::string& propertyName) {
  if (propertyName.empty()) {
    LogIt::Error(this, "missing propertyName");
    return false;
  }
  PropertyChanged(*this, propertyName);
  return true;
}

}  // namespace game
