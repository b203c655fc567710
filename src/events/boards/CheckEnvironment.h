#pragma once

#include <memory>

#include "engine/objects/Component.h"

namespace game {

class EnvironmentSelection;

// A marker that shows only in a build that talks to the staging environment.
class CheckEnvironment : public engine::Component {
 public:
  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override;

 private:
  std::shared_ptr<EnvironmentSelection> environment;
};

}  // namespace game
