#include <benchmark/benchmark.h>

#include <chrono>
#include <ctime>
#include <filesystem>
#include <thread>

#include "online/Hosts.h"
#include "online/server/Server.h"

using namespace online;

namespace {

// What the game's start waits for; the database is opened later, on the server's thread.
void EmbeddedServerListens(benchmark::State& state) {
  for (auto _ : state) {
    EmbeddedServer();
    state.PauseTiming();
    StopEmbeddedServer();
    state.ResumeTiming();
  }
}
BENCHMARK(EmbeddedServerListens)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(50);

// Until it could answer a sign-in: at the very first start, which makes the tables, and at a later one.
void EmbeddedServerIsReady(benchmark::State& state, bool isFirstStart) {
  EmbeddedServer().Prepare();
  const std::string folder = EmbeddedServer().Folder();
  for (auto _ : state) {
    state.PauseTiming();
    StopEmbeddedServer();
    if (isFirstStart) std::filesystem::remove_all(folder);
    state.ResumeTiming();
    EmbeddedServer().Prepare();
  }
  StopEmbeddedServer();
}
BENCHMARK_CAPTURE(EmbeddedServerIsReady, first, true)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->Iterations(20);
BENCHMARK_CAPTURE(EmbeddedServerIsReady, later, false)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->Iterations(20);

double ProcessorMilliseconds(clockid_t clock) {
  timespec time{};
  clock_gettime(clock, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// No frame calls the server, so all that it could cost one is the processor time of its own threads.
void EmbeddedServerBesideAFrame(benchmark::State& state) {
  auto ofOtherThreads = [] {
    return ProcessorMilliseconds(CLOCK_PROCESS_CPUTIME_ID) - ProcessorMilliseconds(CLOCK_THREAD_CPUTIME_ID);
  };
  EmbeddedServer().Prepare();
  const double before = ofOtherThreads();
  for (auto _ : state) std::this_thread::sleep_for(std::chrono::microseconds(16'667));
  state.counters["server_ms"] = {ofOtherThreads() - before, benchmark::Counter::kAvgIterations};
  StopEmbeddedServer();
}
BENCHMARK(EmbeddedServerBesideAFrame)->Unit(benchmark::kMillisecond)->Iterations(60);

}  // namespace
