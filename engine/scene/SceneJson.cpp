/*
 * Converts properties, component fields and references to JSON and back, and reads or changes
 * single values by a dotted address. One Bind per type serves both directions. The two Reference
 * methods are counterparts: a suffix such as ".TweenAlpha#2" that the writer adds is resolved by
 * the reader through FindComponent. FieldAddress::Find locates the object and component first;
 * Read and Write then go through the same writer and reader.
 */
#include "engine/scene/SceneJson.h"

#include "engine/scene/ObjectPath.h"

// --- properties of an object

ObjectValues::ObjectValues(const SceneObject& object)
    : s_name(object.Name()),
      s_tag(object.Tag()),
      i_layer(object.Layer()),
      b_active(object.IsActiveSelf()),
      v3_position(object.LocalPosition()),
      v3_rotation(object.LocalEuler()),
      v3_scale(object.LocalScale()) {}

// These names are also what FieldAddress::Find accepts after an object, so renaming one changes
// the addresses as well as the JSON.
void ObjectValues::Bind(Binder& binder) {
    binder.Field("name", s_name);
    binder.Field("tag", s_tag);
    binder.Field("layer", i_layer);
    binder.Field("active", b_active);
    binder.Field("position", v3_position);
    binder.Field("rotation", v3_rotation);
    binder.Field("scale", v3_scale);
}

void ObjectValues::ApplyTo(SceneObject& object) const {
    object.SetName(s_name);
    object.SetTag(s_tag);
    object.SetLayer(i_layer);
    object.SetLocalPosition(v3_position);
    // Converting angles back and forth loses precision: don't change an unmodified rotation.
    if (v3_rotation != object.LocalEuler()) object.SetLocalEuler(v3_rotation);
    object.SetLocalScale(v3_scale);
}

// --- references as paths

// "TweenAlpha#2" is the second component of that class.
namespace {

// Counts down over the components with exactly this class name: for "#2" the first match leaves 1,
// the second reaches 0 and is returned.
Component* FindComponent(const SceneObject& object, std::string_view text) {
    auto [name, number] = SplitNumber(text);
    for (const auto& component : object.Components()) {
        if (component->ClassName() == name && --number == 0) return component.get();
    }
    return nullptr;
}

// Adds the class only if another component of the object would match first.
std::string ClassIfNeeded(const Component& component, ReferenceAccess& access) {
    // Set serves as a test here: it tells whether the reference accepts a component, but
    // overwrites the target, which is therefore put back after the loop.
    Tracked* const target = access.Get();
    int number = 1;
    bool isAmbiguous = false;
    for (const auto& other : component.Object().Components()) {
        if (other.get() == &component) break;
        // Only components before the target count. If a TweenAlpha reference points to the second
        // TweenAlpha of an object, the first one is accepted too, and the result is
        // ".TweenAlpha#2"; for the first one it stays empty.
        if (std::string_view(other->ClassName()) == component.ClassName()) ++number;
        isAmbiguous = isAmbiguous || access.Set(other.get());
    }
    access.Set(target);
    if (!isAmbiguous) return {};
    return fmt::format(".{}{}", component.ClassName(), number > 1 ? fmt::format("#{}", number) : "");
}

}  // namespace

void SceneWriter::Reference(ReferenceAccess& access) {
    Tracked* target = access.Get();
    const auto* component = dynamic_cast<const Component*>(target);
    const auto* object = component ? &component->Object() : dynamic_cast<const SceneObject*>(target);
    // Stays null for an empty reference and for a target that is neither an object nor a
    // component.
    m_value = nullptr;
    if (!object) return;
    m_value = s_pathPrefix + object->Path() + (component ? ClassIfNeeded(*component, access) : "");
}

void SceneReader::Reference(ReferenceAccess& access) {
    if (Source().is_null()) {
        access.Set(nullptr);
        return;
    }
    if (!Source().is_string()) return Report("not a path");
    const std::string& path = Source().get_ref<const std::string&>();
    SceneObject* object = Find(path);
    std::string_view className;  // "Menu/Title.TweenAlpha" selects one of several matching components
    // The whole text is tried as an object first, because names may contain dots. Only if that
    // fails is the part behind the last dot taken as a class.
    if (const size_t dot = path.rfind('.'); !object && dot != std::string::npos) {
        object = Find(std::string_view(path).substr(0, dot));
        className = std::string_view(path).substr(dot + 1);
    }
    if (!object) return Report(fmt::format("'{}' not found", path));
    if (className.empty() && access.Set(object)) return;
    if (Component* named = FindComponent(*object, className); named && access.Set(named)) return;
    for (const auto& component : object->Components()) {
        // Without a class, the first component that the reference accepts is used. With a class,
        // no other component may replace the one named.
        if (className.empty() && access.Set(component.get())) return;
    }
    Report(fmt::format("'{}' has no matching component", path));
}

