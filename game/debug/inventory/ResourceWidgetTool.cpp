/*
 * Walks the templates folder of each resource root and loads every .json file in it as a Template,
 * counting the successful loads.
 */
#include "game/debug/inventory/ResourceWidgetTool.h"

#include "engine/data/Binder.h"
#include "engine/data/Resources.h"
#include "engine/scene/Template.h"

#include <filesystem>

REGISTER_COMPONENT(ResourceWidgetTool);

void ResourceWidgetTool::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Method("LoadAll", this, &ResourceWidgetTool::LoadAll);
}

int ResourceWidgetTool::LoadAll() {
    int count = 0;
    for (const std::filesystem::path& root : Resources::Roots()) {
        const std::filesystem::path folder = root / "templates";
        // The iterator would throw if a root had no such folder.
        if (!std::filesystem::is_directory(folder)) continue;
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            if (file.path().extension() != ".json") continue;
            // Names are relative to the root and have no extension: templates/ui/Tile.json is
            // loaded as "templates/ui/Tile", with forward slashes on every platform.
            const std::filesystem::path path = file.path().lexically_relative(root);
            count += Resources::Load<Template>((path.parent_path() / path.stem()).generic_string()) ? 1 : 0;
        }
    }
    return count;
}
