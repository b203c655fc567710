#pragma once

#include <string>

#include "engine/routines/Task.h"

namespace online {

// The platform's form that asks for consent to personal ads. It decides whom it must ask, and keeps the
// answer. Its tasks end in a later frame with what went wrong, which is empty when nothing did; they may
// never end.
class ConsentForm {
 public:
  // The version that runs on this machine; it lasts for the whole run.
  static ConsentForm& Instance();

  // First of all. Somebody under the age of consent is not asked, and has not consented.
  virtual engine::Task<std::string> UpdateInformation(bool isUnderAge) = 0;
  virtual engine::Task<std::string> ShowIfRequired() = 0;
  virtual bool IsOnScreen() const = 0;
  virtual bool CanRequestAds() const = 0;

 protected:
  ~ConsentForm() = default;
};

}  // namespace online
