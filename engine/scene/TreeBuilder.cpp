/*
 * Turns parsed JSON into objects in two steps. Build walks the JSON and creates objects and
 * components asleep, while their values and the "set" entries are queued in l_values; nested
 * templates take the same way and share the queue. ReadValues then works through it in order, so a
 * reference may name something that stands later in the file. The queue points into the JSON and
 * the sources, so both must live until ReadValues is through.
 */
#include "engine/scene/TreeBuilder.h"

#include "engine/data/Json.h"
#include "engine/data/Resources.h"
#include "engine/scene/Guard.h"
#include "engine/scene/ObjectPath.h"
#include "engine/scene/Scene.h"

#include <fmt/ranges.h>

#include <unordered_set>

namespace {

constexpr int MAX_TEMPLATE_DEPTH = 32;  // deeper nesting means that a template contains itself

// The properties of an object in a file.
struct ObjectMembers : ObjectValues {
    using ObjectValues::ObjectValues;
    void Bind(Binder& binder) {
        ObjectValues::Bind(binder);
        std::string none;  // members that are read elsewhere
        // Declaring these names makes them known to the reader, which would otherwise take them
        // for unknown fields.
        for (const char* name : {"template", "components", "children", "inside", "set"}) {
            binder.Field(name, none, {.readOnly = true});
        }
    }
};

// Takes the path by value, so the caller's path stays as it is and can be extended again for the
// next sibling.
std::vector<std::string> operator+(std::vector<std::string> path, std::string step) {
    path.push_back(std::move(step));
    return path;
}

const JsonValue* Member(const JsonValue& object, const char* name) {
    const auto found = object.find(name);
    return found == object.end() ? nullptr : &*found;
}

// Returns the component of a class by index. A template may already have created it.
Component* FindOfClass(const SceneObject& object, const ComponentClass& entry, size_t index) {
    for (const auto& component : object.Components()) {
        // The index counts down only on components of the right class. With Sprite, Text, Sprite
        // and index 1, the first Sprite lowers it to 0, Text is passed over and the second Sprite
        // is returned.
        if (component->ClassName() == std::string_view(entry.s_name) && index-- == 0) return component.get();
    }
    return nullptr;
}

}  // namespace

// --- files being loaded

const TreeBuilder::Source& TreeBuilder::AddSource(const Template& file, ObjectFinder find) {
    // Each source has its own allocation, because the queue and callers keep its address while the
    // list grows.
    return *l_sources.emplace_back(std::make_unique<Source>(Source{&file, std::move(find)}));
}

SceneObject& TreeBuilder::BuildTemplate(const Template& file, SceneObject* parent) {
    // The finder is needed before the object exists, so it shares a slot that is filled once Build
    // returns and is null until then. An empty path and "/" both give the top object, and "/Roof"
    // is the same as "Roof".
    auto top = std::make_shared<SceneObject*>();
    const Source& source = AddSource(file, [top](std::string_view path) -> SceneObject* {
        if (path.starts_with('/')) path.remove_prefix(1);
        return path.empty() ? *top : (*top)->Find(path);
    });
    *top = &Build(source, *file.m_content, {}, parent);
    return **top;
}

void TreeBuilder::BuildScene(const Template& file, Scene& scene) {
    const Source& source = AddSource(file, [&scene](std::string_view path) {
        if (path.starts_with('/')) path.remove_prefix(1);
        return FindByPath(scene.Roots(), path, false);
    });
    const JsonValue& objects = file.m_content->at("objects");
    // Without a parent the objects become roots of the current scene, so the caller must have made
    // this scene current. The finder refers to the scene, which has to outlive ReadValues.
    for (size_t i = 0; i < objects.size(); ++i) Build(source, objects[i], {"objects", std::to_string(i)}, nullptr);
}

// --- step one: objects and components

SceneObject& TreeBuilder::Build(const Source& source, const JsonValue& value, const Path& path, SceneObject* parent) {
    if (!value.is_object()) {
        Warn(source, path, "not an object");
        return SceneObject::MakeAsleep("", parent, true);
    }
    SceneObject* object = nullptr;
    const JsonValue* name = Member(value, "template");
    if (name) object = BuildFromTemplate(source, *name, path + "template", parent);
    // If the template is missing or refused, an empty object takes its place, so the object's own
    // members still load.
    if (!object) object = &SceneObject::MakeAsleep("", parent, true);

    // The order matters: own values override those of the template, and "inside" can only find
    // places that the template or "children" has already created.
    ReadOwnValues(source, value, path, *object);
    if (const auto* classes = Member(value, "components"))
        AddComponents(source, *classes, path + "components", *object);
    if (const auto* children = Member(value, "children")) AddChildren(source, *children, path + "children", *object);
    if (const auto* inner = Member(value, "inside")) AddInside(source, *inner, path + "inside", *object);
    if (const auto* changes = Member(value, "set")) NoteChanges(source, *changes, path + "set", *object);
    return *object;
}

SceneObject* TreeBuilder::BuildFromTemplate(const Source& source, const JsonValue& name, const Path& path,
                                            SceneObject* parent) {
    const auto file = name.is_string() ? Resources::Load<Template>(name.get_ref<const std::string&>()) : nullptr;
    // i_depth counts the templates open around this one, not all that were used, so any number may
    // stand side by side. A template that contains itself is cut off at the limit.
    if (!file || file->IsScene() || i_depth >= MAX_TEMPLATE_DEPTH) {
        Warn(source, path, i_depth >= MAX_TEMPLATE_DEPTH ? "the template contains itself" : "template not found");
        return nullptr;
    }
    // Keeps the file alive, since l_values will point into its JSON.
    l_files.push_back(file);
    ++i_depth;
    SceneObject& object = BuildTemplate(*file, parent);
    --i_depth;
    return &object;
}

