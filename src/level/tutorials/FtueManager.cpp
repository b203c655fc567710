/*
 * Loads the tutorial steps, picks those due for a level and hands out the boosters they need.
 * BeginLevel sorts the due steps into level_, where Find and Take look them up by the moment at
 * which they open. Level_ holds pointers into m_ftues, so that vector may change only after the
 * level has been left, as LoadSteps does. Completion is kept by step name in the player's save
 * record, without which no steps are picked.
 */
#include "level/tutorials/FtueManager.h"

#include <algorithm>

#include "BubbleShooterFramework/data/FlatLevelData.h"
#include "BubbleShooterFramework/loading/BaseGameInitializer.h"
#include "content/constants/GameConstants.h"
#include "content/constants/GameConstantsKeys.h"
#include "engine/data/Format.h"
#include "engine/files/Preferences.h"
#include "foundation/logging/LogIt.h"
#include "level/hud/InGameBoosterHud.h"
#include "level/play/VuvavedActualGame.h"
#include "level/popups/LevelInfoBoosterHud.h"
#include "level/popups/WumpleLevelInfoPopup.h"
#include "playerdata/saving/VuvavedSaveService.h"
#include "rules/boosters/StartBoosters.h"
#include "rules/shooter/VuvavedBubbleShooter.h"
#include "services/analytics/Analytics.h"

