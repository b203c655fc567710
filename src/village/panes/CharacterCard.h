#pragma once

#include "engine/base/PerRun.h"
#include "village/panes/NpcItemView.h"

namespace engine {
class StateGraph;
}

namespace game {

// A character. A tap on one that stands somewhere goes there; on any other it does what the button below
// does.
class CharacterCard : public NpcItemView {
 public:
  static inline engine::Event<NpcItemView&, const VuvavedItemData&> BuyButtonWumpleClickedEvent;
  // Where the character is that the player wants to see; also the current location.
  engine::Event<const std::string&> ChangeLocationEvent;

  void SetData(const VuvavedItemData& row, engine::StateGraph* collectionFsm, const CardState& state);

  void Fields(engine::Fields& f) override;

 protected:
  void OnCreate() override;

 private:
  bool IsLocked() const override { return !State().isUnlocked && !State().isBuyable; }
  bool IsByDay() const override { return State().isUnlocked; }
  std::shared_ptr<engine::Sprite> Thumbnail() const override;
  void ShowKind() override;
  void TellPane() override { BuyButtonWumpleClickedEvent(*this, m_wumpleItemData); }
  void ShowBackground(bool isForSale);
  void OnLocationClicked();

  static inline engine::PerRun<long long> lastClickedFrame;

  engine::Ref<engine::ImageView> m_wumpleBG;
  std::shared_ptr<engine::Sprite> m_normalWumpleBackground, m_buyableWumpleBackground,
      m_exclusiveWumpleBackground;
  engine::Ref<engine::GameObject> m_exclusiveIcon;
  engine::Ref<engine::Button> m_locationButton;
  engine::Ref<engine::GameObject> m_locationHint;  // For a character that stands somewhere.

  VuvavedItemData m_wumpleItemData;
  engine::Ref<engine::StateGraph> m_collectionFsm;
};

}  // namespace game
