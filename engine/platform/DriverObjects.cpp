// The driver's commands for objects: their tree, and their components' fields and methods as the field
// tables tell. PATH.Component.field, where "#2" picks the second of equal names or classes.

#include "engine/data/JsonBinder.h"
#include "engine/platform/Driver.h"
#include "engine/scene/Scenes.h"

#ifdef BUILD_DEVELOPMENT

namespace {

using Driver::Arguments;
using Driver::Error;
using Driver::Value;

// References are paths of objects.
class FieldWriter : public JsonWriter {
public:
    FieldWriter() : JsonWriter(JsonNames::Fields) {}

protected:
    void Reference(ReferenceAccess& access) override {
        Tracked* held = access.Get();
        const auto* component = dynamic_cast<Component*>(held);
        const auto* object = component ? &component->Object() : dynamic_cast<SceneObject*>(held);
        m_value = object ? JsonValue(object->Path()) : JsonValue();
    }
};

class FieldReader : public JsonReader {
public:
    FieldReader() : JsonReader(JsonNames::Fields) { ReportUnknownMembers(); }

protected:
    void Reference(ReferenceAccess& access) override {
        if (Source().is_null()) {
            access.Set(nullptr);
            return;
        }
        SceneObject* object = Source().is_string() ? Scenes::FindAnyObject(Source().get<std::string>()) : nullptr;
        if (!object) return Report("is no path of an object");
        if (access.Set(object)) return;
        for (const auto& component : object->Components()) {
            if (access.Set(component.get())) return;
        }
        Report("has no such component");
    }
};

class MethodFinder : public Binder {
public:
    explicit MethodFinder(std::string name) : s_name(std::move(name)) {}
    MethodCall m_found;

protected:
    bool WantsMethods() const override { return true; }
    void AddMethod(const char* name, MethodCall call, int) override {
        if (s_name == name) m_found = std::move(call);
    }
    bool BeginField(const char*, const FieldOptions&) override { return false; }

private:
    std::string s_name;
};

// "Houses/3.House.f_height" taken apart. Names of objects may hold dots themselves.
struct Member {
    Component* m_component = nullptr;
    std::string s_name;   // "f_height", "l_steps.2.x", or empty for the whole component
};

Component* FindComponent(const SceneObject& object, std::string name) {
    int number = 1;
    const size_t mark = name.find('#');
    if (mark != std::string::npos) {
        number = std::atoi(name.c_str() + mark + 1);
        name.resize(mark);
    }
    for (const auto& component : object.Components()) {
        if (!component->IsDestroyed() && name == component->ClassName() && --number == 0) return component.get();
    }
    return nullptr;
}

Member Find(const std::string& text) {
    bool hasObject = false;
    for (size_t dot = text.find('.'); dot != std::string::npos; dot = text.find('.', dot + 1)) {
        const SceneObject* object = Scenes::FindAnyObject(text.substr(0, dot));
        if (!object) continue;
        hasObject = true;
        const size_t end = std::min(text.find('.', dot + 1), text.size());
        Component* component = FindComponent(*object, text.substr(dot + 1, end - dot - 1));
        if (component) return {component, end < text.size() ? text.substr(end + 1) : ""};
    }
    throw Error((hasObject ? "no such component: " : "no such object: ") + text);
}

// "l_steps.2.x" as "/l_steps/2/x".
Value::json_pointer ToPointer(const std::string& name) {
    std::string path = name.empty() ? "" : "/" + name;
    std::replace(path.begin(), path.end(), '.', '/');
    return Value::json_pointer(path);
}

Value ReadFields(Component& component) { return FieldWriter().Write(component); }

Value& At(Value& fields, const Member& member) {
    const auto pointer = ToPointer(member.s_name);
    if (!fields.contains(pointer)) throw Error("no such field: " + member.s_name);
    return fields.at(pointer);
}

// A text field takes the words as they stand, everything else is JSON or an enumeration's name.
Value ParseLike(const Value& present, const std::string& text) {
    if (present.is_string() && !text.starts_with('"')) return text;
    Value parsed = Value::parse(text, nullptr, false);
    return parsed.is_discarded() ? Value(text) : parsed;
}

Value Get(const Arguments& given) {
    const Member member = Find(given.At(0));
    Value fields = ReadFields(*member.m_component);
    return {{"value", At(fields, member)}};
}

Value Set(const Arguments& given) {
    const Member member = Find(given.At(0));
    Value fields = ReadFields(*member.m_component);
    Value& place = At(fields, member);
    place = ParseLike(place, given.RestFrom(1));

    // Only the field in question is written back: others may do more than hold a value.
    const std::string field = member.s_name.substr(0, member.s_name.find('.'));
    const Value change = field.empty() ? fields : Value{{field, fields[field]}};
    FieldReader reader;
    reader.Read(change, *member.m_component);
    if (!reader.Problems().empty()) {
        throw Error(reader.Problems()[0].Path() + " " + reader.Problems()[0].s_text);
    }
    member.m_component->OnFieldsChanged();
    return {};
}

Value Call(const Arguments& given) {
    const Member member = Find(given.At(0));
    MethodFinder finder(member.s_name);
    member.m_component->Bind(finder);
    if (!finder.m_found) throw Error("no such method: " + member.s_name);
    const std::string result = finder.m_found({given.l_words.begin() + 1, given.l_words.end()});
    return result.empty() ? Value() : Value{{"result", result}};
}

Value Describe(const SceneObject& object, bool withFields) {
    Value told = {{"name", object.Name()}};
    if (!object.IsActiveSelf()) told["active"] = false;
    if (withFields) {
        const Vec3 place = object.LocalPosition();
        told["position"] = {place.x, place.y, place.z};
    }
    Value components = withFields ? Value::object() : Value::array();
    for (const auto& component : object.Components()) {
        if (!withFields) {
            components.push_back(component->ClassName());
            continue;
        }
        std::string name = component->ClassName();
        for (int number = 2; components.contains(name); ++number) {
            name = fmt::format("{}#{}", component->ClassName(), number);
        }
        components[name] = ReadFields(*component);
    }
    if (!components.empty()) told["components"] = components;
    for (const SceneObject* child : object.Children()) told["children"].push_back(Describe(*child, withFields));
    return told;
}

// All scenes in outline, or one object with everything in it.
Value Tree(const Arguments& given) {
    if (given.Count() > 0) {
        const SceneObject* object = Scenes::FindAnyObject(given.At(0));
        if (!object) throw Error("no such object: " + given.At(0));
        return {{"tree", Describe(*object, true)}};
    }
    Value tree = Value::array();
    for (const auto& scene : Scenes::All()) {
        for (const SceneObject* root : scene->Roots()) tree.push_back(Describe(*root, false));
    }
    return {{"tree", tree}};
}

const bool b_areAdded = Driver::Add("tree", "[PATH]", Tree) && Driver::Add("get", "PATH.Component.field", Get) &&
                        Driver::Add("set", "PATH.Component.field VALUE", Set) &&
                        Driver::Add("call", "PATH.Component.Method [ARGUMENTS]", Call);

}  // namespace

#endif
