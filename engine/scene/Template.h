#pragma once

#include <nlohmann/json_fwd.hpp>

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>

class Scene;
class SceneObject;

// A file of objects with their components and values: JSON, comments allowed. A template holds one
// object with everything below it, a scene ("scenes/NAME.json") a list of them.
//
//   SceneObject* house = Template::MakeFrom("templates/House", &street);
//
//   {   // templates/House.json
//       "name": "House", "position": [0, 40],
//       "components": {"House": {"f_height": 80, "roof": "Roof"}},
//       "children": [{"name": "Roof", "components": {"SpriteRenderer": {"sprite": "houses/roof"}}}]
//   }
//
// References are paths from the top of their own file: in a template "Roof" is a child of its object
// and "/" the object itself, in a scene "Street/House/Roof" begins with a root. "./Label" and
// "../Other" begin at the object that holds the reference, "//World/Camera" at the roots of all loaded
// scenes. assets/README.md tells the rest.
//
// What a file gets wrong (unknown classes and fields, wrong kinds, references to nothing) is reported
// with file and line and left at its default; the rest is there.
class Template {
public:
    // All hooks run when the whole tree stands. Switched off: none do.
    SceneObject& Make(SceneObject* parent = nullptr, bool active = true) const;
    // None, with one log line, when there is no such file.
    static SceneObject* MakeFrom(std::string_view path, SceneObject* parent = nullptr, bool active = true);

    // For Resources::Load<Template>(path).
    static std::shared_ptr<const Template> Read(const std::filesystem::path& file);

private:
    friend class TreeBuilder;
    friend class Scenes;
    bool IsScene() const;
    // Into the scene in force, without hooks.
    void MakeScene(Scene& scene) const;

    std::string s_file;
    std::string s_text;  // for the lines of warnings
    std::shared_ptr<const nlohmann::ordered_json> m_content;
};
