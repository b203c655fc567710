/*
 * Fills in the popup for a newly unlocked booster and silences the background music while its
 * sound plays. The intro keeps the current music, stops it and starts a timer; the music comes
 * back when the timer runs out or when the popup has closed, whichever is first. Both ways end in
 * ResumeMusic, which gives up the kept clip as it plays it, so the second one does nothing.
 */
#include "rules/boosters/NewBoosterUnlockedPopup.h"

#include <utility>

#include "engine/canvas/Button.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"
#include "engine/sound/AudioClip.h"
#include "ui/audio/AudioManager.h"

namespace game {

ENGINE_COMPONENT(NewBoosterUnlockedPopup);

void NewBoosterUnlockedPopup::Fields(engine::Fields& f) {
  ConfirmPopup::Fields(f);
  f("closeButton", closeButton);
  f("m_boosterText", m_boosterText);
  f("m_boosterDescriptionText", m_boosterDescriptionText);
  f("m_boosterImage", m_boosterImage);
  f("m_popupOpenedSFX", m_popupOpenedSFX);
  f("m_bgmMuteTime", m_bgmMuteTime);
}

void NewBoosterUnlockedPopup::UpdateInfo(BoosterType, const std::string& name, const std::string& description,
                                         std::shared_ptr<engine::Sprite> picture) {
  m_boosterText->SetText(name);
  m_boosterDescriptionText->SetText(description);
  m_boosterImage->SetSprite(std::move(picture));
}

void NewBoosterUnlockedPopup::OnIntroStart() {
  ConfirmPopup::OnIntroStart();
  // Without a sound the music is left alone.
  if (!m_popupOpenedSFX) return;
  AudioManager& audio = AudioManager::Instance();
  audio.PlaySoundEffect(m_popupOpenedSFX);
  // Kept only if something is playing, so an intro during the silence doesn't overwrite the music
  // still waiting to return.
  if (auto music = audio.GetActiveBackgroundMusic()) pausedMusic_ = std::move(music);
  audio.StopBackgroundMusic(0.1f);
  // An earlier timer would otherwise end the new silence too soon.
  pause_.Stop();
  pause_ = StartRoutine(ResumeMusicLater());
}

void NewBoosterUnlockedPopup::OnOutroEnd() {
  ConfirmPopup::OnOutroEnd();
  pause_.Stop();
  ResumeMusic();
}

engine::Routine NewBoosterUnlockedPopup::ResumeMusicLater() {
  co_await engine::Seconds(m_bgmMuteTime);
  ResumeMusic();
}

void NewBoosterUnlockedPopup::ResumeMusic() {
  if (pausedMusic_) AudioManager::Instance().PlayBackgroundMusic(std::exchange(pausedMusic_, nullptr));
}

}  // namespace game
