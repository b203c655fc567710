#pragma once

#include <string>

#include "engine/base/Enum.h"
#include "engine/data/DateTime.h"
#include "engine/objects/Component.h"

namespace engine {
class InputField;
class Text;
}  // namespace engine

namespace game {

enum class DateFormats { Default, dd_MM_yyyy, MM_dd_yyyy, yyyy_MM_dd, yyyy_dd_MM, HH_mm, HH_mm_ss, custom };
ENGINE_ENUM(DateFormats, Default, dd_MM_yyyy, MM_dd_yyyy, yyyy_MM_dd, yyyy_dd_MM, HH_mm, HH_mm_ss, custom);

// Picks a date and a time part by part. No step carries into the next larger part: one that would leave the
// calendar is logged, and changes at most the day, so that the next one succeeds.
class DatePickerHelper : public engine::Component {
 public:
  static constexpr const char* kDefaultFormat = "MM/dd/yyyy HH:mm:ss";

  // These only show the parts; any may be missing.
  struct Date {
    engine::Ref<engine::InputField> day, month, year;
    void Fields(engine::Fields& f);
  };
  struct Time {
    engine::Ref<engine::InputField> hour, minute, second;
    void Fields(engine::Fields& f);
  };

  // Tests false while none is picked.
  engine::DateTime CurrentDate() const { return currentDate_; }
  // What the label shows; empty while none is picked.
  std::string DateText() const;
  void UpdateDateTime(engine::DateTime value);
  void UpdateDateTimeInInputFields();
  void MarkChangedDateToNow() { UpdateDateTime(engine::DateTime::Now()); }

  void IncreaseDay() { Step({.day = 1}, "Increase Day failed"); }
  void DecreaseDay() { Step({.day = -1}, "Decrease Day failed"); }
  void IncreaseMonth() { StepMonth(1, "Increase Month failed"); }
  void DecreaseMonth() { StepMonth(-1, "Decrease Month failed"); }
  void IncreaseYear() { StepYear(1, "Increase Year failed"); }
  void DecreaseYear() { StepYear(-1, "Decrease Year failed"); }
  void IncreaseHour() { Step({.hour = 1}, "Increase Hour failed"); }
  void DecreaseHour() { Step({.hour = -1}, "Decrease Hour failed"); }
  void IncreaseMinute() { Step({.minute = 1}, "Increase Minute failed"); }
  void DecreaseMinute() { Step({.minute = -1}, "Decrease Minute failed"); }
  void IncreaseSeconds() { Step({.second = 1}, "Increase Seconds failed"); }
  void DecreaseSeconds() { Step({.second = -1}, "Decrease Seconds failed"); }

  void Fields(engine::Fields& f) override;
  void Methods(engine::Methods& m) override;

  DateFormats currentFormat = DateFormats::Default;
  std::string customFormat = kDefaultFormat;
  std::string separator = ":";

 protected:
  void OnStart() override { UpdateDateTimeInInputFields(); }

 private:
  struct Change {
    int year, month, day, hour, minute, second;
  };

  // False, and nothing changes, if there is no such moment.
  bool TryStep(Change change);
  bool Step(Change change, const char* failure);
  void StepMonth(int by, const char* failure);
  void StepYear(int by, const char* failure);
  std::string Pattern() const;

  Date inputFieldDate;
  Time inputFieldTime;
  engine::Ref<engine::Text> dateText;

  engine::DateTime currentDate_;
};

}  // namespace game
