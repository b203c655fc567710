#pragma once

#include <optional>

namespace game {

// The one place that is told what the player answers about their age and about personal ads, and that is
// asked what follows from it. Nobody else tells the ad network, which goes by the latest answer.
class PlayerConsent {
 public:
  // --- the age ---

  static void TakeAge(int age);
  // By the rule that holds where the device is, or by a European one that held before.
  static bool IsMinor();

  // --- personal ads ---

  // Of the platform's form, which keeps the answer itself and gives it again at each start.
  static void TakeFormAnswer(bool isGranted);

  // Of the title's panel, of which only is kept that it was answered.
  static void TakePanelAnswer(bool isGranted);
  static bool HasPanelAnswer();

  // Of the publisher's own question. The ad network doesn't hear of it.
  static void TakePublisherAnswer(bool isGranted);
  static std::optional<bool> PublisherAnswer();

  // At the age gate, for the player's record.
  static void OptIn();
  static bool HasOptedIn();
};

}  // namespace game
