#include "tests/tour/Snapshot.h"

#include "engine/data/Cipher.h"
#include "engine/data/Preferences.h"
#include "engine/data/PreferencesText.h"
#include "engine/platform/Desktop.h"
#include "engine/scene/Scenes.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/model/player/PlayerData.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"

#include <cstring>

namespace {

class Hash {
public:
    void Add(uint64_t part) {
        u_value = (u_value ^ part) * 0x9E3779B97F4A7C15u;
        u_value ^= u_value >> 32;
    }
    // Smaller differences aren't visible.
    void Add(float part) { Add(static_cast<uint64_t>(std::llround(part * 10'000))); }
    void Add(const Colour& colour) {
        for (const float part : {colour.r, colour.g, colour.b, colour.a}) Add(part);
    }
    void Add(const std::string& text) { Add(uint64_t{std::hash<std::string>()(text)}); }
    uint32_t Value() const { return static_cast<uint32_t>(u_value >> 32 ^ u_value); }

private:
    uint64_t u_value = 1;
};

void AddDrawable(Hash& colours, Drawable& drawable) {
    colours.Add(drawable.GetColour());
    colours.Add(drawable.BlendColour());
    colours.Add(drawable.Gamma());
    colours.Add(drawable.FinalAlpha());
    if (const auto* label = dynamic_cast<const Label*>(&drawable)) colours.Add(label->Text());
    if (const auto* sprite = dynamic_cast<const SpriteWidget*>(&drawable)) colours.Add(sprite->SpriteName());
    if (const auto* picture = dynamic_cast<const PictureWidget*>(&drawable)) colours.Add(picture->FillAmount());
    if (const auto* widget = dynamic_cast<const Widget*>(&drawable)) {
        colours.Add(static_cast<float>(widget->Width()));
        colours.Add(static_cast<float>(widget->Height()));
    }
}

void AddObject(Snapshot& snapshot, const SceneObject& object) {
    if (!object.IsActiveInHierarchy()) return;
    Hash place, colours;
    // Three corners capture rotation and scale, too.
    for (const Vec2 corner : {Vec2{0, 0}, Vec2{100, 0}, Vec2{0, 100}}) {
        const Vec2 seen = object.PointToWorld(corner);
        place.Add(seen.x);
        place.Add(seen.y);
    }
    bool isVisible = false;
    for (Drawable* drawable : object.GetAll<Drawable>()) {
        if (!drawable->IsActiveAndEnabled()) continue;
        AddDrawable(colours, *drawable);
        isVisible |= drawable->FinalAlpha() > 0;
    }
    snapshot.d_objects[&object] = {place.Value(), colours.Value(), isVisible};
    for (const SceneObject* child : object.Children()) AddObject(snapshot, *child);
}

void Append(std::string& bytes, const void* data, size_t size) {
    bytes.append(reinterpret_cast<const char*>(&size), sizeof(size));
    if (size > 0) bytes.append(static_cast<const char*>(data), size);
}

std::string_view Next(const std::string& bytes, size_t& place) {
    size_t size = 0;
    std::memcpy(&size, &bytes.at(place), sizeof(size));
    place += sizeof(size) + size;
    return std::string_view(bytes).substr(place - size, size);
}

// Returns everything that is saved or passed to the desktop, in plain text, because encrypting the same text twice
// gives different results.
std::string ReadRecord() {
    PlayerData::Save();
    std::string record;
    for (const auto& [key, value] : PreferencesText::Read(Preferences::AsText()).d_values) {
        const auto* text = std::get_if<std::string>(&value);
        record += key + (text ? Cipher::Decrypt(*text).value_or(*text) : std::to_string(std::get<int>(value))) + '\n';
    }
    for (const std::string& note : Desktop::RecordedCalls()) record += note + '\n';
    if (GameController* session = GameController::Instance)
        record += session->gc_tileMap.self_tileMap.ToIDs() + std::to_string(session->gc_score.score);
    return record;
}

using Entry = std::pair<const SceneObject*, Snapshot::Appearance>;

}  // namespace

Snapshot Snapshot::Take() {
    Snapshot snapshot;
    if (const UIController* screens = UIController::Instance) {  // null while another country loads
        for (const auto& entry : screens->viewController->l_menuStack()) snapshot.s_views += entry->view + " ";
    }
    snapshot.s_record = ReadRecord();
    for (const auto& scene : Scenes::All()) {
        for (const SceneObject* root : scene->Roots()) AddObject(snapshot, *root);
    }
    return snapshot;
}

std::string Snapshot::ToBytes() const {
    std::string bytes;
    Append(bytes, s_views.data(), s_views.size());
    Append(bytes, s_record.data(), s_record.size());
    const std::vector<Entry> objects(d_objects.begin(), d_objects.end());
    Append(bytes, objects.data(), objects.size() * sizeof(Entry));
    return bytes;
}

Snapshot Snapshot::FromBytes(const std::string& bytes) {
    Snapshot snapshot;
    size_t place = 0;
    snapshot.s_views = Next(bytes, place);
    snapshot.s_record = Next(bytes, place);
    const std::string_view objects = Next(bytes, place);
    for (size_t i = 0; i < objects.size(); i += sizeof(Entry)) {
        Entry entry;
        std::memcpy(static_cast<void*>(&entry), objects.data() + i, sizeof(Entry));
        snapshot.d_objects.insert(entry);
    }
    return snapshot;
}
