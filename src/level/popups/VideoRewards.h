#pragma once

namespace game {

enum class BoosterType;

// What a video gives that was seen to its end, whatever has become of the popup that offered it. Saved at
// once, for the view is counted, too.
void GiveBoosterForVideo(BoosterType booster);
void GiveLifeForVideo();

}  // namespace game
