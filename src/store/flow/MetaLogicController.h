#pragma once

namespace game {

// Tells the title and the store whether what they need has come up.
class MetaLogicController {
 public:
  static MetaLogicController& Instance();

  void Init() { IsInitialized = true; }

  bool IsInternetReady() const;
  // A configuration is in force, and not for want of a better one.
  bool IsVEZReady() const;
  bool IsPurchaseServiceReady() const;
  bool IsAnalyticsReady() const;
  bool IsCorvaneReady() const;

  bool IsReadyToPlay() const { return (!IsInternetReady() || IsVEZReady()) && IsCorvaneReady(); }
  bool IsReadyToShowShop() const { return IsInternetReady() && IsVEZReady() && IsPurchaseServiceReady(); }

  bool IsInitialized = false;
};

}  // namespace game
