#pragma once

#include <chrono>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace load {

using Clock = std::chrono::steady_clock;

// Somebody with a line and an address of their own, who makes one call after the other.
class Caller {
 public:
  struct Call {
    double pause = 0;  // Seconds since the last answer.
    std::string request;
    // Who asks for the time needs no page.
    int expected = 200;
  };

  virtual ~Caller() = default;
  virtual Call Next() = 0;
  virtual void OnAnswer(const std::string& body) = 0;
};

struct Tally {
  // Of the answers, sorted.
  double Percentile(double share) const;

  std::vector<double> milliseconds;
  // What came in place of an answer, and how often.
  std::map<std::string, int> refusals;
};

// Speaks for thousands of callers on one thread, to a server on this machine.
class Callers {
 public:
  explicit Callers(int port);
  ~Callers();

  // The n-th caller of a group sits at 127.<group>.<n / 250>.<n % 250 + 1>; those without a group share one
  // address.
  void Add(std::unique_ptr<Caller> caller, int group, int number, Tally& tally);
  void Run(Clock::duration time);

 private:
  struct Line;

  void Ask(Line& line);
  void Connect(Line& line);
  void Write(Line& line);
  void Read(Line& line);
  void OnEnd(Line& line, const std::string& refusal);
  void Plan(Line& line);
  void HangUp(Line& line);

  int port_, events_;
  std::vector<std::unique_ptr<Line>> lines_;
  std::multimap<Clock::time_point, Line*> plans_;
};

}  // namespace load
