/*
 * Turns text addresses into reads, writes and method calls on live objects, and describes the
 * object tree as JSON. Get and Set resolve their address with FieldAddress, while Call first tries
 * it as an object path plus method name. Failures to resolve or convert are thrown, but an
 * exception from OnFieldsChanged is only logged, so Set still succeeds.
 */
#include "engine/scene/Fields.h"

#include "engine/data/MethodFinder.h"
#include "engine/scene/Guard.h"
#include "engine/scene/SceneJson.h"
#include "engine/scene/Scenes.h"

namespace Fields {
namespace {

JsonValue Describe(const SceneObject& object) {
    JsonValue components = JsonValue::array(), children = JsonValue::array();
    for (const auto& component : object.Components()) components.push_back(component->ClassName());
    for (const SceneObject* child : object.Children()) children.push_back(Describe(*child));
    // Empty lists are left out below, so readers must treat a missing "components" or "children"
    // as none.
    JsonValue described = {{"name", object.Name()}, {"active", object.IsActiveSelf()}};
    if (!components.empty()) described["components"] = std::move(components);
    if (!children.empty()) described["children"] = std::move(children);
    return described;
}

}  // namespace

JsonValue Get(std::string_view address) { return FieldAddress::Find(address, Scenes::FindAnyObject).Read(); }

void Set(std::string_view address, std::string_view value) {
    const FieldAddress target = FieldAddress::Find(address, Scenes::FindAnyObject);
    if (target.l_fields.empty()) throw std::invalid_argument(fmt::format("no field in '{}'", address));
    const JsonValue parsed = JsonValue::parse(value, nullptr, false);
    std::vector<JsonReader::Problem> problems;
    if (!parsed.is_discarded()) problems = target.Write(parsed, Scenes::FindAnyObject);
    // A value that is valid JSON may still be meant as text: 12 for a text field fails as a
    // number, then is written as "12". If both attempts fail, the problems of the JSON attempt are
    // reported; for unparsable input, those of the text attempt.
    if (parsed.is_discarded() || !problems.empty()) {
        const auto asText = target.Write(std::string(value), Scenes::FindAnyObject);
        if (parsed.is_discarded() || asText.empty()) problems = asText;
    }
    if (!problems.empty()) throw std::invalid_argument(fmt::format("'{}': {}", problems[0].Path(), problems[0].s_text));
    Component* component = target.m_component;
    if (component) RunGuarded(*component, "OnFieldsChanged", [&] { component->OnFieldsChanged(); });
}

std::string Call(std::string_view address, const std::vector<std::string>& arguments) {
    // "Houses/3.OpenLevelUp" splits into the object "Houses/3" and the method. With
    // "Houses/3.House.OpenLevelUp" the part before the last dot includes the class, so normally no
    // object is found and the lookup below handles it.
    const size_t dot = address.rfind('.');
    const SceneObject* object = dot == std::string_view::npos ? nullptr : Scenes::FindAnyObject(address.substr(0, dot));
    for (size_t i = 0; object && i < object->Components().size(); ++i) {
        MethodFinder finder(address.substr(dot + 1));
        object->Components()[i]->Bind(finder);
        if (finder.m_call) return finder.m_call(arguments);
    }
    const FieldAddress target = FieldAddress::Find(address, Scenes::FindAnyObject);
    // Exactly one name may follow the component; an element address such as "l_prices.0" has two
    // and is rejected.
    if (!target.m_component || target.l_fields.size() != 1) {
        throw std::invalid_argument(fmt::format("'{}' names no method", address));
    }
    MethodFinder finder(target.l_fields[0]);
    target.m_component->Bind(finder);
    if (!finder.m_call) throw std::invalid_argument(fmt::format("no method '{}'", target.l_fields[0]));
    return finder.m_call(arguments);
}

JsonValue Tree(std::string_view path) {
    if (!path.empty()) {
        const SceneObject* object = Scenes::FindAnyObject(path);
        if (!object) throw std::invalid_argument(fmt::format("no object '{}'", path));
        return Describe(*object);
    }
    // The roots of all scenes share one flat array, without scene boundaries.
    JsonValue all = JsonValue::array();
    for (const auto& scene : Scenes::All()) {
        for (const SceneObject* root : scene->Roots()) all.push_back(Describe(*root));
    }
    return all;
}

}  // namespace Fields
