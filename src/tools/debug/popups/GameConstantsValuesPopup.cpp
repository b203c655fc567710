/*
 * Lists the game's tuning constants in a popup and writes the same list to the log. OnStart walks
 * the tables of GameConstants in a fixed order, puts a title before each one, and hands the
 * entries to a lambda that both makes a row and extends a JSON array. That array is logged once,
 * after the last table. Titles and rows are instances of two templates under the same container,
 * so they enter it in the order of the calls.
 */
#include "content/constants/GameConstants.h"
#include "engine/base/Log.h"
#include "engine/canvas/Text.h"
#include "engine/data/Format.h"
#include "engine/objects/World.h"
#include "engine/resources/Template.h"
#include "ui/popups/ClosePopup.h"

namespace game {

// A row of the constants list.
class TextTouple : public engine::Component {
 public:
  void SetData(const std::string& key, const std::string& value) {
    m_textKey->SetText(key);
    m_textValue->SetText(value);
  }

  void Fields(engine::Fields& f) override {
    Component::Fields(f);
    f("m_textKey", m_textKey);
    f("m_textValue", m_textValue);
  }

 private:
  engine::Ref<engine::Text> m_textKey, m_textValue;
};
ENGINE_COMPONENT(TextTouple);

// Every tuning constant as it is when the popup is first opened, on the screen and in the log.
class GameConstantsValuesPopup : public ClosePopup {
 public:
  void Fields(engine::Fields& f) override {
    ClosePopup::Fields(f);
    f("m_rowTemplate", m_rowTemplate);
    f("m_titleTemplate", m_titleTemplate);
    f("m_container", m_container);
  }

 protected:
  void OnStart() override {
    ClosePopup::OnStart();
    engine::Json summary = engine::Json::MakeArray();
    // The integers, strings and floats all convert to FormatValue, so one lambda serves the four
    // loops, and screen and log show the same text. A key "lives" with the text "5" is logged as
    // "lives: 5".
    const auto add = [&](const std::string& key, const engine::FormatValue& value) {
      AddRow(key, value.Text());
      summary.Add(key + ": " + value.Text());
    };

    AddTitle("Integer Values");
    for (const auto& [key, value] : GameConstants::ints) add(key, value);
    AddTitle("String Values");
    for (const auto& [key, value] : GameConstants::strings) add(key, value);
    AddTitle("Float Values");
    for (const auto& [key, value] : GameConstants::floats) add(key, value);
    AddTitle("IAP Resource Values");
    for (const IapResource& pack : GameConstants::CoinpackInfos) add(pack.skuSuffix, pack.ToString());
    engine::Log::Info("Game Constants List: " + summary.Write());
  }

 private:
  void AddTitle(const char* title) {
    engine::Instantiate(m_titleTemplate, m_container.Get()).Get<engine::Text>()->SetText(title);
  }

  void AddRow(const std::string& key, const std::string& value) {
    // The template has to carry a TextTouple, because the row is filled at once, without a check.
    m_toupleList.emplace_back(engine::Instantiate(m_rowTemplate, m_container.Get()).Get<TextTouple>());
    m_toupleList.back()->SetData(key, value);
  }

  std::shared_ptr<engine::Template> m_rowTemplate, m_titleTemplate;
  engine::Ref<engine::GameObject> m_container;
  std::vector<engine::Ref<TextTouple>> m_toupleList;
};
ENGINE_COMPONENT(GameConstantsValuesPopup);

}  // namespace game
