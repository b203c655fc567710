#pragma once

#include <string>

#include "engine/objects/Component.h"
#include "foundation/services/Singleton.h"

namespace game {

// Tells the publisher's consent-management service whose personal data it holds. The log says how each
// request went, but never what it held. Nothing is tried twice, and nothing happens without an instance.
class ConsentManager : public engine::Component, public Singleton<ConsentManager> {
 public:
  // Goes on to the defaults when that succeeds.
  static void CreateDataSubject(std::string id, std::string firstname, std::string lastname);
  static void SetPrefCenterDefaults(std::string id);
  static void GetDataSubject(std::string id);

 protected:
  void OnCreate() override { BecomeInstance(); }

 private:
  static void Start(engine::Routine routine);
};

}  // namespace game
