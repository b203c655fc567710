#include <benchmark/benchmark.h>

#include <algorithm>
#include <map>
#include <sstream>

#include "VeteranSession.h"
#include "engine/render/Painter.h"
#include "ui/popups/NewPopupService.h"

namespace game {
namespace {

// Opens a popup for the first time and answers the processor time of each frame, from the one that reads and
// makes it until all its pictures are there.
std::vector<double> FirstFrames(VeteranSession& session, const std::string& key) {
  constexpr std::size_t kFrames = 60;
  constexpr std::chrono::milliseconds kReadingPictures(100);
  IPopupService& popups = *NewPopupService::Instance();
  std::vector<double> frames;
  while (frames.size() < kFrames) {
    if (frames.size() == 1) std::this_thread::sleep_for(kReadingPictures);
    Cost frame = Cost::Of([&] {
      if (frames.empty()) popups.OpenAndCloseOthers(popups.GetPopup<IPopup>(key));
      session.Play().Frames();
    });
    frame.Add(session.Draw());
    frames.push_back(frame.processor);
  }
  session.Frames(60, [&] { popups.CloseAllPopups(); });
  return frames;
}

// "Key 3.1, Key 2.8, Key 2.7", in milliseconds.
std::string Slowest(std::vector<std::pair<double, std::string>> seconds) {
  std::ranges::sort(seconds, std::greater());
  std::ostringstream text;
  text.precision(3);
  for (std::size_t i = 0; i < 5; ++i)
    text << (i > 0 ? ", " : "") << seconds[i].second << ' ' << 1000 * seconds[i].first;
  return text.str();
}

// Every popup for the first time, as its template has it, in logic and software drawing. No frame may take
// 16 ms. The label names the slowest. Sessions are alike, frame by frame: of each frame the shortest time
// counts, since other programs disturb some.
void WholeGamePopups(benchmark::State& state) {
  std::map<std::string, std::vector<double>> popups;
  for (auto _ : state) {
    VeteranSession session;
    session.Draw();
    // As in a window.
    engine::Painter::Latest()->LeaveOutLatePictures();
    for (const std::string& key : NewPopupService::Instance()->GetKeys()) {
      const std::vector<double> frames = FirstFrames(session, key);
      auto [known, isNew] = popups.try_emplace(key, frames);
      if (!isNew) std::ranges::transform(frames, known->second, known->second.begin(), std::ranges::min);
    }
  }
  std::vector<std::pair<double, std::string>> longest;
  for (const auto& [key, frames] : popups) longest.emplace_back(std::ranges::max(frames), key);
  state.counters["longest_frame_cpu_ms"] = 1000 * std::ranges::max(longest).first;
  state.counters["popups"] = static_cast<double>(popups.size());
  state.SetLabel(Slowest(longest));
}
BENCHMARK(WholeGamePopups)->Unit(benchmark::kSecond)->Iterations(3);

}  // namespace
}  // namespace game
