#pragma once

namespace game {

// Shows what a view-model of one kind holds.
template <class T>
class IView {
 public:
  virtual ~IView() = default;
  // Null for none.
  virtual void SetViewModel(T* viewModel) = 0;
};

}  // namespace game