void TreeBuilder::ReadOwnValues(const Source& source, const JsonValue& value, const Path& path, SceneObject& object) {
    ObjectMembers members(object);
    SceneReader reader(object, source.m_find);
    reader.Read(value, members);
    Warn(source, path, reader.Problems());
    members.ApplyTo(object);
    object.b_isActive = members.b_active;  // no hooks run yet, because the tree isn't awake
}

void TreeBuilder::AddComponents(const Source& source, const JsonValue& classes, const Path& path, SceneObject& object) {
    if (!classes.is_object()) return Warn(source, path, "expected components by class");
    for (const auto& [name, values] : classes.items()) {
        const ComponentClass* entry = ComponentClasses::Find(name);
        if (!entry) {
            Warn(source, path + name, "unknown class");
            continue;
        }
        // A list of two entries stands for components 0 and 1 of the class, an empty list for
        // none.
        const size_t count = values.is_array() ? values.size() : 1;  // a list means several components of one class
        for (size_t i = 0; i < count; ++i) {
            // Reusing the template's component lets a file override it. If the template sets
            // f_height to 80 and the file using it to 120, both entries are queued for the same
            // component, the template's first, and 120 remains.
            Component* component = FindOfClass(object, *entry, i);
            if (!component) component = &object.AddAsleep(*entry);
            const Path place = values.is_array() ? path + name + std::to_string(i) : path + name;
            l_values.push_back({&source, place, values.is_array() ? &values[i] : &values, &object, component, {}});
        }
    }
}

void TreeBuilder::AddChildren(const Source& source, const JsonValue& children, const Path& path, SceneObject& object) {
    if (!children.is_array()) return Warn(source, path, "not a list of objects");
    for (size_t i = 0; i < children.size(); ++i) Build(source, children[i], path + std::to_string(i), &object);
}

void TreeBuilder::AddInside(const Source& source, const JsonValue& lists, const Path& path, SceneObject& object) {
    if (!lists.is_object()) return Warn(source, path, "expected lists of objects by path");
    for (const auto& [place, children] : lists.items()) {
        // The path is relative to this object, so children can be added deep inside a template.
        SceneObject* parent = object.Find(place);
        if (parent)
            AddChildren(source, children, path + place, *parent);
        else
            Warn(source, path + place, "object not found");
    }
}

void TreeBuilder::NoteChanges(const Source& source, const JsonValue& changes, const Path& path, SceneObject& object) {
    if (!changes.is_object()) return Warn(source, path, "expected values by path");
    for (const auto& [address, value] : changes.items()) {
        // The null component marks an entry whose target is found by address in ReadValues. It is
        // queued after the components built so far, so its value overrides theirs.
        l_values.push_back({&source, path + address, &value, &object, nullptr, address});
    }
}

// --- step two: values

void TreeBuilder::ReadValues() {
    std::vector<Ref<Component>> changed;
    std::unordered_set<const Component*> seen;
    // Notes each component once, in the order of its first values, however many entries change it.
    // Null is passed over, for an address that leads to no component.
    const auto note = [&](Component* component) {
        if (component && seen.insert(component).second) changed.push_back(component);
    };
    for (const Values& values : l_values) {
        const Source& source = *values.m_source;
        if (values.m_component) {
            SceneReader reader(*values.m_object, source.m_find);
            ComponentValues record{*values.m_component};
            reader.Read(*values.m_values, record);
            Warn(source, values.l_path, reader.Problems());
            note(values.m_component);
            continue;
        }
        // Addresses start at the object that has the "set", whereas references within the value
        // are looked up from the file's own top by m_find.
        const auto find = [&values](std::string_view path) {
            return path.empty() ? values.m_object : values.m_object->Find(path);
        };
        try {
            const FieldAddress address = FieldAddress::Find(values.s_address, find);
            std::vector<JsonReader::Problem> problems = address.Write(*values.m_values, source.m_find);
            for (JsonReader::Problem& problem : problems)
                problem.l_path.clear();  // the address already contains the path
            Warn(source, values.l_path, problems);
            // Reached only if the address was found. Otherwise the exception leads to a warning
            // and the next entry is read.
            note(address.m_component);
        } catch (const std::invalid_argument& error) {
            Warn(source, values.l_path, error.what());
        }
    }
    // The hooks wait until all values are in, so none sees another component half filled. One hook
    // may destroy a component further down the list, so each reference is checked first.
    for (const Ref<Component>& held : changed) {
        Component* component = held.Get();
        if (component) RunGuarded(*component, "OnFieldsChanged", [component] { component->OnFieldsChanged(); });
    }
}

// --- warnings

void TreeBuilder::Warn(const Source& source, const Path& path, std::string_view problem) {
    // The line is looked up in the text by the path. The steps "children", "0", "name" are shown
    // as 'children/0/name'.
    Log::Warning("scenes: {}:{}: '{}': {}", source.m_file->s_file, Json::LineOf(source.m_file->s_text, path),
                 fmt::join(path, "/"), problem);
}

void TreeBuilder::Warn(const Source& source, const Path& path, const std::vector<JsonReader::Problem>& problems) {
    for (const JsonReader::Problem& problem : problems) {
        Path whole = path;
        // A problem's path starts at the value that was read. For "f_height" in components/House
        // the joined path is components/House/f_height, which leads to the exact line.
        whole.insert(whole.end(), problem.l_path.begin(), problem.l_path.end());
        Warn(source, whole, problem.s_text);
    }
}
