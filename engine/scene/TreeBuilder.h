#pragma once

#include "engine/scene/SceneJson.h"
#include "engine/scene/Template.h"

// Creates objects from files in two steps: first all objects and components, then their values, so that references can
// point forward. The caller wakes the tree afterwards, which runs the hooks.
class TreeBuilder {
public:
    SceneObject& BuildTemplate(const Template& file, SceneObject* parent);
    void BuildScene(const Template& file, Scene& scene);
    void ReadValues();

private:
    using Path = std::vector<std::string>;  // path of a member in its file

    // A file being loaded, with the root for its references. The scene or template must outlive the builder.
    struct Source {
        const Template* m_file;
        ObjectFinder m_find;
    };
    // Values to set when the whole tree exists.
    struct Values {
        const Source* m_source;
        Path l_path;
        const JsonValue* m_values;
        SceneObject* m_object;
        Component* m_component = nullptr;  // null: a value given by address
        std::string s_address;
    };

    const Source& AddSource(const Template& file, ObjectFinder find);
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
    int i_depth = 0;  // of nested templates
};
