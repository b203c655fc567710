#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/Component.h"

namespace engine {
class Animator;
class ImageView;
class Template;
struct Sprite;
}  // namespace engine

namespace game {

class MinimapPrefabButton;
class MinimapViewModel;
class MorvathMinimapNpcSpineAnimationController;
struct MinimapEventData;
struct MinimapRewardCheckpointData;

struct WumpleMinimapEventImageData {
  std::string wumpleId;
  std::shared_ptr<engine::Sprite> sprite;

  void Fields(engine::Fields& f);
};

// One look of the event map: a trail with a place for each level, the player's avatar, the villain and the
// prize. The looks stand in Minimap/Looks, and an event must have as many levels as its look has places:
//
//   5 levels:  Generic, Fall, Winter, Halloween
//   10 levels: Long, LongSeasonal, LongSeasonalValentines, LongSummer, LongAutumn
//
// An event with a theme shows that one's scenery. Halloween has none built in, so its events need a theme:
//   "filesToDownload": {"UIAtlas": "MinimapHalloween.png", "UITxt": "MinimapHalloween.txt"}
//   "loadFilesBeforeSceneLoad": {"VuvavedMiniMap": ["MinimapHalloween"]}
class MinimapPrefab : public engine::Component {
 public:
  static constexpr const char* ANIMATOR_INT_NODESTATE = "NodeState";
  enum NodeState { kLocked = 1, kCurrent = 2, kWon = 5 };

  void Init(std::shared_ptr<const MinimapEventData> currentEvent, MinimapViewModel* model);

  // The next level is the current one, and so is the last one won while its outcome is shown. The others are
  // only touched with checkAll.
  void TriggerInitialButtonAnimations(const std::string& lastLevelOutcome, int levelNumberCompleted,
                                      bool checkAll);
  void SetTriggerBgAnimator(const std::string& trigger);
  void SetIntBgAnimator(const std::string& name, int value);
  void SetTriggerAvatarAnimator(const std::string& trigger);
  void SetIntAvatarAnimator(const std::string& name, int value);
  void SetTriggerLoseToMorvath();

  // Only the first checkpoint ahead of the player shows what it holds.
  bool showButtonPrizePanel(int levelNumber) const;
  // Their level numbers, ascending.
  static std::vector<int> getRewardCheckpointsIndexes(
      const std::vector<MinimapRewardCheckpointData>& checkpoints);
  // Null for a level that has no place on this map.
  engine::GameObject* PivotOf(int levelNumber) const;

  void Fields(engine::Fields& f) override;

  float introAnimationDelay = 2;
  float buttonAnimationsDelay = 1;

 private:
  struct Prize {
    std::shared_ptr<engine::Sprite> sprite;
    engine::GameObject* frame = nullptr;
  };

  void clearButtons();
  void instantiateButtons();
  void AddPrizePanel(const MinimapPrefabButton& button, int levelNumber);
  Prize PrizeOf(const std::string& id) const;
  void showDecorationImage();
  void changeAvatarImage();

  std::vector<engine::Ref<engine::GameObject>> m_buttonPivots;
  std::shared_ptr<engine::Template> normalButtonPrefab, rewardButtonPrefab, rewardPrizePanelPrefab;
  engine::Ref<engine::Animator> m_avatarAnimator, m_bgAnimator;
  engine::Ref<MorvathMinimapNpcSpineAnimationController> m_bossAnimator;
  engine::Ref<engine::ImageView> decorationImage;
  engine::Ref<engine::GameObject> wumpleReward, decorationReward, costumeReward;  // The frames of the prize.
  engine::Ref<engine::ImageView> avatarImage;
  std::shared_ptr<engine::Sprite> defaultAvatarImage;
  std::vector<WumpleMinimapEventImageData> avatarImages;

  std::vector<engine::Ref<engine::Animator>> m_buttonAnimators;
  std::shared_ptr<const MinimapEventData> m_eventData;
  engine::Ref<MinimapViewModel> m_model;
  bool prizePanelShowed = false;
};

}  // namespace game
