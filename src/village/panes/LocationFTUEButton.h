#pragma once

#include <string>

#include "engine/objects/Component.h"

namespace game {

// A tutorial's button that goes to one location.
class LocationFTUEButton : public engine::Component {
 public:
  void OnClick();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 private:
  std::string m_locationID;
};

}  // namespace game
