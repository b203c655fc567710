/*
 * Registers the presenter component and the rewards asset with the engine.
 */
#include "social/challenges/ChallengePresenter.h"

namespace game {

ENGINE_COMPONENT(ChallengePresenter);
ENGINE_DATA_ASSET(ChallengeRewards);

}  // namespace game
