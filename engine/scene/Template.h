#pragma once

#include <nlohmann/json_fwd.hpp>

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

class Scene;
class SceneObject;

// Objects with components and values, as a JSON file (comments allowed). A template contains one object with everything
// below it; a scene ("scenes/NAME.json") contains a list of them.
//
//   SceneObject* house = Template::MakeFrom("templates/House", &street);
//
//   {   // templates/House.json
//       "name": "House", "position": [0, 40],
//       "components": {"House": {"f_height": 80, "roof": "Roof"}},
//       "children": [{"name": "Roof", "components": {"SpriteRenderer": {"sprite": "houses/roof"}}}]
//   }
//
// References are paths within the file. In a template, "Roof" is a child of its object and "/" the object itself; in a
// scene, "Street/House/Roof" starts with a root. "./Label" and "../Other" are relative to the object with the
// reference, "//World/Camera" starts at the roots of all loaded scenes. See assets/README.md for more.
//
// Errors (unknown classes and fields, wrong types, missing references) are logged with file and line, and the value
// keeps its default. The rest is still loaded.
class Template {
public:
    // Hooks run when the whole tree exists, unless it is created inactive.
    SceneObject& Make(SceneObject* parent = nullptr, bool active = true) const;
    // Returns null after logging an error if the file doesn't exist.
    static SceneObject* MakeFrom(std::string_view path, SceneObject* parent = nullptr, bool active = true);

    // The reader for Resources::Load<Template>(path).
    static std::shared_ptr<const Template> Read(const std::filesystem::path& file);

private:
    friend class TreeBuilder;
    friend class Scenes;
    bool IsScene() const;
    // Adds the objects to the current scene without running hooks.
    void FillScene(Scene& scene) const;

    std::string s_file;
    std::string s_text;  // to find line numbers for warnings
    std::shared_ptr<const nlohmann::ordered_json> m_content;
};
