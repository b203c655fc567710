/*
 * Makes one cell from a template for each icon or booster of a table. The booster variant shares
 * the making of cells, names each after its booster type and later finds it by that name to write
 * the texts. The cells therefore come first; the texts follow at start and again whenever the
 * constants have loaded or the language has changed.
 */
#include "content/constants/GameConstants.h"
#include "content/tables/BoosterDatabase.h"
#include "content/tables/IconDatabase.h"
#include "engine/canvas/ImageView.h"
#include "engine/canvas/Text.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "foundation/texts/Localization.h"

namespace game {
namespace {

void Write(engine::GameObject& cell, std::string_view child, const std::string& text) {
  cell.Find(child)->Get<engine::Text>()->SetText(text);
}

}  // namespace

// Fills the layout on its object with every icon of the table.
class IconShow : public engine::Component {
 public:
  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("icons", icons);
    f("cell", cell);
  }

 protected:
  void OnCreate() override {
    for (const IconData& icon : icons->icons) Write(AddCell(icon.id), "Caption", icon.id);
  }
  // The id is both the object's name and the key of its picture, so a booster's picture is looked
  // up under the name of its type.
  engine::GameObject& AddCell(const std::string& iconId) {
    engine::GameObject& added = engine::Instantiate(cell, &Object());
    added.SetName(iconId);
    added.Find("Icon")->Get<engine::ImageView>()->SetSprite(icons->GetIcon(iconId));
    return added;
  }

 private:
  std::shared_ptr<IconDatabase> icons;
  std::shared_ptr<engine::Template> cell;
};
ENGINE_COMPONENT(IconShow);

// The same with every booster, as the store would offer it now.
class BoosterShow : public IconShow {
 public:
  void Fields(engine::Fields& f) override {
    IconShow::Fields(f);
    f("boosters", boosters);
  }

 protected:
  // Doesn't call the base version, which would add a cell for each icon as well.
  void OnCreate() override {
    for (const BoosterData& booster : boosters->boosters) AddCell(engine::EnumName(booster.boosterType));
    GameConstants::ConstantsLoadedEvent.Add(this, &BoosterShow::Refresh);
    Localization::LanguageChangeEvent.Add(this, &BoosterShow::Refresh);
  }
  void OnStart() override { Refresh(); }

 private:
  void Refresh() {
    for (const BoosterData& booster : boosters->boosters) {
      const BoosterType type = booster.boosterType;
      engine::GameObject& row = *Object().Find(engine::EnumName(type));
      Write(row, "Name", boosters->GetLocalizedName(type));
      Write(row, "Description", boosters->GetLocalizedDescription(type));
      Write(row, "Level", "after level " + std::to_string(boosters->GetRequiredLevelToComplete(type)));
      // Until the constants are there the price keeps the template's text; ConstantsLoadedEvent
      // then brings Refresh back to fill it in.
      if (GameConstants::ConstantsLoaded())
        Write(row, "Price", Localization::ConvertInt(boosters->GetCoinCost(type)));
    }
  }

  std::shared_ptr<BoosterDatabase> boosters;
};
ENGINE_COMPONENT(BoosterShow);

}  // namespace game
