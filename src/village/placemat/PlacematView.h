#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/views/BaseView.h"
#include "village/placemat/PlacematViewModel.h"

namespace engine {
class Template;
}

namespace game {

class CollectionHudHider;
class PlacematNpcView;

// Draws the mat: one view for each item, those lower down in front.
class PlacematView : public BaseView<IPlacematViewModel> {
 public:
  // For the character with that id, who has reason to celebrate.
  static inline engine::Event<const std::string&> PartyEvent;

  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnLateUpdate() override;
  void RefreshView() override { RefreshNpcs(); }
  void RefreshProperty(const std::string& key) override;

 private:
  struct Shown {
    engine::Ref<PlacematNpcViewModel> item;
    engine::Ref<PlacematNpcView> view;
  };

  void PartyInTheVillage();
  void PartyWumple(const std::string& npcId);
  void RefreshNpcs();
  bool IsUpToDate() const;
  void RemoveOldNpcViews();
  void AddNewNpcsViews();
  void AddView(PlacematNpcViewModel& item);
  void ReorderNpcTransform();

  engine::Ref<PlacematViewModel> m_placematViewModel;
  std::shared_ptr<engine::Template> m_npcViewTemplate;
  engine::Ref<engine::GameObject> m_npcsParent;

  std::vector<Shown> m_placematNpcViews;
  engine::Ref<CollectionHudHider> hub_;
};

}  // namespace game
