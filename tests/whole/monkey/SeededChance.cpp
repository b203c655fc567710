#include "whole/monkey/SeededChance.h"

// The newer way to replace the generator is a whole provider.
#define OPENSSL_SUPPRESS_DEPRECATED
#include <openssl/rand.h>

#include <mutex>
#include <thread>

#include "engine/data/Random.h"

namespace game {
namespace {

std::mutex lock;
std::thread::id gameThread;
// The game has a row of its own, which no other thread can shift by being early or late.
engine::Random ofGame(0), ofOthers(0);

int Fill(unsigned char* bytes, int count) {
  const std::lock_guard guard(lock);
  engine::Random& source = std::this_thread::get_id() == gameThread ? ofGame : ofOthers;
  for (int i = 0; i < count; ++i) bytes[i] = static_cast<unsigned char>(source.Int(0, 256));
  return 1;
}

const RAND_METHOD kSeeded{.bytes = Fill, .pseudorand = Fill, .status = [] { return 1; }};

}  // namespace

SeededChance::SeededChance(std::uint64_t seed) {
  {
    const std::lock_guard guard(lock);
    gameThread = std::this_thread::get_id();
    ofGame.Seed(seed << 32);
    ofOthers.Seed(~seed);
  }
  RAND_set_rand_method(&kSeeded);
  // An earlier test of this program may have drawn from it.
  engine::Random::Shared().Seed(seed);
}

SeededChance::~SeededChance() {
  RAND_set_rand_method(nullptr);
}

}  // namespace game
