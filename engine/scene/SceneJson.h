#pragma once

#include "engine/data/JsonBinder.h"
#include "engine/scene/SceneObject.h"

#include <functional>

// Field tables of components to and from JSON, where references are paths. For .cpp files.

// What an object has besides its components, as a record.
struct ObjectValues {
    explicit ObjectValues(const SceneObject& object);
    void Bind(Binder& binder);
    void GiveTo(SceneObject& object) const;  // all but activity

    std::string s_name, s_tag;
    int i_layer;
    bool b_active;
    Vec3 v3_position, v3_rotation, v3_scale;  // rotation in degrees
};

// A component's fields and whether it is enabled.
struct ComponentValues {
    Component& m_component;
    void Bind(Binder& binder) {
        bool isEnabled = m_component.IsEnabled();
        binder.Field("enabled", isEnabled);
        m_component.SetEnabled(isEnabled);
        m_component.Bind(binder);
    }
};

using FindObject = std::function<SceneObject*(std::string_view path)>;

class SceneWriter : public JsonWriter {
public:
    explicit SceneWriter(std::string root = "") : JsonWriter(JsonNames::Fields), s_root(std::move(root)) {}

protected:
    void Reference(ReferenceAccess& access) override;

private:
    std::string s_root;  // stands before the path
};

// Paths are looked up in this order of forms:
//   "."  "./Label"  "../Other"   from the object that holds the reference
//   "//World/Camera"             from the roots of all loaded scenes
//   everything else              by the given function: from the top of a file
// A reference to a component gets the first fitting one of that object.
class SceneReader : public JsonReader {
public:
    SceneReader(SceneObject& holder, FindObject find)
        : JsonReader(JsonNames::Fields), m_holder(holder), m_find(std::move(find)) {
        ReportUnknownMembers();
    }

protected:
    void Reference(ReferenceAccess& access) override;

private:
    SceneObject* Find(std::string_view path) const;

    SceneObject& m_holder;
    FindObject m_find;
};

// "Houses/3.House.f_height": an object, one of its components or none, and the way to a value.
struct FieldAddress {
    // Throws std::invalid_argument when there is no such object or component.
    static FieldAddress Find(std::string_view text, const FindObject& find);

    JsonValue Read() const;  // throws std::invalid_argument when there is no such field
    std::vector<JsonReader::Problem> Write(const JsonValue& value, const FindObject& find) const;

    SceneObject* m_object = nullptr;
    Component* m_component = nullptr;  // none: the object's own values
    std::vector<std::string> l_fields;
};
