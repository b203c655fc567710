/*
 * Turns calls from the game into named events for the analytics sink. Ordinary events go through
 * Log, which puts the standard fields of FirebaseConstants before the event's own. Enabling and
 * logging in take another path: a routine waits for the sink's check of its dependencies, acts,
 * and then tells the callback and the event's subscribers. The two level events also start and
 * clear the measurements that FirebaseConstants keeps, so they have to come in pairs around a
 * level.
 */
#include "services/analytics/FbAnalytics.h"

#include "online/analytics/AnalyticsSink.h"
#include "services/analytics/FirebaseConstants.h"

namespace game {
namespace {

using online::AnalyticsSink;
using Outcome = engine::Event<const FbGetAnaliticsResult&>;

const char* NameOf(VirtualCurrency currency) {
  return currency == VirtualCurrency::COIN ? "COIN" : "BERRY";
}

// The parameters are taken by value because the routine outlives the call that starts it; a
// reference to the caller's callback could dangle after the wait. As act is a plain function
// pointer, the lambdas given for it can't capture anything.
engine::Routine AfterCheck(void (*act)(), FbAnalytics::Result result, Outcome FbAnalytics::*event) {
  using enum AnalyticsSink::Dependencies;
  const auto found = co_await AnalyticsSink::Instance().CheckDependencies();
  // Comes before any result is given, so whoever is told of it finds the action already asked for.
  act();
  // Neither the callback nor the subscribers hear of this case, so nothing may depend on one of
  // them being called.
  if (found == Unavailable) co_return;

  using Status = FbGetAnaliticsResult::Status;
  // Available gives success with Completed, and Cancelled gives failure with Cancelled. Any other
  // finding that gets this far is a failure with Completed, so Completed alone doesn't mean
  // success.
  const FbGetAnaliticsResult outcome{found == Available,
                                     found == Cancelled ? Status::Cancelled : Status::Completed};
  // The callback is optional, and calling an empty std::function would throw. It is told first,
  // then the subscribers.
  if (result) result(outcome);
  (FbModule::Get<FbAnalytics>().*event)(outcome);
}

}  // namespace

void FbAnalytics::EnableAnalytics(Result result) {
  auto enable = [] { AnalyticsSink::Instance().EnableCollection(); };
  engine::StartRoutine(AfterCheck(enable, std::move(result), &FbAnalytics::OnEnableAnalytics));
}

void FbAnalytics::LoginAnalytics(Result result) {
  auto logIn = [] { AnalyticsSink::Instance().LogEvent("login", {}); };
  engine::StartRoutine(AfterCheck(logIn, std::move(result), &FbAnalytics::OnLoginAnalytics));
}

// The standard fields are read at the moment of the call, so balances have to be up to date before
// an event is logged.
void FbAnalytics::Log(std::string name, engine::Json::Object own) {
  engine::Json::Object parameters = FirebaseConstants::StandardFields();
  // Appending keeps both groups in order. Names aren't compared, so an own parameter with the name
  // of a standard field would stand beside it and not replace it.
  parameters.insert(parameters.end(), std::move_iterator(own.begin()), std::move_iterator(own.end()));
  AnalyticsSink::Instance().LogEvent(std::move(name), std::move(parameters));
}

void FbAnalytics::SpendVirtualCurrencyAnalytics(const Result&, Text itemName, Text itemValue,
                                                VirtualCurrency currency) {
  Log("spend_virtual_currency",
      {{"virtual_currency_name", NameOf(currency)}, {"value", itemValue}, {"item_name", itemName}});
}

void FbAnalytics::EarnVirtualCurrencyAnalytics(const Result&, Text sourceId, Text value,
                                               VirtualCurrency currency) {
  Log("earn_virtual_currency",
      {{"virtual_currency_name", NameOf(currency)}, {"value", value}, {"source_id", sourceId}});
}

void FbAnalytics::TutorialBeginAnalytics(const Result&) {
  Log("tutorial_begin");
}

void FbAnalytics::TutorialCompleteAnalytics(const Result&) {
  Log("tutorial_complete");
}

void FbAnalytics::FTUELandmarkAnalytics(const Result&, int stepNumber) {
  Log("ftue_landmark", {{"step_number", stepNumber}});
}

// Shares its event name with the shorter form, so the two differ in reports only by the
// description.
void FbAnalytics::FTUELandmarkAnalytics(const Result&, int stepNumber, Text description) {
  Log("ftue_landmark", {{"step_number", stepNumber}, {"step_description", description}});
}

void FbAnalytics::LevelStartAnalytics(const Result&) {
  // Takes down the objective and restarts the clock. This event carries neither, but level_end
  // works out its percentage and seconds from them.
  FirebaseConstants::NoteLevelStart();
  Log("level_start", {{"mission_id", FirebaseConstants::LEVEL_MISSION_ID()},
                      {"level_name", FirebaseConstants::LEVEL_NAME()},
                      {"difficulty", FirebaseConstants::LEVEL_DIFFICULTY()},
                      {"level_type", FirebaseConstants::LEVEL_TYPE()}});
}

void FbAnalytics::LevelEndAnalytics(const Result&) {
  Log("level_end", {{"mission_id", FirebaseConstants::LEVEL_MISSION_ID()},
                    {"level_name", FirebaseConstants::LEVEL_NAME()},
                    {"success", FirebaseConstants::LEVEL_SUCCESS()},
                    {"difficulty", FirebaseConstants::LEVEL_DIFFICULTY()},
                    {"mission_initials", FirebaseConstants::LEVEL_MISSION_INITIALS()},
                    {"mission_results", FirebaseConstants::LEVEL_MISSION_RESULTS()},
                    {"mission_help", FirebaseConstants::LEVEL_MISSION_HELP()},
                    {"level_type", FirebaseConstants::LEVEL_TYPE()}});
  // Has to follow the event: it zeroes the shot counts, the objective and the seconds, and
  // mission_initials and mission_results would be reported from those zeros.
  FirebaseConstants::NoteLevelEnd();
}

void FbAnalytics::SocialActionAnalytics(const Result&, Text socialActionId) {
  Log("social_action", {{"social_action_id", socialActionId}});
}

void FbAnalytics::AdViewAnalytics(const Result&, Text adType, Text adName, Text adState) {
  // Kept whatever the state is, so a later state of another advertisement replaces it as well.
  lastAdName = adName;
  Log("ad_view", {{"ad_type", adType}, {"ad_name", adName}, {"ad_state", adState}});
}

void FbAnalytics::NewQuestAnalytics(const Result&, Text questId) {
  Log("new_quest", {{"quest_id", questId}});
}

void FbAnalytics::CollectQuestAnalytics(const Result&, Text questId) {
  Log("collect_quest", {{"quest_id", questId}});
}

void FbAnalytics::RefreshQuestAnalytics(const Result&, Text olderQuestId, Text newQuestId) {
  Log("refresh_quest", {{"older_quest_id", olderQuestId}, {"new_quest_id", newQuestId}});
}

void FbAnalytics::UnlockWumpleAnalytics(const Result&, int unlockType, int wumpleType, Text wumpleId) {
  Log("unlock_wumple", {{"unlock_type", unlockType}, {"wumple_type", wumpleType}, {"wumple_id", wumpleId}});
}

void FbAnalytics::UnlockZoneAnalytics(const Result&, Text zoneId) {
  Log("unlock_zone", {{"zone_id", zoneId}});
}

void FbAnalytics::CompleteZoneAnalytics(const Result&, Text zoneId) {
  Log("complete_zone", {{"zone_id", zoneId}});
}

void FbAnalytics::EndChallengeAnalytics(const Result&, Text challengeId, int finalPosition, int finalScore) {
  Log("end_challenge",
      {{"challenge_type", challengeId}, {"final_position", finalPosition}, {"final_score", finalScore}});
}

void FbAnalytics::IsLoadingResourcesAnalytics(const Result&, Text isLoadingResources) {
  Log("loading_resources", {{"loading_resources", isLoadingResources}});
}

// Sets a lasting property of the user, not an event, so no standard fields go with it. MAX_LEVEL
// can be 0 here, where the player_level of events would say 1.
void FbAnalytics::UserPropertiesAnalytics() {
  AnalyticsSink::Instance().SetUserProperty("max_level", std::to_string(FirebaseConstants::MAX_LEVEL()));
}

}  // namespace game