namespace game {

using shooter::BaseGameInitializer;
using OpenOn = Ftue::OpenCondition;

ENGINE_COMPONENT(FtueManager);

namespace {

constexpr int kSuperBuyLevel = 3;
constexpr int kUsualGift = 2;

// A null level holds nothing, so steps for obstacles are then left out.
bool Holds(const FlatLevelData* level, int bubbleType) {
  return level && std::ranges::any_of(level->bubbles, [bubbleType](const BubbleTypeBubbleDataPair& bubble) {
           return static_cast<int>(bubble.bubbleType) == bubbleType;
         });
}

}  // namespace

// --- life ---

void FtueManager::CreateInstance() {
  engine::NewObject<FtueManager>("FtueManager");
}

void FtueManager::OnCreate() {
  // An object that doesn't become the instance loads no steps.
  if (!BecomeInstance()) return;
  if (std::string json; engine::ReadResource(std::string(FTUE_DATA_FILE) + ".json", json)) LoadSteps(json);
  // Covers constants that were loaded before this object existed. For later ones, OnEnable listens
  // to the event.
  ReadCohort();
}

void FtueManager::OnEnable() {
  GameConstants::ConstantsLoadedEvent.Add(this, &FtueManager::ReadCohort);
  engine::World::Instance().SceneUnloaded.Add(this, &FtueManager::OnSceneUnloaded);
}

void FtueManager::OnDisable() {
  GameConstants::ConstantsLoadedEvent.Remove(this, &FtueManager::ReadCohort);
  engine::World::Instance().SceneUnloaded.Remove(this, &FtueManager::OnSceneUnloaded);
  LeaveLevel();
}

void FtueManager::LoadSteps(const std::string& json) {
  // The level must go first: its steps point into m_ftues, and clearing the vector would leave
  // them dangling.
  LeaveLevel();
  level_ = {};
  m_ftues.clear();
  engine::FieldReader reader(engine::FieldReader::Source::Authored, FTUE_DATA_FILE);
  try {
    engine::FieldType<std::vector<Ftue>>::Read(m_ftues, engine::Json::Parse(json, true), reader);
  } catch (const engine::JsonError& error) {
    reader.Problem(error.what());
  }
  for (const std::string& problem : reader.Problems()) LogIt::Error("FtueManager", problem);
  // One problem discards the whole list, so a partly read tutorial never runs.
  if (!reader.Problems().empty()) m_ftues.clear();
}

void FtueManager::ReadCohort() {
  if (!GameConstants::ConstantsLoaded()) return;
  // If the constant is absent the cohort becomes empty, and steps for "ALL" still match. Before
  // the constants are loaded, "CONTROL" stays in force.
  currentCohort = GameConstants::TryGetString(GameConstantsKeys::FtueDataGroup).value_or("");
}

// --- analytics ---

void FtueManager::TrackFTUEEvent(const std::string& eventName, const std::vector<std::string>& options) {
  Analytics::FTUE_Event(eventName, options);
}

void FtueManager::TrackStart(const std::string& cinematicId) {
  TrackFTUEEvent(CINEMATIC_START_EVENT_ID, {CINEMATIC_ID_PARAM, cinematicId});
}

void FtueManager::TrackStep(const std::string& cinematicId, int step) {
  TrackFTUEEvent(CINEMATIC_STEP_EVENT_ID,
                 {CINEMATIC_ID_PARAM, cinematicId, CINEMATIC_STEP_PARAM, std::to_string(step)});
}

void FtueManager::TrackFinish(const std::string& cinematicId) {
  TrackFTUEEvent(CINEMATIC_FINISH_EVENT_ID, {CINEMATIC_ID_PARAM, cinematicId});
}

// --- what the level asks ---

bool FtueManager::IsCurrentLevelFtue() {
  // Steps for every level don't count here, since their level number is -1 and not the current
  // one.
  const FtueManager* self = Instance();
  return self && std::ranges::count(self->m_ftues, self->level_.number, &Ftue::levelNumber) > 0;
}

bool FtueManager::IsFtueShown() {
  return Instance() && Instance()->m_curShownFtue;
}

bool FtueManager::IsSuperBuyFTUE() {
  return IsFtueShown() && Instance()->level_.number == kSuperBuyLevel;
}

bool FtueManager::HandedOut(BoosterType booster) {
  return Instance() && std::ranges::count(Instance()->level_.boostersToShoot, booster) > 0;
}

bool FtueManager::isBoosterFtue() {
  return isRainbowBoosterFtue() || isHorizontalZapBoosterFtue() || isVerticalZapBoosterFtue() ||
         isColorClearBoosterFtue();
}

bool FtueManager::hasShotBooster() {
  return Instance() && Instance()->level_.hasShotBooster;
}

// --- the steps of a level ---

Ftue* FtueManager::Level::Find(OpenOn condition, const std::optional<std::string>& param) const {
  const auto found = std::ranges::find_if(steps, [&](const Ftue* step) {
    // Without a parameter, the step's own is compared with itself and so always fits. With one,
    // the texts must be equal: "3" finds a step for "3" but not for "03". The first match in data
    // order wins.
    return step->openCondition == condition &&
           step->openConditionParam == param.value_or(step->openConditionParam);
  });
  return found == steps.end() ? nullptr : *found;
}

Ftue* FtueManager::Level::Take(OpenOn condition) {
  Ftue* step = Find(condition);
  // If nothing was found, step is null and nothing is erased, as the list holds no null entries.
  std::erase(steps, step);
  return step;
}

void FtueManager::SetLevelData(const FlatLevelData* levelData) {
  if (Instance()) Instance()->BeginLevel(levelData);
}

void FtueManager::BeginLevel(const FlatLevelData* levelData) {
  // Steps of the previous attempt are dropped before level_ is replaced.
  DropSteps();
  level_ = {};
  level_.number = BaseGameInitializer::LevelIndex() + 1;
  LogIt::Log(engine::Format("FtueManager sees we are on level {0}", level_.number));
  // IsDue reads the record without checking it, so this must come before the loop. CanShowFtues
  // then stays false.
  if (!VuvavedSaveService::Record()) return;
  for (Ftue& step : m_ftues) {
    if ((step.levelNumber != level_.number && step.levelNumber != Ftue::kEveryLevel) || !IsDue(step))
      continue;
    // Steps for an obstacle are kept apart and only if the level contains that kind of bubble. The
    // others wait for their open condition.
    if (step.obstacleId == 0) {
      LoadStep(step);
    } else if (Holds(levelData, step.obstacleId)) {
      level_.obstaclesFtues.push_back(&step);
    }
  }
  level_.canShowFtues = true;
}

// Both checks only write to the log, and the step is added in either case.
void FtueManager::LoadStep(Ftue& step) {
  if (step.openCondition == OpenOn::FOLLOWUP) LogIt::Brask(this, "TryLoadFollowupFtue");
  if (step.openCondition == OpenOn::LOW_BUBBLES && !engine::ParseInt(step.openConditionParam))
    LogIt::Error(this, "Unable to parse ftue.openConfitionParam.");
  level_.steps.push_back(&step);
}

bool FtueManager::IsDue(const Ftue& step) const {
  return !GetComplete(step) && step.IsFor(currentCohort);
}

bool FtueManager::GetComplete(const Ftue& step) {
  if (std::ranges::count(VuvavedSaveService::Record()->completedFtues, step.name) > 0) return true;
  // Where older versions kept it.
  if (engine::Preferences::GetInt("WUMPLE_FTUE_COMPLETIONS-" + step.name) != 1) return false;
  // Copies the old mark into the record, so the next call finds it there. Asking whether a step is
  // complete can therefore change the save data.
  SetComplete(step);
  return true;
}

void FtueManager::SetComplete(const Ftue& step) {
  if (VuvavedPlayerData* record = VuvavedSaveService::Record()) record->completedFtues.push_back(step.name);
}

// --- gifts ---

void FtueManager::GrantBoosters(const Ftue& step) {
  // The 0 stands for the usual gift of 2, while the boosters in the list use the step's own
  // amount.
  if (!step.addBooster.empty()) AddBoosterMethod(step.addBooster, 0);
  for (const std::string& booster : step.addBoosters) AddBoosterMethod(booster, step.amountOfBoostersToAdd);
}

void FtueManager::AddBoosterMethod(const std::string& boosterType, int amount) {
  BoosterType booster{};
  if (!engine::ParseEnum(boosterType, booster))
    return LogIt::Error(this, "There is no booster \"" + boosterType + "\" to hand out");
  if (amount == 0) amount = kUsualGift;
  auto& inventory = VuvavedSaveService::Record()->boosterInventory;
  // Tops up and never takes away: with a goal of 2, a player who has 1 gets 1 more, and one who
  // has 5 gets none.
  const int missing = std::max(amount - inventory.GetQuantity(booster), 0);
  // While the popup before the level is open, only the boosters offered there can be given.
  // Otherwise the gift is for play itself.
  if (m_levelInfoPopup) {
    if (std::ranges::count(LevelInfoBoosterHud::kBoosters, booster) == 0)
      return LogIt::Error(this, "Unrecocnized boosterType: " + engine::EnumName(booster));
    inventory.Add(booster, missing);
    // The player may have been quicker, and what is on already can't be switched on, as the step will ask.
    StartBoosters::Set(booster, false);
    m_levelInfoPopup->Boosters()->Refresh();
    return m_vuvavedActualGame->Boosters().KeepOn(booster);
  }

  const bool isShot = std::ranges::count(InGameBoosterHud::kBoosters, booster) > 0;
  if (!isShot && booster != BoosterType::SuperFill) return;
  // Noted even if the player already had enough, because HandedOut answers from this list and not
  // from the inventory.
  if (isShot) level_.boostersToShoot.push_back(booster);
  inventory.Add(booster, missing);
}

}  // namespace game
