#pragma once

#include <memory>
#include <vector>

#include "engine/objects/Component.h"
#include "engine/resources/Template.h"

namespace shooter {

// Fills the pool when its scene begins, so that play doesn't have to.
class PrewarmPoolObjects : public engine::Component {
 public:
  struct PrefabCountPair {
    std::shared_ptr<engine::Template> prefab;
    int count = 0;

    void Fields(engine::Fields& f);
  };

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  std::vector<PrefabCountPair> prewarmedPrefabs;
};

}  // namespace shooter
