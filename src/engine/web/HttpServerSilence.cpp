/*
 * Suspends connections until End resumes them all; from then on Hold refuses, and the lock keeps a
 * late one from being left suspended.
 */
#include "engine/web/HttpServerSilence.h"

#include <microhttpd.h>

namespace engine {

bool HttpServerSilence::Hold(MHD_Connection* connection) {
  std::lock_guard guard(lock_);
  if (isOver_) return false;
  MHD_suspend_connection(connection);
  held_.push_back(connection);
  return true;
}

void HttpServerSilence::End() {
  std::lock_guard guard(lock_);
  isOver_ = true;
  for (MHD_Connection* connection : held_) MHD_resume_connection(connection);
  held_.clear();
}

}  // namespace engine
