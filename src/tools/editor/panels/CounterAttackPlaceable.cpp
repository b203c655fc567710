/*
 * Converts between a counter attack setting and a panel of one toggle and twelve number fields.
 * Display writes a setting into the controls; AnnounceCurrentCounterAttackSetting reads them all
 * back and raises the change event. The toggle and the fields both lead to the latter through
 * ReannounceSettings, which stays quiet while displaying_ is set.
 */
#include "tools/editor/panels/CounterAttackPlaceable.h"

#include "engine/canvas/InputField.h"
#include "engine/canvas/Toggle.h"
#include "tools/editor/panels/FieldNumbers.h"

namespace game {
namespace {

// Pairs a field's name with a pointer to the member it edits, so one loop can read or write all
// the numbers.
struct Number {
  const char* field;
  std::int16_t CounterAttackSetting::* value;
};
// An entry's position is also its index in inputs_, which Fields, Display and the announcement
// rely on. Another number needs an entry here and a larger size for both arrays.
constexpr std::array<Number, 12> kNumbers = {{
    {"m_percentHealthInputField", &CounterAttackSetting::healthPercent},
    {"m_numberOfAttacksInputField", &CounterAttackSetting::numberOfAttacks},
    {"m_coverPercentInputField", &CounterAttackSetting::coverPercent},
    {"m_redWeightInputField", &CounterAttackSetting::redWeight},
    {"m_blueWeightInputField", &CounterAttackSetting::blueWeight},
    {"m_purpleWeightInputField", &CounterAttackSetting::purpleWeight},
    {"m_yellowWeightInputField", &CounterAttackSetting::yellowWeight},
    {"m_greenWeightInputField", &CounterAttackSetting::greenWeight},
    {"m_tealWeightInputField", &CounterAttackSetting::tealWeight},
    {"m_stoneWeightInputField", &CounterAttackSetting::stoneWeight},
    {"m_gnashetWeightInputField", &CounterAttackSetting::gnashetWeight},
    {"m_dragonFlyEggWeightInputField", &CounterAttackSetting::dragonFlyWeight},
}};

}  // namespace

ENGINE_COMPONENT(CounterAttackPlaceable);

void CounterAttackPlaceable::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("m_enabledToggle", m_enabledToggle);
  for (std::size_t i = 0; i < kNumbers.size(); ++i) f(kNumbers[i].field, inputs_[i]);
}

void CounterAttackPlaceable::OnEnable() {
  m_enabledToggle->ValueChanged.Add(this, &CounterAttackPlaceable::ReannounceSettings<bool>);
  for (const auto& input : inputs_)
    input->EditEnded.Add(this, &CounterAttackPlaceable::ReannounceSettings<const std::string&>);
}

void CounterAttackPlaceable::OnDisable() {
  if (m_enabledToggle)
    m_enabledToggle->ValueChanged.Remove(this, &CounterAttackPlaceable::ReannounceSettings<bool>);
  for (const auto& input : inputs_)
    if (input) input->EditEnded.Remove(this, &CounterAttackPlaceable::ReannounceSettings<const std::string&>);
}

void CounterAttackPlaceable::Display(const CounterAttackSetting& setting) {
  // Switching the toggle can raise ValueChanged while the fields still hold the previous numbers.
  // Without the flag, that mixture would be announced as a new setting.
  displaying_ = true;
  m_enabledToggle->SetOn(setting.enabled);
  displaying_ = false;
  for (std::size_t i = 0; i < kNumbers.size(); ++i)
    inputs_[i]->SetText(std::to_string(setting.*kNumbers[i].value));
}

void CounterAttackPlaceable::AnnounceCurrentCounterAttackSetting() {
  CounterAttackSetting setting{.enabled = m_enabledToggle->IsOn()};
  // For example, 250 is kept, while 40000 does not fit into 16 bits and becomes 0, as does an
  // empty field.
  for (std::size_t i = 0; i < kNumbers.size(); ++i)
    setting.*kNumbers[i].value = ParseLevelNumber(inputs_[i]->GetText()).value_or(0);
  // Shows the parsed values before the listeners get them, so the panel and the announced setting
  // match.
  Display(setting);
  CounterAttackSettingChanged(setting);
}

}  // namespace game
