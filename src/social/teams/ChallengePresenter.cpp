/*
 * Registers ChallengePresenter as a component and ChallengeRewards as a data asset.
 */
#include "social/teams/ChallengePresenter.h"

namespace game {

ENGINE_COMPONENT(ChallengePresenter);
ENGINE_DATA_ASSET(ChallengeRewards);

}  // namespace game
