#pragma once

#include <functional>
#include <string>

#include "ui/views/MonoViewModel.h"

namespace game {

class PlacematViewModel;

// What the village asks of its backdrop. Each request brings what to call when it is done; that may be empty.
class ICollectionViewModel : public virtual IViewModel {
 public:
  using Callback = std::function<void()>;

  // With the location's id, and whether it is wanted within the call.
  engine::Event<const std::string&, bool, const Callback&> NewBackgroundAction;
  engine::Event<const Callback&> FadeToBlackRequested;
  engine::Event<const Callback&> FadeFromBlackRequested;
};

// Lets the village's graph change the location behind a black screen. Without a view nothing is waited for.
class CollectionViewModel : public MonoViewModel, public ICollectionViewModel {
 public:
  void ChangeBackground(const std::string& newBackgroundId);
  // Also takes the placemat to that location.
  engine::Routine ChangeBackgroundRoutine(std::string newBackgroundId);
  engine::Routine FadeToBlackRoutine();
  engine::Routine FadeFromBlackRoutine();

  void Fields(engine::Fields& f) override;

  engine::Ref<PlacematViewModel> m_placematViewModel;
};

}  // namespace game
