#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/objects/Component.h"

namespace engine {
class CanvasGroup;
class RectTransform;
class ScrollView;
class StateGraph;
class Template;
class Text;
}  // namespace engine

namespace game {

class CollectionSpecialSale;
class PageButtonHorizontalScroll;
class WardrobePreviewController;

// The pane in which characters try on, buy and wear costumes: a carousel chooses the character, a list the
// costume. It is shown by activating it, SetData, Init and ResetVuvavedScroll.
class WardrobePaneView : public engine::Component {
 public:
  static constexpr const char* DEFAULTWUMPLE = "Zinnet";

  // Where the buy button is, and the id of the text that tells which currency is short.
  engine::Event<engine::Vec3, const std::string&> NotEnoughWumpleberriesEvent;
  // As the other panes have them; this one has no occasion to raise them.
  engine::Event<> TabClickedEvent;
  engine::Event<> PaneLoadedEvent;

  void SetData(engine::StateGraph* collectionFsm);
  void Init();
  // To the first character.
  void ResetVuvavedScroll();
  void HidePane();
  void ChangeWumplePane(const std::string& newWumple);

  void Fields(engine::Fields& f) override;

 protected:
  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void InstantiateAllCostumes();
  void DestroyElements();
  void OnCostumeClicked(const std::string& costumeId);
  void Rebuild(const std::string& /*what*/) { Init(); }
  void OnBuyNotEnought(engine::Vec3 position, const std::string& key);
  void OnPageChanged(int index);

  engine::Ref<engine::CanvasGroup> m_wardrobePaneCG;
  engine::Ref<engine::GameObject> m_scrollParent;
  engine::Ref<engine::ScrollView> scrollRect;
  engine::Ref<WardrobePreviewController> m_previewController;
  std::shared_ptr<engine::Template> m_costumeElement;
  engine::Ref<PageButtonHorizontalScroll> m_vuvavedScroll;
  engine::Ref<engine::Text> m_wumpleTitle;
  std::vector<std::string> m_wumpleIds;  // One for each page of the carousel.
  engine::Ref<CollectionSpecialSale> m_collectionSaleItem;
  engine::Ref<engine::RectTransform> m_body;  // All of the pane below the sale.

  engine::Ref<engine::StateGraph> m_collectionFsm;
  std::string _selectedWumple;
  std::vector<engine::Ref<engine::GameObject>> _costumesElementList;
};

}  // namespace game
