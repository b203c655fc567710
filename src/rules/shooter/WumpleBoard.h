#pragma once

#include <optional>
#include <span>
#include <string>

#include "BubbleShooterFramework/board/Board.h"
#include "ui/audio/LocalizedAudio.h"

namespace game {

class BaseNpcAnimationController;

// The game's board: the character of the level's super stands beside it.
class WumpleBoard : public shooter::Board {
 public:
  using Clip = std::shared_ptr<engine::AudioClip>;

  // With the super bubble that has gone off.
  engine::Event<shooter::IBubble*> SuperActivated;
  // None until it is loaded, and in a level without a super.
  engine::Ref<BaseNpcAnimationController> wumpleAnim;
  Clip vuvavedSfxWin;
  Clip vuvavedSfxSuper;

  void Init() override;
  // The orb of the super meter.
  engine::GameObject* MeterFilledBy(const shooter::IBubble& bubble) const override;
  void AnnounceSuperActivated(shooter::IBubble* superBubble);
  void ShowSuperWumpleAnim(const std::string& superType);
  static std::string GetVuvavedSkin(const std::string& npcId);
  void DoWumpleZoom();

  using Board::GetNearestAvailableIndexFromWorldPoint;
  using OptionalTypes = std::optional<std::span<const shooter::BubbleType>>;
  // Neighbours that hold one of these types count as free; without a list, all of them.
  bool GetNearestAvailableIndexFromWorldPoint(engine::Vec2 worldPosition, OptionalTypes ignoredBubbleTypes,
                                              shooter::VectorHex& cell) const {
    return FindNearestCell(worldPosition, ignoredBubbleTypes, cell);
  }
  // Where a shot comes to rest whose flight ends here. It makes its own way through foam.
  shooter::VectorHex FindLanding(engine::Vec2 end) const;
  bool GetNearestAvailableIndexFromLocalPoint(engine::Vec2 localPosition, OptionalTypes ignoredBubbleTypes,
                                              shooter::VectorHex& cell) const;

  void Fields(engine::Fields& f) override;

 protected:
  void OnLateUpdate() override;

 private:
  struct SuperWumple {
    std::string superType;
    std::string npcId;
    std::string animResourcePath;  // Empty for none.
    LocalizedAudio sfxWin;
    LocalizedAudio sfxSuper;

    void Fields(engine::Fields& f);
  };

  // Which can change its shape during a level: a window, or a phone that is unfolded.
  void FitToScreen();
  engine::Routine LoadSuperWumpleAnimFromResources(std::string animResourcePath, std::string npcId);

  std::vector<SuperWumple> m_vuvaved;
  // Its animator has the trigger "SlideIn" and the bool "Zoom".
  engine::Ref<engine::GameObject> m_wumpleAnimParent;
  bool isLowered_ = false;
};

}  // namespace game
