#pragma once

#include <functional>

#include "account/backend/Registry.h"
#include "engine/base/Ref.h"
#include "online/backend/BackendError.h"
#include "online/backend/BackendRecords.h"

namespace game {

// Either may be empty.
template <class Answer>
using OnAnswer = std::function<void(const Answer&)>;
using OnFailed = OnAnswer<online::BackendError>;

// The lower layer on the back-end's client: an operation makes one call, and hands on its answer or its error
// as they came. `FabExecuter::Get<FabAzure>()`.
class FabExecuter : public engine::Trackable, public Registry<FabExecuter> {};

}  // namespace game
