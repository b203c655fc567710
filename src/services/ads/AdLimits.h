#pragma once

#include <optional>
#include <string_view>

#include "engine/data/DateTime.h"
#include "foundation/services/ServerTime.h"
#include "services/ads/AdRules.h"

namespace game {

struct VuvavedPlayerData;

// The rules applied to one player's record at one moment: what speaks against an ad, and what a view uses up.
// Asking clears a count whose day or window is over. Nothing here saves.
class AdLimits {
 public:
  // Why not, in the words of the log; they may be none.
  using Refusal = std::optional<std::string_view>;

  AdLimits(const AdRules& rules, VuvavedPlayerData& record, engine::DateTime now = ServerTime::Now())
      : rules_(rules), record_(record), now_(now) {}

  Refusal AgainstVideo(AdLocation placement);
  void CountVideo(AdLocation placement);

  // Level, cap and cooldown.
  Refusal AgainstLoadingInterstitial();
  void CountInterstitial();

  Refusal AgainstBanner() const;

  bool HasBoughtWithin(int days) const;
  bool IsNewerThan(engine::TimeSpan age) const;

 private:
  Refusal AgainstDailyVideo(const DailyAdRules& rules, int& views, engine::DateTime lastView) const;
  Refusal AgainstBoosterVideo();
  Refusal AgainstCoinVideo();

  const AdRules& rules_;
  VuvavedPlayerData& record_;
  engine::DateTime now_;
};

}  // namespace game
