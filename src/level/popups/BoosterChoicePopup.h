#pragma once

#include <memory>
#include <vector>

#include "content/records/BoosterType.h"
#include "level/popups/LevelInfoPopup.h"

namespace engine {
class ImageView;
class Material;
}  // namespace engine

namespace game {

class BoosterDatabase;
class IconDatabase;
class SpecialSaleLevelInfo;
struct SpecialSaleData;

// What the popups before a level and after a lost one share: the booster bar, the streak's crown, the offer,
// and the video that gives a random booster.
class BoosterChoicePopup : public LevelInfoPopup {
 public:
  // One video booster before a level, and one after a loss.
  bool hasGrantedAdBooster = false;

  // Once a video has given a booster there is only the way into the level, or each visit would give one more.
  virtual void HoldToLevel() { ToggleCloseButton(false); }
  // Whether a tap on a booster that the player lacks leads to a video.
  bool OffersVideoForABooster() const;

  void Fields(engine::Fields& f) override;

 protected:
  virtual bool AllowsVideo() const { return true; }
  virtual bool VideoGivesLockedBoosters() const { return false; }

  // None below 1.
  void ShowCrown(int streakLevel);
  void OpenToolTip(const std::string& textId, const engine::GameObject& at);
  static std::vector<std::shared_ptr<SpecialSaleData>> LevelOffers();
  // Null hides the panel.
  void ShowOffer(const std::shared_ptr<SpecialSaleData>& offer);

  void OnUpdate() override;
  void OnIntroStart() override;
  void OnOutroStart() override;

 private:
  void OpenCrownToolTip();
  void OfferVideo();
  std::vector<BoosterType> BoostersOfVideo() const;

  std::shared_ptr<IconDatabase> m_iconDatabase;
  std::shared_ptr<BoosterDatabase> m_boosterDatabase;
  engine::Ref<SpecialSaleLevelInfo> m_specialSaleInfo;
  engine::Ref<engine::ImageView> m_streakCrownImage;
  engine::Ref<engine::Button> m_streakCrownButton;
  std::shared_ptr<engine::Material> m_grayMat;
  engine::Ref<engine::GameObject> videoButtonAttachPoint;
};

}  // namespace game
