#pragma once

#include "engine/data/JsonBinder.h"
#include "engine/scene/SceneObject.h"

#include <functional>

// Converts the fields of components to JSON and back, with references as paths. Include only in .cpp files.

// The properties of an object itself, without its components.
struct ObjectValues {
    explicit ObjectValues(const SceneObject& object);
    void Bind(Binder& binder);
    void ApplyTo(SceneObject& object) const;  // everything except activity

    std::string s_name, s_tag;
    int i_layer;
    bool b_active;
    Vec3 v3_position, v3_rotation, v3_scale;  // rotation in degrees
};

// The fields of a component and its enabled flag.
struct ComponentValues {
    Component& m_component;
    void Bind(Binder& binder) {
        bool isEnabled = m_component.IsEnabled();
        binder.Field("enabled", isEnabled);
        m_component.SetEnabled(isEnabled);
        m_component.Bind(binder);
    }
};

using ObjectFinder = std::function<SceneObject*(std::string_view path)>;

class SceneWriter : public JsonWriter {
public:
    explicit SceneWriter(std::string root = "") : JsonWriter(JsonNames::Fields), s_pathPrefix(std::move(root)) {}

protected:
    void Reference(ReferenceAccess& access) override;

private:
    std::string s_pathPrefix;
};

// Paths of references:
//   "."  "./Label"  "../Other"   relative to the object with the reference
//   "//World/Camera"             from the roots of all loaded scenes
//   anything else                resolved by the given function, usually from the top of the file
// A reference to a component uses the first matching component of that object.
class SceneReader : public JsonReader {
public:
    SceneReader(SceneObject& holder, ObjectFinder find)
        : JsonReader(JsonNames::Fields), m_holder(holder), m_find(std::move(find)) {
        ReportUnknownMembers();
    }

protected:
    void Reference(ReferenceAccess& access) override;

private:
    SceneObject* Find(std::string_view path) const;

    SceneObject& m_holder;
    ObjectFinder m_find;
};

// An address such as "Houses/3.House.f_height": an object, optionally one of its components, and the path of a value.
struct FieldAddress {
    // Throws std::invalid_argument if the object or component doesn't exist.
    static FieldAddress Find(std::string_view text, const ObjectFinder& find);

    JsonValue Read() const;  // throws std::invalid_argument if the field doesn't exist
    std::vector<JsonReader::Problem> Write(const JsonValue& value, const ObjectFinder& find) const;

    SceneObject* m_object = nullptr;
    Component* m_component = nullptr;  // null: a property of the object itself
    std::vector<std::string> l_fields;
};
