/*
 * Shows one level's number, lock and stars, and passes clicks on through ClickEvent unless the
 * level is locked. Init sends the stored lock and index through their setters, but leaves the
 * stars alone.
 */
#include "ui/views/BaseMapLevelButton.h"

namespace game {

ENGINE_COMPONENT(BaseMapLevelButton);

void BaseMapLevelButton::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_levelIndex", m_levelIndex);
  f("button", button);
  f("levelNumberText", levelNumberText);
  f("stars", stars);
}

void BaseMapLevelButton::Init() {
  SetLocked(m_locked);
  SetLevelIndex(m_levelIndex);
  // A repeated Init must not make one click count twice.
  if (button) button->Clicked.AddIfNew(this, &BaseMapLevelButton::OnClicked);
}

void BaseMapLevelButton::SetLevelIndex(int index) {
  m_levelIndex = index;
  if (levelNumberText) levelNumberText->SetText(std::to_string(index + 1));
}

void BaseMapLevelButton::SetLocked(bool locked) {
  m_locked = locked;
  if (levelNumberText) levelNumberText->Object().SetActive(!locked);
}

void BaseMapLevelButton::SetStarCount(int count) {
  m_starCount = count;
  // A count of 2 shows only stars[1]; 0 shows none.
  for (std::size_t i = 0; i < stars.size(); ++i)
    if (stars[i]) stars[i]->SetActive(static_cast<int>(i) == count - 1);
}

void BaseMapLevelButton::OnClicked() {
  if (!m_locked) ClickEvent(*this);
}

}  // namespace game
