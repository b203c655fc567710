#pragma once

#include <string>

#include "engine/objects/Component.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

namespace online {
struct Product;
}

namespace game {

// Counts down the sale that a new location begins with, and asks for the in-app message that sells its pack:
// "Village/Sales/Column".
class IamLocationSaleButton : public engine::Component {
 public:
  // It stays hidden until then, and needs the call again after it was switched off.
  void Initialize();

  bool IsVisible() const;
  bool GetShouldWeShowSale() const;
  // Empty without a sale.
  std::string GetIamTriggerString() const;
  // The id of the first location that is still locked; empty after the last.
  std::string GetNextIamTriggerString() const;

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override { SetIsVisible(false); }
  void OnEnable() override;
  void OnDisable() override;

 private:
  void SetIsVisible(bool visible);
  engine::Routine UpdateSaleButtonUiRoutine();
  engine::Routine PreloadNextSaleRoutine();
  void UpdateTimerText();
  void HandleSaleButtonClicked();
  void OnSalePurchased(const online::Product& product);

  engine::Ref<engine::GameObject> m_artParent;
  engine::Ref<engine::Button> m_saleButton;
  engine::Ref<engine::Text> m_timerLabel;
};

}  // namespace game
