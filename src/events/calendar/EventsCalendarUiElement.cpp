/*
 * Shows one calendar event and passes on the click on its button. SetData has to come first, as
 * Init derives the row's state from that data once and switches the parts to match; after that
 * only the countdown keeps changing. GoToEvent raises a static event for the kind, which says
 * where to go but not from which row.
 */
#include "events/calendar/EventsCalendarUiElement.h"

#include <algorithm>

#include "engine/animation/Animator.h"
#include "engine/canvas/ImageView.h"
#include "engine/objects/Methods.h"
#include "events/streak/StreakEventsManager.h"
#include "foundation/services/ServerTime.h"
#include "foundation/texts/Localization.h"
#include "foundation/texts/TimeSpanExtensions.h"
#include "ui/widgets/OptionalParts.h"

namespace game {

ENGINE_COMPONENT(EventsCalendarUiElement);

void EventsCalendarUiElement::EventTitleData::Fields(engine::Fields& f) {
  f("type", type);
  f("titleKey", titleKey);
}

void EventsCalendarUiElement::Fields(engine::Fields& f) {
  f("playButton", playButton);
  f("completedContent", completedContent);
  f("activeTimeElement", activeTimeElement);
  f("timeLeftText", timeLeftText);
  f("eventTitle", eventTitle);
  f("daysText", daysText);
  f("backGroundImage", backGroundImage);
  f("lockContent", lockContent);
  f("notActiveContent", notActiveContent);
  f("unlockedText", unlockedText);
  f("animator", animator);
  f("eventTitles", eventTitles);
}

void EventsCalendarUiElement::Methods(engine::Methods& m) {
  m("GoToEvent", &EventsCalendarUiElement::GoToEvent);
}

void EventsCalendarUiElement::Init(int index) {
  // Each flag narrows the one before, so exactly one of lock, not-active note, play button and
  // completed mark is shown. A completed event that no longer runs, for example, gets the
  // not-active note.
  const bool isUnlocked = _eventData.IsEventUnlocked();
  const bool isActive = isUnlocked && _eventData.IsRunning();
  const bool canBePlayed = isActive && !_eventData.IsEventCompleted();
  const bool countsDown = canBePlayed && _eventData.showTimer;

  if (backGroundImage) backGroundImage->SetOverrideSprite(_eventData.backgroundSprite);
  SetLabel(eventTitle, Title());
  SetShown(lockContent, !isUnlocked);
  SetLabel(unlockedText,
           engine::Format(Localization::GetText("Unlocked_Level"), _eventData.minLevelToUnlock));
  SetShown(notActiveContent, isUnlocked && !isActive);
  SetLabel(daysText, Days());
  SetShown(playButton, canBePlayed);
  SetShown(completedContent, isActive && !canBePlayed);
  SetShown(activeTimeElement, countsDown);
  if (countsDown) StartRoutine(CountDown());

  if (!animator) return;
  // Set before the trigger, so that the row's place is known when the animation begins.
  animator->SetInt("inNumber", index);
  animator->SetTrigger("in");
}

std::string EventsCalendarUiElement::Title() const {
  // A title from the scene's list takes precedence; a type that is missing there, or has an empty
  // key, falls back on the name in the data.
  const auto own = std::ranges::find(eventTitles, _eventData.type, &EventTitleData::type);
  return Localization::GetText(own == eventTitles.end() || own->titleKey.empty() ? _eventData.name
                                                                                 : own->titleKey);
}

// The player's own days: far to the east, noon of a Friday is a Thursday in UTC.
std::string EventsCalendarUiElement::Days() const {
  // "dddd" gives the full weekday name, which then serves as the text id for the translation.
  const std::string first = _eventData.startDate.ToLocal().Format("dddd"),
                    last = _eventData.endDate.ToLocal().Format("dddd");
  // Friday to Sunday gives both names with a slash between them. If both ends fall on the same
  // weekday, the name stands once, even when they are a week apart.
  return Localization::GetText(first) + (first == last ? "" : "/" + Localization::GetText(last));
}

engine::Routine EventsCalendarUiElement::CountDown() {
  while (_eventData.IsRunning()) {
    // Reckoned anew from the server's time at each turn, so that late wake-ups don't add up.
    SetLabel(timeLeftText, ToClockString(_eventData.endDate - ServerTime::Now()));
    co_await engine::Seconds(1);
  }
  SetShown(activeTimeElement, false);
}

void EventsCalendarUiElement::GoToEvent() {
  using enum EventType;
  if (_eventData.IsMap()) return OnMinimapClicked();
  // Who asks for it himself needs no introduction, and the level counts.
  if (_eventData.type == SteakEvent) StreakEventsManager::Join();
  // The streak has been joined by now, before listeners hear the click and may open a level.
  if (_eventData.type == LevelChallenge || _eventData.type == SteakEvent) return OnLevelEventClicked();
  if (_eventData.type == ChooseOne) return OnChooseOneClicked();
  if (_eventData.type == AreaChallenge) return OnAreaChallengeClicked();
  if (_eventData.type == TeamBattle) OnTeamBattleClicked();
}

}  // namespace game
