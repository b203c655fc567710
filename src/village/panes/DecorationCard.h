#pragma once

#include "village/panes/NpcItemView.h"

namespace game {

class UITextLocalizer;

// A decoration in the shop. Further copies can be bought of any with a price.
class DecorationCard : public NpcItemView {
 public:
  engine::Event<NpcItemView&, const DecorationItemData&> BuyButtonClickedEvent;

  void SetData(const DecorationItemData& row, const CardState& state);

  void Fields(engine::Fields& f) override;

 private:
  std::shared_ptr<engine::Sprite> Thumbnail() const override;
  void ShowKind() override;
  void TellPane() override { BuyButtonClickedEvent(*this, m_decorationItemData); }
  bool IsBuilt() const;

  engine::Ref<engine::ImageView> m_decorationBG;
  std::shared_ptr<engine::Sprite> m_normalDecorationBackground;
  std::shared_ptr<engine::Sprite> m_builtDecorationBackground;
  engine::Ref<UITextLocalizer> buyLabel_;

  DecorationItemData m_decorationItemData;
};

}  // namespace game
