#pragma once

#include "store/buttons/CoinStoreButton.h"

namespace game {

// The way to an offer wall. It is shown in one scene only, and only while the remote configuration has a
// wall.
class CoinStoreButtonMoreOffers : public CoinStoreButton {
 public:
  void SetData(const Item& item) override;
  void ValidateData(bool forceActive) override;
  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  bool IsOffersAvailable() const;
  engine::Routine CheckAgain();

  std::string m_validSceneName;
  engine::RoutineHandle check_;
};

}  // namespace game