SceneObject* SceneReader::Find(std::string_view path) const {
    if (path.starts_with("//")) return FindInScenes(path.substr(2), false);
    // Only "." and ".." as complete path parts are relative; a name such as ".x" goes to the given
    // function.
    if (path != "." && !path.starts_with("./") && path != ".." && !path.starts_with("../")) return m_find(path);

    SceneObject* object = &m_holder;
    while (object && path.starts_with('.')) {
        if (path.starts_with("..")) object = object->Parent();
        // Removes one part with its slash: "../Other" becomes "Other". The minimum handles a last
        // part without a slash, so that ".." leaves an empty path, which stands for the object
        // reached. Going above a root gives null.
        path.remove_prefix(std::min(path.find('/'), path.size() - 1) + 1);
    }
    return object && !path.empty() ? object->Find(path) : object;
}

// --- addresses of fields

namespace {

// "l_items.2" gives "l_items" and "2"; an empty text gives no parts.
std::vector<std::string> SplitAtDots(std::string_view text) {
    std::vector<std::string> parts;
    while (!text.empty()) {
        const size_t dot = std::min(text.find('.'), text.size());
        parts.emplace_back(text.substr(0, dot));
        text.remove_prefix(std::min(dot + 1, text.size()));
    }
    return parts;
}

JsonValue* FindMember(JsonValue& value, const std::string& name) {
    if (value.is_object() && value.contains(name)) return &value[name];
    if (!value.is_array()) return nullptr;
    for (size_t i = 0; i < value.size(); ++i) {
        // Comparing as text needs no number parsing: "2" finds the third element, while "02" and
        // "x" find nothing.
        if (std::to_string(i) == name) return &value[i];
    }
    return nullptr;
}

// Returns a reference into the given JSON, so assigning to it changes the document. No fields
// means the whole of it.
JsonValue& FindField(JsonValue& all, const std::vector<std::string>& fields) {
    JsonValue* value = &all;
    for (const std::string& field : fields) {
        value = FindMember(*value, field);
        if (!value) throw std::invalid_argument(fmt::format("no field '{}'", field));
    }
    return *value;
}

// ComponentValues refers to the component itself, whereas ObjectValues is a copy, whose changes
// reach the object only through ApplyTo. Both branches must return the same type.
template <class Walker>
auto Visit(const FieldAddress& address, Walker walk) {
    if (address.m_component) {
        ComponentValues values{*address.m_component};
        return walk(values);
    }
    ObjectValues values(*address.m_object);
    return walk(values);
}

}  // namespace

// Object names may contain dots: tries them from left to right.
FieldAddress FieldAddress::Find(std::string_view text, const ObjectFinder& find) {
    SceneObject* found = nullptr;
    // For "Houses/3.House.f_height" the first dot gives the object "Houses/3", then the class
    // "House" and the field "f_height". If the part behind the object is neither a component nor a
    // property, the search goes on with a longer object name.
    for (size_t dot = text.find('.'); dot != std::string_view::npos; dot = text.find('.', dot + 1)) {
        SceneObject* object = find(text.substr(0, dot));
        if (!object) continue;
        found = object;
        const std::string_view rest = text.substr(dot + 1);
        const std::string_view next = rest.substr(0, rest.find('.'));
        if (Component* component = FindComponent(*object, next)) {
            // The minimum covers an address that ends with the class; its field list is then empty
            // and means the whole component.
            const size_t behind = std::min(next.size() + 1, rest.size());
            return {object, component, SplitAtDots(rest.substr(behind))};
        }
        ObjectValues values(*object);
        // Here the property name remains the first field, since there is no component to skip.
        if (SceneWriter().Write(values).contains(next)) return {object, nullptr, SplitAtDots(rest)};
    }
    if (found) throw std::invalid_argument(fmt::format("'{}' has no component for '{}'", found->Path(), text));
    if (SceneObject* object = find(text)) return {object, nullptr, {}};
    throw std::invalid_argument(fmt::format("no object for '{}'", text));
}

JsonValue FieldAddress::Read() const {
    JsonValue all = Visit(*this, [](auto& values) { return SceneWriter().Write(values); });
    return FindField(all, l_fields);
}

std::vector<JsonReader::Problem> FieldAddress::Write(const JsonValue& value, const ObjectFinder& find) const {
    JsonValue changes = value;
    if (l_fields.size() == 1) {
        // A single field is wrapped as an object with one member. With no fields at all, the value
        // must already be such an object.
        changes = {{l_fields[0], value}};
    } else if (l_fields.size() > 1) {  // part of a value: write the whole value
        // The rest of the value is read back too, including its references. The "//" makes their
        // paths count from the scene roots, whatever the given function would look up.
        JsonValue all = Visit(*this, [](auto& values) { return SceneWriter("//").Write(values); });
        FindField(all, l_fields) = value;
        changes = {{l_fields[0], all[l_fields[0]]}};
    }
    SceneReader reader(*m_object, find);
    if (m_component) {
        ComponentValues values{*m_component};
        reader.Read(changes, values);
    } else {
        ObjectValues values(*m_object);
        reader.Read(changes, values);
        // Runs even if the reader found problems; these are only returned to the caller.
        values.ApplyTo(*m_object);
        // Activity comes last, so that whatever it triggers already sees the new name, position
        // and other properties.
        m_object->SetActive(values.b_active);
    }
    return reader.Problems();
}
