/*
 * Checks each frame against a deadline that moves: with 5 seconds and a question last seen at
 * second 30, it ends at about second 35.
 */
#include "store/purchases/StoreSilence.h"

#include "engine/objects/Component.h"
#include "engine/objects/Time.h"
#include "online/store/PlatformStore.h"

namespace game {

engine::Routine StoreSilence(double seconds) {
  for (double end = engine::Time::Now() + seconds; engine::Time::Now() < end;) {
    co_await engine::NextFrame();
    if (online::PlatformStore::Instance().IsAsking()) end = engine::Time::Now() + seconds;
  }
}

}  // namespace game
