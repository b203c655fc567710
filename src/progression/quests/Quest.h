#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "progression/quests/QuestData.h"

namespace game {

struct QuestStatus;

// An active quest. Between Begin and End it counts what the QuestEventBus tells, into the player's record
// too.
class Quest : public engine::Trackable {
 public:
  // With the old progress and the new.
  engine::Event<const Quest&, int, int> ProgressChangeEvent;
  const QuestData questData;

  explicit Quest(QuestData data) : questData(std::move(data)) {}

  virtual void Begin();
  void End();

  // As the record has it.
  int Progress() const;
  bool IsCompleted() const { return Progress() >= questData.goalAmount; }
  void UpdateProgress(int newValue);
  // Null where the record has none.
  QuestStatus* GetQuestStatus() const;

 protected:
  virtual bool Counts(const std::string& decorationId) const = 0;

 private:
  void OnPublished(QuestType eventId, int delta, const std::string& decorationId);
  int Bounded(int progress) const;
};

class GenericQuest : public Quest {
 public:
  using Quest::Quest;

 protected:
  bool Counts(const std::string&) const override { return true; }
};

// Counts the copies of one decoration that stand in any location.
class PlaceDecorationQuest : public Quest {
 public:
  using Quest::Quest;
  void Begin() override;

 protected:
  bool Counts(const std::string& decorationId) const override {
    return decorationId == questData.decorationId;
  }
};

struct QuestFactory {
  // Not begun yet.
  static std::unique_ptr<Quest> GetQuest(const QuestData& questData);
};

}  // namespace game
