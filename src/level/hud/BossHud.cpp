/*
 * Shows a boss's head and its life. SetUp tells by the type of the shooter whether there is a
 * boss, fills the meters and subscribes to the boss's life, and each change then goes to every
 * meter.
 */
#include "level/hud/BossHud.h"

#include "engine/canvas/ImageView.h"
#include "engine/objects/World.h"
#include "foundation/logging/LogIt.h"
#include "rules/bosses/BossBubbleShooter.h"
#include "ui/meters/ImageFillMeter.h"

namespace game {

ENGINE_COMPONENT(BossHud);

void BossHud::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_bossLifeMeters", m_bossLifeMeters);
  f("m_bossImage", m_bossImage);
  f("m_morvathHeadImage", m_morvathHeadImage);
  f("m_prowlixHeadImage", m_prowlixHeadImage);
  f("m_quibbHeadImage", m_quibbHeadImage);
}

void BossHud::SetUp(shooter::BubbleShooter* bubbleShooter) {
  auto* boss = dynamic_cast<BossBubbleShooter*>(bubbleShooter);
  // The cast also gives null for a null shooter, which hides the HUD as well.
  Object().SetActive(boss != nullptr);
  for (size_t i = 0; i < m_bossLifeMeters.size(); ++i) {
    if (m_bossLifeMeters[i]) {
      m_bossLifeMeters[i]->SetInitialValue(1);
    } else {
      LogIt::Warn(std::to_string(engine::Time::Frame()) + " BossHud had a null m_bossLifeMeters[" +
                  std::to_string(i) + "]");
    }
  }
  if (!boss) return;
  using enum Boss;
  const auto who = boss->Opponent();
  // Whoever is neither Morvath nor Quibb gets the Prowlix head.
  if (auto head = who == Morvath ? m_morvathHeadImage : who == Quibb ? m_quibbHeadImage : m_prowlixHeadImage)
    m_bossImage->SetSprite(head);
  // SetUp may run again for the same boss without a second subscription.
  boss->BossLifeChanged.AddIfNew(this, &BossHud::OnBossLifeChanged);
}

void BossHud::OnBossLifeChanged(float life) {
  for (const auto& meter : m_bossLifeMeters)
    if (meter) meter->SetFillAmount(life);
}

void BossHud::Begin() {
  for (const auto& meter : m_bossLifeMeters)
    if (meter) meter->Begin();
  m_bossImage->SetEnabled(true);
}

void BossHud::Finish() {
  for (const auto& meter : m_bossLifeMeters)
    if (meter) meter->Finish();
  m_bossImage->SetEnabled(false);
  // Begin doesn't undo this; it takes another SetUp with a boss to show the HUD again.
  Object().SetActive(false);
}

}  // namespace game
