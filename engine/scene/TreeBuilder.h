#pragma once

#include "engine/scene/SceneJson.h"
#include "engine/scene/Template.h"

// Makes objects from files in two steps: first all objects and components, then their values, so that
// references find what stands further down. Hooks run afterwards, by whoever wakes the tree.
class TreeBuilder {
public:
    SceneObject& BuildTemplate(const Template& file, SceneObject* parent);
    void BuildScene(const Template& file, Scene& scene);
    void ReadValues();

private:
    using Path = std::vector<std::string>;  // of a member in its file

    // A file in use: where its references begin. The scene or template outlives the building.
    struct Source {
        const Template* m_file;
        FindObject m_find;
    };
    // Read when the whole tree stands.
    struct Values {
        const Source* m_source;
        Path l_path;
        const JsonValue* m_values;
        SceneObject* m_object;
        Component* m_component = nullptr;  // none: a value by address
        std::string s_address;
    };

    const Source& Use(const Template& file, FindObject find);
    SceneObject& Build(const Source& source, const JsonValue& value, const Path& path, SceneObject* parent);
    SceneObject* BuildFromTemplate(const Source& source, const JsonValue& name, const Path& path, SceneObject* parent);
    void ReadOwnValues(const Source& source, const JsonValue& value, const Path& path, SceneObject& object);
    void AddComponents(const Source& source, const JsonValue& classes, const Path& path, SceneObject& object);
    void AddChildren(const Source& source, const JsonValue& children, const Path& path, SceneObject& object);
    void AddInside(const Source& source, const JsonValue& lists, const Path& path, SceneObject& object);
    void NoteChanges(const Source& source, const JsonValue& changes, const Path& path, SceneObject& object);

    static void Warn(const Source& source, const Path& path, std::string_view problem);
    static void Warn(const Source& source, const Path& path, const std::vector<JsonReader::Problem>& problems);

    std::vector<std::unique_ptr<Source>> l_sources;
    std::vector<std::shared_ptr<const Template>> l_files;
    std::vector<Values> l_values;
    int i_depth = 0;  // of templates within templates
};
