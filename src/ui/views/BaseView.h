#pragma once

#include <string>

#include "engine/objects/Component.h"
#include "ui/views/IView.h"
#include "ui/views/IViewModel.h"

namespace game {

// Draws itself whole when it gets another view-model, and one property whenever that changes.
template <class T>
class BaseView : public engine::Component, public IView<T> {
 public:
  T* ViewModel() const { return _mViewModel.Get(); }
  void SetViewModel(T* value) override {
    if (_mViewModel == value) return;
    UnbindFromView(ViewModel());
    _mViewModel = value;
    BindToView(value);
    RefreshView();
  }

 protected:
  // Both may get null. An override calls its base.
  virtual void BindToView(T* viewModel) {
    if (viewModel) viewModel->PropertyChanged.Add(this, &BaseView::HandleViewModelPropertyChanged);
  }
  virtual void UnbindFromView(T* viewModel) {
    if (viewModel) viewModel->PropertyChanged.Remove(this, &BaseView::HandleViewModelPropertyChanged);
  }
  // There may be no view-model.
  virtual void RefreshView() = 0;
  virtual void RefreshProperty(const std::string& key) = 0;

 private:
  void HandleViewModelPropertyChanged(IViewModel&, const std::string& key) { RefreshProperty(key); }

  engine::Ref<T> _mViewModel;
};

}  // namespace game
