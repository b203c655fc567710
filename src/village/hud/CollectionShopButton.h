#pragma once

#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace engine {
class Text;
}

namespace game {

// Leads to the store, and says how many things wait there until the player has tapped it that day.
class CollectionShopButton : public engine::Component {
 public:
  static constexpr const char* PREF_LAST_OPENED_TIME = "collectionshopbutton_lastopenedtime_pref";
  static constexpr const char* FORMAT_LAST_OPENED_TIME = "MM/dd/yyyy";
  static inline engine::Event<> OnOpenShopSelected;

  void Init();
  void OpenShop();

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

 private:
  engine::Ref<engine::GameObject> indicatorObject;
  engine::Ref<engine::Text> indicatorNumber;
};

}  // namespace game
