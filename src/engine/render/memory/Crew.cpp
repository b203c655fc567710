/*
 * Spreads numbered jobs over helper threads and the caller, who all draw numbers from one counter
 * under the mutex.
 */
#include "engine/render/memory/Crew.h"

namespace engine {

Crew::Crew(int helpers) {
  for (int i = 0; i < helpers; ++i)
    helpers_.emplace_back([this](const std::stop_token& stop) { Help(stop); });
}

void Crew::Do(int jobs, const std::function<void(int)>& job) {
  Lock lock(mutex_);
  // The pointer suffices, as Do returns only after the last job.
  job_ = &job;
  next_ = 0;
  jobs_ = unfinished_ = jobs;
  hasJobs_.notify_all();
  TakeJobs(lock);
  isDone_.wait(lock, [this] { return unfinished_ == 0; });
}

void Crew::Help(const std::stop_token& stop) {
  Lock lock(mutex_);
  while (hasJobs_.wait(lock, stop, [this] { return next_ < jobs_; })) TakeJobs(lock);
}

void Crew::TakeJobs(Lock& lock) {
  while (next_ < jobs_) {
    const int mine = next_++;
    // Unlocked, so that jobs run side by side.
    lock.unlock();
    (*job_)(mine);
    lock.lock();
    if (--unfinished_ == 0) isDone_.notify_one();
  }
}

}  // namespace engine
