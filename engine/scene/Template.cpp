/*
 * Reads JSON files as templates or scenes and creates objects from them. Read parses and checks
 * the content once. Make and FillScene then each use a new TreeBuilder, which must build the whole
 * tree before ReadValues fills it. Make also wakes the result, while FillScene leaves that to its
 * caller.
 */
#include "engine/scene/Template.h"

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/scene/TreeBuilder.h"

REGISTER_RESOURCE(Template, &Template::Read, ".json")

std::shared_ptr<const Template> Template::Read(const std::filesystem::path& file) {
    std::optional<std::string> text = Files::Read(file);
    if (!text) return nullptr;
    auto read = std::make_shared<Template>();
    read->s_file = file.string();
    read->s_text = std::move(*text);
    try {
        // The last two arguments make errors throw, which the catch needs, and allow comments.
        read->m_content = std::make_shared<const JsonValue>(JsonValue::parse(read->s_text, nullptr, true, true));
    } catch (const JsonValue::parse_error& error) {
        Log::Error("scenes: {}: {}", read->s_file, error.what());  // the message contains line and column
        return nullptr;
    }
    // Without "objects" the file counts as a template and needs only an object at the top. A scene
    // whose "objects" isn't a list is refused.
    const bool isSound =
        read->m_content->is_object() && (!read->IsScene() || read->m_content->at("objects").is_array());
    return Ensure(isSound, "scenes: {} holds no objects", read->s_file) ? read : nullptr;
}

bool Template::IsScene() const { return m_content->contains("objects"); }

SceneObject& Template::Make(SceneObject* parent, bool active) const {
    TreeBuilder builder;
    SceneObject& object = builder.BuildTemplate(*this, parent);
    builder.ReadValues();
    // Has to precede WakeUp. Passing true doesn't switch on an object that the file makes
    // inactive.
    if (!active) object.SetActive(false);
    object.WakeUp();
    return object;
}

SceneObject* Template::MakeFrom(std::string_view path, SceneObject* parent, bool active) {
    const auto file = Resources::Load<Template>(path);
    if (!file || !Ensure(!file->IsScene(), "scenes: '{}' is a scene, no template", path)) return nullptr;
    return &file->Make(parent, active);
}

void Template::FillScene(Scene& scene) const {
    TreeBuilder builder;
    builder.BuildScene(*this, scene);
    builder.ReadValues();
}
