#pragma once

#include <string>

#include "engine/objects/Component.h"

namespace online {

// Gives the text on its object what the platform says there (Platform/Texts.csv). The platform speaks the
// device's language, whatever the game is set to, and English where it lacks that.
class PlatformText : public engine::Component {
 public:
  // The id itself, and an error in the log, for a text that is missing.
  static std::string Get(const std::string& id);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  std::string id_;
};

}  // namespace online
