#pragma once

#include "engine/objects/Component.h"
#include "online/TestFaults.h"
#include "online/consent/ConsentForm.h"

namespace online {

struct ConsentFormFaults : TestFaults<ConsentFormFaults> {
  enum class Step { Update, Show };

  std::optional<Step> fails;
  std::optional<Step> staysSilent;
};

// Asks once on a European device, on a sheet ("ConsentSheet", with "Agree" and "Decline"). Elsewhere it takes
// the consent as given.
class EmbeddedConsentForm : public engine::Component, public ConsentForm {
 public:
  engine::Task<std::string> UpdateInformation(bool isUnderAge) override;
  engine::Task<std::string> ShowIfRequired() override;
  bool IsOnScreen() const override { return isOnScreen_; }
  bool CanRequestAds() const override;

 private:
  enum class Need { Unknown, UnderAge, None, Consent };

  Need need_ = Need::Unknown;
  bool isOnScreen_ = false;
};

}  // namespace online
