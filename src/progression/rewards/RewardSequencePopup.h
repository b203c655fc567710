#pragma once

#include <string>
#include <vector>

#include "content/records/ChestType.h"
#include "content/records/RewardData.h"
#include "content/records/RewardSequenceType.h"
#include "progression/rewards/BaseRewardSequencePopup.h"

namespace engine {
class AnimationClip;
class AudioClip;
class ImageView;
class ParticleSystem;
class SkeletonRenderer;
class Text;
struct Sprite;
}  // namespace engine

namespace game {

class BoosterDatabase;

struct ChestArt {
  ChestType chestType = ChestType::None;
  std::string chestSkinName;  // Empty for no chest at all.

  void Fields(engine::Fields& f);
};

struct BackgroundColor {
  RewardSequenceType rewardSequenceType = RewardSequenceType::MISSION;
  engine::Color backgroundColor, bottomColor;
  engine::Color particleSystem2StartColor, particleSystem2EndColor;
  engine::Color particleSystem3StartColor, particleSystem3EndColor;

  void Fields(engine::Fields& f);
};

// The order in which goods are shown: coins, unlimited lives, all others, characters.
struct BoosterTypeSorter {
  bool operator()(BoosterType a, BoosterType b) const;
};

struct ShownReward {
  RewardSequenceType type = RewardSequenceType::OTHER;
  ChestType chest = ChestType::None;
  RewardData reward;
  int rank = 0;  // Where the title tells it.
};

// Opens a chest, or does without one, and shows its rewards one after the other: goods, costumes, and then
// villagers and decorations.
//
//   co_await RewardSequencePopup::ShowReward({RewardSequenceType::MISSION, ChestType::Rainbow, reward});
class RewardSequencePopup : public BaseRewardSequencePopup {
 public:
  static constexpr const char* kKey = "RewardSequencePopup";

  // Ends when the popup is closed, or at once where there is none.
  static engine::Routine ShowReward(ShownReward show);
  // Calls back then, unless the owner is gone.
  static void ShowReward(ShownReward show, engine::Trackable* owner, std::function<void()> then);
  // How a flow pays what it owes: all is granted and saved in one write, together with the flow's own mark
  // that it has paid, and then shown.
  static engine::Routine Give(ShownReward show, std::function<void()> grantAndMark);
  // What npcAnimationController() has left for who has just shown a reward. May be null.
  static CollectNpcAnimController* LastModel();

  void ClearRewards() override;
  void SetNpcReward(const std::string& npcId) override;
  void SetNpcCostumeReward(const std::string& costumeId) override;

  void Fields(engine::Fields& f) override;

  ChestType chestType = ChestType::None;
  RewardSequenceType rewardSequenceType = RewardSequenceType::OTHER;
  std::vector<std::string> npcRewards;
  std::vector<std::string> npcCostumes;

 protected:
  void OnTap() override;
  void OnIntroStart() override;
  void OnUpdate() override;

 private:
  void Fill(const ShownReward& show);
  void SetBackgroundColor();
  void SetChest();
  void ShowItem(std::shared_ptr<engine::Sprite> icon, const std::string& name, const std::string& quantity);
  void StowItem();
  void ClearTray();
  void DispatchDoneEvent();
  engine::Routine StartByItself();
  engine::Routine ShowAll();
  engine::Routine ShowGoods();
  engine::Routine ShowCostumes();
  engine::Routine ShowPlaceables();
  engine::Routine ShowNextRewardSequence(int step);
  engine::Routine RewardDelayRoutine();

  engine::Ref<engine::Animator> m_chestAnimator;  // Of the item that comes out.
  engine::Ref<engine::Animator> m_chestOpenAnimator;
  engine::Ref<engine::SkeletonRenderer> m_chest;
  engine::Ref<engine::ImageView> m_itemIcon, m_backgroundArt, m_bottomArt;
  engine::Ref<engine::Text> m_itemNameText, m_itemQantityText, m_titleText;
  engine::Ref<engine::ParticleSystem> m_backgroundParticleSystem2, m_backgroundParticleSystem3;
  engine::Ref<engine::GameObject> m_burstBottomParent, m_burstMinParent;
  std::shared_ptr<BoosterDatabase> m_boosterDatabase;
  std::vector<ChestArt> m_chestArtList;
  std::vector<BackgroundColor> m_backgroundColors;  // All other kinds look like a mission.
  // Their lengths time the steps.
  std::shared_ptr<engine::AnimationClip> m_chestOpenAnimationClip, m_chestNewItemAnimationClip;
  float m_intervalBetweenNewItemDuration = 0.5f;
  std::shared_ptr<engine::AudioClip> m_chestOpeningSfx, m_individualRewardOpenSFX;
  float m_chestOpacity = 1;                    // For clips.
  engine::Ref<engine::GameObject> tray;        // Where what was shown is kept in sight,
  std::shared_ptr<engine::Template> trayCard;  // each on a card.

  bool m_isRewardSequencePlaying = false;
  int rank_ = 0;
};

}  // namespace game
