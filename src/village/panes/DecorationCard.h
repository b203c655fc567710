#pragma once

#include "village/panes/NpcItemView.h"

namespace game {

class UITextLocalizer;

// A decoration in the shop. The first is put up in the place that it belongs to, so the player is led there.
// Further copies can be bought anywhere, of any with a price.
class DecorationCard : public NpcItemView {
 public:
  engine::Event<NpcItemView&, const DecorationItemData&> BuyButtonClickedEvent;
  engine::Event<const DecorationItemData&> VisitClickedEvent;

  void SetData(const DecorationItemData& row, const CardState& state);
  void SetCalling(bool isCalling) override;

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  std::shared_ptr<engine::Sprite> Thumbnail() const override;
  void ShowKind() override;
  void TellPane() override { BuyButtonClickedEvent(*this, m_decorationItemData); }
  void OnVisitClicked() { VisitClickedEvent(m_decorationItemData); }
  const std::string& Home() const { return m_decorationItemData.decorationData.npcUnlockLocation; }

  engine::Ref<engine::ImageView> m_decorationBG;
  std::shared_ptr<engine::Sprite> m_normalDecorationBackground;
  std::shared_ptr<engine::Sprite> m_builtDecorationBackground;
  engine::Ref<UITextLocalizer> buyLabel_;
  engine::Ref<engine::Button> visitButton_;

  DecorationItemData m_decorationItemData;
};

}  // namespace game
