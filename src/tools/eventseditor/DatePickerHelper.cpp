/*
 * Holds one moment and steps it part by part, showing the result in six fields and a label. Every
 * step ends in TryStep, which builds a new moment from the changed parts and keeps the old one if
 * the calendar has no such moment. StepMonth and StepYear add a correction of the day, since the
 * target month may be shorter. The date is set only in UpdateDateTime, so the display follows each
 * change.
 */
#include "tools/eventseditor/DatePickerHelper.h"

#include "engine/base/Log.h"
#include "engine/canvas/InputField.h"
#include "engine/objects/Methods.h"

namespace game {

ENGINE_COMPONENT(DatePickerHelper);

using engine::DateTime;

void DatePickerHelper::Date::Fields(engine::Fields& f) {
  f("day", day);
  f("month", month);
  f("year", year);
}

void DatePickerHelper::Time::Fields(engine::Fields& f) {
  f("hour", hour);
  f("minute", minute);
  f("second", second);
}

void DatePickerHelper::Fields(engine::Fields& f) {
  Component::Fields(f);
  f("currentFormat", currentFormat);
  f("customFormat", customFormat);
  f("separator", separator);
  f("inputFieldDate", inputFieldDate);
  f("inputFieldTime", inputFieldTime);
  f("dateText", dateText);
}

void DatePickerHelper::Methods(engine::Methods& m) {
  m("IncreaseDay", &DatePickerHelper::IncreaseDay);
  m("DecreaseDay", &DatePickerHelper::DecreaseDay);
  m("IncreaseMonth", &DatePickerHelper::IncreaseMonth);
  m("DecreaseMonth", &DatePickerHelper::DecreaseMonth);
  m("IncreaseYear", &DatePickerHelper::IncreaseYear);
  m("DecreaseYear", &DatePickerHelper::DecreaseYear);
  m("IncreaseHour", &DatePickerHelper::IncreaseHour);
  m("DecreaseHour", &DatePickerHelper::DecreaseHour);
  m("IncreaseMinute", &DatePickerHelper::IncreaseMinute);
  m("DecreaseMinute", &DatePickerHelper::DecreaseMinute);
  m("IncreaseSeconds", &DatePickerHelper::IncreaseSeconds);
  m("DecreaseSeconds", &DatePickerHelper::DecreaseSeconds);
  m("MarkChangedDateToNow", &DatePickerHelper::MarkChangedDateToNow);
}

std::string DatePickerHelper::Pattern() const {
  if (currentFormat == DateFormats::Default) return kDefaultFormat;
  if (currentFormat == DateFormats::custom) return customFormat.empty() ? kDefaultFormat : customFormat;
  // Derives the pattern from the enumerator's name, with the separator for each underscore:
  // dd_MM_yyyy and ":" give "dd:MM:yyyy". Renaming an enumerator therefore changes the format.
  std::string pattern;
  for (char letter : engine::EnumName(currentFormat))
    pattern += letter == '_' ? separator : std::string(1, letter);
  return pattern;
}

std::string DatePickerHelper::DateText() const {
  return currentDate_ ? currentDate_.Format(Pattern()) : "";
}

void DatePickerHelper::UpdateDateTime(DateTime value) {
  currentDate_ = value;
  UpdateDateTimeInInputFields();
}

void DatePickerHelper::UpdateDateTimeInInputFields() {
  // Plain numbers without leading zeros: the fifth day shows as "5", while the label follows the
  // pattern.
  const auto show = [](const engine::Ref<engine::InputField>& field, int part) {
    if (field) field->SetText(std::to_string(part));
  };
  show(inputFieldDate.day, currentDate_.Day());
  show(inputFieldDate.month, currentDate_.Month());
  show(inputFieldDate.year, currentDate_.Year());
  show(inputFieldTime.hour, currentDate_.Hour());
  show(inputFieldTime.minute, currentDate_.Minute());
  show(inputFieldTime.second, currentDate_.Second());
  if (dateText) dateText->SetText(DateText());
}

bool DatePickerHelper::TryStep(Change change) {
  const DateTime from = currentDate_;
  // Parts are not carried over: a day more on 31 January asks for 32 January, which yields no
  // value, so the old moment is shown again and the result is false.
  const auto to = DateTime::Of(from.Year() + change.year, from.Month() + change.month,
                               from.Day() + change.day, from.Hour() + change.hour,
                               from.Minute() + change.minute, from.Second() + change.second, from.GetZone());
  UpdateDateTime(to.value_or(from));
  return to.has_value();
}

bool DatePickerHelper::Step(Change change, const char* failure) {
  if (TryStep(change)) return true;
  engine::Log::Error(failure);
  return false;
}

void DatePickerHelper::StepMonth(int by, const char* failure) {
  constexpr int kFebruary = 2, kItsDays = 28;
  const int month = currentDate_.Month() + by;
  // February is reached in one step by cutting the day to 28: 31 January gives a cut of 3 and
  // becomes 28 February.
  const int cut = month == kFebruary ? std::max(0, currentDate_.Day() - kItsDays) : 0;
  // For the other short months the first try fails and only the day drops: 31 March becomes 30
  // March, and the next step reaches 30 April. The range check keeps a step beyond December or
  // January from costing a day.
  if (!Step({.month = by, .day = -cut}, failure) && month >= 1 && month <= 12) TryStep({.day = -1});
}

void DatePickerHelper::StepYear(int by, const char* failure) {
  // 29 February 2024 has no counterpart in 2025, so the second try takes 28 February 2025. The
  // year thus moves although the failure was logged.
  if (!Step({.year = by}, failure)) TryStep({.year = by, .day = -1});
}

}  // namespace game
