#pragma once

#include <array>
#include <memory>

#include "content/records/BoosterType.h"
#include "engine/base/Event.h"
#include "engine/objects/Component.h"

namespace game {

class BoosterButton;
class BoosterDatabase;
struct VuvavedPlayerData;

// The three boosters that can be taken into a level. It shows them and reports taps; BoosterHelper chooses.
class LevelInfoBoosterHud : public engine::Component {
 public:
  static constexpr std::array kBoosters{BoosterType::StarShower, BoosterType::SuperFill,
                                        BoosterType::MoreBubbles};

  engine::Event<> StarShowerToggleRequested, SuperFillToggleRequested, MoreBubblesRequested;
  const VuvavedPlayerData* playerData = nullptr;

  // Counts and locks. Nothing without playerData.
  void UpdateInventoryCount();
  // On those that the player could have and lacks.
  void ShowFreeBanners(bool areShown);

  // For one of kBoosters.
  int InvCount(BoosterType booster) const;
  void SetInvCount(BoosterType booster, int count);
  bool IsOn(BoosterType booster) const;
  void SetIsOn(BoosterType booster, bool on);
  int starShowerInvCount() const { return InvCount(BoosterType::StarShower); }
  void SetStarShowerInvCount(int count) { SetInvCount(BoosterType::StarShower, count); }
  bool starShowerIsOn() const { return IsOn(BoosterType::StarShower); }
  void SetStarShowerIsOn(bool on) { SetIsOn(BoosterType::StarShower, on); }
  int superFillInvCount() const { return InvCount(BoosterType::SuperFill); }
  void SetSuperFillInvCount(int count) { SetInvCount(BoosterType::SuperFill, count); }
  bool superFillIsOn() const { return IsOn(BoosterType::SuperFill); }
  void SetSuperFillIsOn(bool on) { SetIsOn(BoosterType::SuperFill, on); }
  int moreBubblesInvCount() const { return InvCount(BoosterType::MoreBubbles); }
  void SetMoreBubblesInvCount(int count) { SetInvCount(BoosterType::MoreBubbles, count); }
  bool moreBubblesIsOn() const { return IsOn(BoosterType::MoreBubbles); }
  void SetMoreBubblesIsOn(bool on) { SetIsOn(BoosterType::MoreBubbles, on); }

  // The buttons forget their state while another popup hides this one.
  void RememberToggles();
  void ConsumeRememberedToggles();

  // Once on, the booster stays on.
  void EnforceActiveStarShower() { EnforceActive(BoosterType::StarShower); }
  void EnforceActiveSuperFill() { EnforceActive(BoosterType::SuperFill); }
  void EnforceActiveMoreBubbles() { EnforceActive(BoosterType::MoreBubbles); }
  void ResetEnforcement();

  void Fields(engine::Fields& f) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  struct Slot {
    engine::Ref<BoosterButton> button;
    bool remembered = false;
    bool enforced = false;
  };

  static std::size_t IndexOf(BoosterType booster);
  Slot& SlotOf(BoosterType booster) { return slots_.at(IndexOf(booster)); }
  BoosterButton& ButtonOf(BoosterType booster) const { return *slots_.at(IndexOf(booster)).button; }
  void EnforceActive(BoosterType booster);
  void HandleStarShowerClicked();
  void HandleSuperFillClicked();
  void HandleMoreBubblesClicked();

  std::array<Slot, kBoosters.size()> slots_;
  std::shared_ptr<BoosterDatabase> m_boosterDatabase;
};

}  // namespace game
