#pragma once

#include <string>

#include "engine/objects/Component.h"

namespace engine {
class StateGraph;
}

namespace game {

// The steps by which a card takes the player to another location.
struct LocationChange {
  // Whether the last tap that counted was long enough ago; if so, this one is the last now.
  static bool AcceptTap(long long& lastClickedFrame);
  // Closes all popups, and makes the location the current one and a seen one. Doesn't save.
  static void MakeCurrent(const std::string& locationId);
  // The village's graph shows it. It may be null.
  static void Announce(engine::StateGraph* collectionFsm);
};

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
