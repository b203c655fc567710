/*
 * Remembers the id of the thread that made the manager, and compares the caller's id with it to
 * run work at once or queue it for the engine's main thread. OnDestroy clears the id, which turns
 * handing over off again.
 */
#include "startup/ThreadManager.h"

#include <atomic>
#include <thread>

#include "engine/base/MainThread.h"
#include "engine/objects/World.h"

namespace game {
namespace {

// No thread's while there is no manager.
std::atomic<std::thread::id> mainThread;

bool HasManager() {
  return mainThread.load() != std::thread::id();
}

}  // namespace

void ThreadManager::CreateInstance() {
  if (!HasManager()) engine::KeepAcrossScenes(engine::NewObject<ThreadManager>("ThreadManager").Object());
}

void ThreadManager::OnCreate() {
  mainThread = std::this_thread::get_id();
}

void ThreadManager::OnDestroy() {
  mainThread = std::thread::id();
}

bool ThreadManager::EngineThreadIsActive() {
  // A running thread never has the empty id, so this is false while there is no manager.
  return mainThread.load() == std::this_thread::get_id();
}

void ThreadManager::RunOnEngineThread(std::function<void()> action) {
  if (!action || !HasManager()) return;
  if (EngineThreadIsActive()) return action();
  engine::RunOnMainThread(std::move(action));
}

void ThreadManager::ProcessActions() {
  if (EngineThreadIsActive()) engine::RunMainThreadWork();
}

}  // namespace game
