#pragma once

#include <map>

namespace shooter {

class BubbleShooter;

// A step that the game adds to a shooter.
class IProcessor {
 public:
  virtual ~IProcessor() = default;
  virtual float Priority() const = 0;
};

class IProcessorManager {
 public:
  virtual ~IProcessorManager() = default;
  // In place of one with the same priority.
  virtual void RegisterProcessor(IProcessor* processor) = 0;
  virtual void UnregisterProcessor(IProcessor* processor) = 0;
};

// Keeps the processors of one shooter in order. It doesn't own them: each unregisters before it goes.
class BubbleShooterProcessorManager : public IProcessorManager {
 public:
  explicit BubbleShooterProcessorManager(BubbleShooter* parent) : parent_(parent) {}

  void RegisterProcessor(IProcessor* processor) override;
  void UnregisterProcessor(IProcessor* processor) override;

  BubbleShooter* Parent() const { return parent_; }
  // By priority, the lowest first.
  const std::map<float, IProcessor*>& Processors() const { return processors_; }

 private:
  BubbleShooter* parent_;
  std::map<float, IProcessor*> processors_;
};

}  // namespace shooter
