#pragma once

#include <optional>

namespace game {

// The one place that is told what the player answers about their age and about personal ads, and that is
// asked what follows from it. Nobody else tells the ad network. The latest answer on the device counts,
// wherever that is by then. Who was never asked has consented only where nobody has to ask.
class PlayerConsent {
 public:
  // --- the age ---

  static void TakeAge(int age);
  // Under 16 outside Europe, or too young for the European country where the age was given.
  static bool IsMinor();

  // --- personal ads ---

  static bool AllowsPersonalAds();
  // At each start, since the network keeps nothing.
  static void TellAdNetwork();

  // Of the platform's form, which also consents for those whom it needn't ask.
  static void TakeFormAnswer(bool isGranted);

  // Of the title's panel.
  static void TakePanelAnswer(bool isGranted);
  static bool HasPanelAnswer();

  // Of the publisher's own question, which promises that a refusal ends personal ads. It also consents for
  // those whom it needn't ask, so the ad network doesn't hear of that.
  static void TakePublisherAnswer(bool isGranted);
  static std::optional<bool> PublisherAnswer();
};

}  // namespace game
