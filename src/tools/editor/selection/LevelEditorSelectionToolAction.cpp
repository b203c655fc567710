#include "engine/graphs/GraphAction.h"

namespace game {

// Stands for the selection tool in the editor's graph. The tool's work is done by its views.
class LevelEditorSelectionToolAction : public engine::GraphAction {};

ENGINE_GRAPH_ACTION(LevelEditorSelectionToolAction);

}  // namespace game
