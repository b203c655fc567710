#include <array>
#include <utility>

#include "engine/canvas/Text.h"
#include "engine/objects/Methods.h"
#include "foundation/protection/SecurePlayerPrefs.h"
#include "ui/popups/ClosePopup.h"
#include "ui/widgets/OptionalParts.h"

namespace game {
namespace {

// What the buttons call, each with the name of a cohort.
constexpr std::array kForceOperations = {
    "ForceFTUEABCohort",
    "ForceFTUECohort",
    "ForceLevelStructureCohort",
    "ForceLevelDataGroupCohort",
    "ForceMinimapGroupCohort",
    "ForceStreakGroupCohort",
    "ForceNormalQuestGroupCohort",
    "ForceChestRewardGroupCohort",
    "ForceIAPBundleDataGroupCohort",
    "ForceMinimapIsRogueLikeGroupCohort",
    "ForceUnlimitedHeartsEventGroupCohort",
    "ForceLevelsChallengeGroupCohort",
    "ForceNpcItemPriceGroupCohort",
    "ForceAimlineGroupCohort",
    "ForceCoinStoreLayoutGroupCohort",
    "ForceLevelEndActionGroupCohort",
};

}  // namespace

// A line for each A/B test. Choosing a cohort changes the line's label, and nothing in the game.
class ABTestingCheatPopup : public ClosePopup {
 public:
  void ForceCoinBagBugToHappen() {
    SecurePlayerPrefs::SetInt("WUMPLE_COINMINE_BAG", 199);
    SecurePlayerPrefs::Save();
  }

  void Fields(engine::Fields& f) override {
    ClosePopup::Fields(f);
    f("cohortLabels", cohortLabels);
  }

  void Methods(engine::Methods& m) override {
    ClosePopup::Methods(m);
    m("ForceCoinBagBugToHappen", &ABTestingCheatPopup::ForceCoinBagBugToHappen);
    NameForceOperations(m, std::make_index_sequence<kForceOperations.size()>());
  }

 private:
  template <std::size_t... kTest>
  void NameForceOperations(engine::Methods& m, std::index_sequence<kTest...>) {
    (m(kForceOperations[kTest], &ABTestingCheatPopup::Force<kTest>), ...);
  }

  template <std::size_t kTest>
  void Force(const std::string& cohort) {
    if (kTest < cohortLabels.size()) SetLabel(cohortLabels[kTest], cohort);
  }

  std::vector<engine::Ref<engine::Text>> cohortLabels;  // In the order of the operations.
};
ENGINE_COMPONENT(ABTestingCheatPopup);

}  // namespace game
