/*
 * Mirrors the editor's counter attacks in a fixed set of panels. An edit in panel i overwrites
 * entry i of the level, and a loaded level is shown by copying each entry into its panel. The
 * index alone links the two sides, and the subscriptions last from OnEnable to OnDisable.
 */
#include "tools/editor/panels/CounterAttackPresenter.h"

#include "engine/objects/GameObject.h"
#include "tools/editor/panels/CounterAttackPlaceable.h"

namespace game {

ENGINE_COMPONENT(CounterAttackPresenter);

void CounterAttackPresenter::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_counterAttackPlaceableZero", panels_[0].placeable);
  f("m_counterAttackPlaceableOne", panels_[1].placeable);
  f("m_counterAttackPlaceableTwo", panels_[2].placeable);
  f("m_counterAttackPlaceableThree", panels_[3].placeable);
  f("m_counterAttackPlaceableFour", panels_[4].placeable);
  f("m_counterAttackPlaceableFive", panels_[5].placeable);
}

void CounterAttackPresenter::OnCreate() {
  // OnEnable uses this reference without a test, so it has to be set by then.
  m_levelEditor = Object().Get<VuvavedLevelEditor>();
}

void CounterAttackPresenter::OnEnable() {
  // Each lambda captures its own copy of i, and with it the entry it writes. The token is kept
  // because a lambda cannot be named again when it is to be removed.
  for (std::size_t i = 0; i < panels_.size(); ++i)
    panels_[i].listening = panels_[i].placeable->CounterAttackSettingChanged.Add(
        this,
        [this, i](const CounterAttackSetting& setting) { m_levelEditor->CounterAttacks()[i] = setting; });
  m_levelEditor->LoadEvent.Add(this, &CounterAttackPresenter::ShowLoaded);
}

void CounterAttackPresenter::OnDisable() {
  for (const Panel& panel : panels_)
    if (panel.placeable) panel.placeable->CounterAttackSettingChanged.Remove(panel.listening);
  if (m_levelEditor) m_levelEditor->LoadEvent.Remove(this, &CounterAttackPresenter::ShowLoaded);
}

void CounterAttackPresenter::ShowLoaded(const ILevelData&) {
  // Display raises no change event, so showing a level does not write back into it.
  for (std::size_t i = 0; i < panels_.size(); ++i)
    panels_[i].placeable->Display(m_levelEditor->CounterAttacks()[i]);
}

}  // namespace game
