#pragma once

#include <functional>

namespace engine {

// Hands work to the main thread, from any thread: it runs at the start of the next frame, in the order given.
void RunOnMainThread(std::function<void()> work);

// Runs what is waiting; the frame loop calls it.
void RunMainThreadWork();
// Forgets what is waiting.
void DropMainThreadWork();

}  // namespace engine
