#include "services/personaldata/DataCollection.h"

namespace game {

// Starts the collector in a scene that has no publisher object, to try it out.
class ExampleScript : public engine::Component {
 protected:
  void OnStart() override {
    DataCollection::Init("testPlayer", "testApp", "1.0.0", DataCollection::STAGE::DEV);
  }
};

ENGINE_COMPONENT(ExampleScript);

}  // namespace game
