/*
 * Plays the freeing of a villager, from the closed bubble or chest to the character's model and
 * name. The intro resets the stage and shows the captivity and the goods that come along; a tap
 * then starts the Unlock routine, which ends by calling Finish. The villager's id has to be set
 * before the intro, since it chooses between chest and bubble, and from then on the chest's active
 * flag carries that choice.
 */
#include "progression/rewards/WumpleRewardSequencePopup.h"

#include "content/characters/WumpleThumbnailIconDatabase.h"
#include "content/placeables/WumpleDatabase.h"
#include "content/records/GoodsText.h"
#include "content/tables/IconDatabase.h"
#include "engine/animation/AnimationClip.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/animation/Tween.h"
#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"
#include "engine/sound/AudioClip.h"
#include "foundation/logging/LogIt.h"
#include "foundation/texts/Localization.h"
#include "progression/missions/MissionService.h"
#include "ui/audio/AudioManager.h"

namespace game {

ENGINE_COMPONENT(WumpleRewardSequencePopup);

void WumpleRewardSequencePopup::Fields(engine::Fields& f) {
  BaseRewardSequencePopup::Fields(f);
  f("m_rewardIcon", m_rewardIcon);
  f("m_boosterParent", m_boosterParent);
  f("m_boosterIcon", m_boosterIcon);
  f("m_boosterAmountText", m_boosterAmountText);
  f("m_coinParent", m_coinParent);
  f("m_coinIcon", m_coinIcon);
  f("m_coinAmountText", m_coinAmountText);
  f("m_burstEffect", m_burstEffect);
  f("m_npcNameText", m_npcNameText);
  f("m_rewardsAnimator", m_rewardsAnimator);
  f("m_rewardsAnimationClip", m_rewardsAnimationClip);
  f("m_handParent", m_handParent);
  f("m_sfxWumpleUnlock", m_sfxWumpleUnlock);
  f("bubble", bubble);
  f("chest", chest);
  f("chestAnimator", chestAnimator);
}

// Forgets the villager too, so that the next sequence cannot show the former one.
void WumpleRewardSequencePopup::ClearRewards() {
  BaseRewardSequencePopup::ClearRewards();
  m_npcRewardId.clear();
}

// Undoes what an earlier run left behind: OnTap switched off the button and the hand, and Unlock
// set the name and moved the animator on.
void WumpleRewardSequencePopup::OnIntroStart() {
  BaseRewardSequencePopup::OnIntroStart();
  m_openChestButton->SetInteractable(true);
  m_handParent->SetActive(true);
  m_npcNameText->SetText("");
  ShowCaptivity();
  m_rewardsAnimator->SetTrigger("Reset");
  ShowGoods();
}

// Valid only once ShowCaptivity has set the flags. It asks the chest alone, so it still answers
// with the bubble after that has been hidden.
engine::GameObject& WumpleRewardSequencePopup::Captivity() const {
  return chest->IsActiveSelf() ? *chest : *bubble;
}

void WumpleRewardSequencePopup::ShowCaptivity() {
  const bool isChest = MissionService::ComesInChest(m_npcRewardId);
  chest->SetActive(isChest);
  bubble->SetActive(!isChest);
  // Without a sprite for this id the icon keeps the one it had.
  if (auto face = WumpleThumbnailIconDatabase::Instance().GetSprite(m_npcRewardId))
    m_rewardIcon->SetSprite(std::move(face));
  engine::GameObject& shown = Captivity();
  // A tween still running from before would go on changing the scale or rotation that is set next.
  engine::StopTweens(shown);
  shown.transform.SetLocalRotation(0);
  shown.transform.SetLocalScale(0);
  engine::ScaleTo(shown, 1, 0.25f).With(engine::Ease::OutBack);
}

// There are two slots, one for coins and one for everything else, and a later entry for a slot
// replaces the earlier. A table with coins and one booster fills both; with coins alone the
// booster slot stays hidden.
void WumpleRewardSequencePopup::ShowGoods() {
  m_coinParent->SetActive(false);
  m_boosterParent->SetActive(false);
  for (const auto& [booster, amount] : m_rewardTable) {
    // The villager is presented by model and name instead, and takes no slot.
    if (booster == BoosterType::NPCUnlock) continue;
    const bool isCoins = booster == BoosterType::CoinsSingle;
    (isCoins ? m_coinParent : m_boosterParent)->SetActive(true);
    (isCoins ? m_coinIcon : m_boosterIcon)->SetSprite(m_iconDatabase->GetIcon(booster));
    (isCoins ? m_coinAmountText : m_boosterAmountText)->SetText(QuantityText(booster, amount));
  }
}

void WumpleRewardSequencePopup::OnTap() {
  // Switched off before the routine starts, so that a second tap cannot start it again.
  m_openChestButton->SetInteractable(false);
  m_handParent->SetActive(false);
  Play(Unlock());
}

engine::Routine WumpleRewardSequencePopup::Unlock() {
  constexpr float kShakeSeconds = 1;
  engine::GameObject& captivity = Captivity();
  engine::ScaleTo(captivity, 1.125f, kShakeSeconds);
  engine::ShakeRotation(captivity, kShakeSeconds,
                        {.strength = 20, .vibrations = 10, .randomness = 10, .fadeOut = false});
  // Scaling and shaking run side by side, and this waits for the second that both take.
  co_await engine::Seconds(kShakeSeconds);
  if (chest->IsActiveSelf()) {
    constexpr float kUntilTheLidFlies = 0.38f;
    // The shake does not fade out and may leave the chest tilted, so it is set straight before the
    // lid opens. With the extra wait the burst comes after 1.38 seconds for a chest, and after 1
    // for a bubble.
    captivity.transform.SetLocalRotation(0);
    chestAnimator->SetBool("Open", true);
    co_await engine::Seconds(kUntilTheLidFlies);
  } else {
    captivity.SetActive(false);
  }
  m_burstEffect->Play();

  // An unknown id is logged and leaves out name and model, but the routine still runs on to
  // Finish, so the popup does not hang.
  if (const BasePlaceableData* npc = WumpleDatabase::Instance()->TryGetBasePlaceableData(m_npcRewardId)) {
    m_npcNameText->SetText(Localization::GetText(npc->nameLocalizationId));
    // Awaited here, so that the sound and the animation start only after the model's loading
    // routine has ended.
    co_await LoadModel(*npc);
  } else {
    LogIt::Error(this, "There is no character " + m_npcRewardId);
  }
  AudioManager::Instance().PlaySoundEffect(m_sfxWumpleUnlock);
  m_rewardsAnimator->SetTrigger("Play");
  co_await engine::Seconds(m_rewardsAnimationClip->Length());
  Finish();
}

}  // namespace game
