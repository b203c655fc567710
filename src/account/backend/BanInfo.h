#pragma once

#include "engine/data/DateTime.h"

namespace game {

enum class BanType { NONE, BAN_TYPE_TEMPORAL, BAN_TYPE_UNDEFINED };

enum class BanReason {
  BAN_REASON_NONE,
  BAN_REASON_MISBEHAVIOUR,
  BAN_REASON_INAPROPRIATE_LANGUAGE,
  BAN_REASON_HACK,
  BAN_REASON_UNDEFINED
};

// Whether an account is shut out, why and for how long.
struct BanInfo {
  bool banned = false;
  BanType banType = BanType::NONE;
  BanReason banReason = BanReason::BAN_REASON_NONE;
  int banMinutes = 0;
  engine::DateTime banStart;
  engine::TimeSpan remainingTime;
};

}  // namespace game
