#include "engine/draw/Atlas.h"

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"

#include <nlohmann/json.hpp>

#include <map>

using Json = nlohmann::ordered_json;

namespace {

// Atlases by name. Failed ones stay as null, so that the error is only logged once.
std::map<std::string, std::unique_ptr<Atlas>, std::less<>>& Atlases() {
    static auto* atlases = new std::map<std::string, std::unique_ptr<Atlas>, std::less<>>();
    return *atlases;
}

// Empty if there is no such file.
std::string PathOf(std::string_view name, std::string_view ending) {
    return Resources::FindFile(fmt::format("atlases/{}.{}", name, ending)).value_or("").string();
}

Insets ReadInsets(const Json& table, const char* key) {
    const auto found = table.find(key);
    if (found == table.end()) return {};
    return {found->at(0).get<float>(), found->at(1).get<float>(), found->at(2).get<float>(), found->at(3).get<float>()};
}

}  // namespace

Vec2 Sprite::WorldSize() const { return Size() / m_atlas->PixelsPerUnit(); }

Rect Sprite::VisiblePart() const {
    const float unit = m_atlas->WidgetScale();
    const Vec2 corner = (Vec2{m_pad.f_left, m_pad.f_bottom} - Size() / 2) * unit;
    return {corner.x, corner.y, w * unit, h * unit};
}

UvRect Sprite::Uv() const {
    const Vec2 size = m_atlas->GetTexture()->Size();
    return {x / size.x, (y + h) / size.y, (x + w) / size.x, y / size.y};
}

struct Atlas::Reader {
    static std::unique_ptr<Atlas> Read(std::string_view name) {
        auto atlas = std::make_unique<Atlas>();
        atlas->s_name = name;
        const std::string table = PathOf(name, "json");
        if (!Ensure(!table.empty(), "draw: atlas '{}' not found", name)) return nullptr;
        try {
            ReadTable(*atlas, Json::parse(Files::Read(table).value_or(""), nullptr, true, true));
        } catch (const Json::exception& problem) {
            Log::Error("draw: atlas '{}' is invalid: {}", table, problem.what());
            return nullptr;
        }
        return ReadPicture(*atlas) ? std::move(atlas) : nullptr;
    }

    static void ReadTable(Atlas& atlas, const Json& table) {
        atlas.f_pixelsPerUnit = std::max(table.value("pixelsPerUnit", 100.0f), 0.01f);
        for (const auto& [name, entry] : table.at("sprites").items()) {
            Add(atlas,
                {name, nullptr, entry.at("x").get<float>(), entry.at("y").get<float>(), entry.at("w").get<float>(),
                 entry.at("h").get<float>(), ReadInsets(entry, "pad"), ReadInsets(entry, "border")});
        }
    }

    static void Add(Atlas& atlas, Sprite sprite) {
        sprite.m_atlas = &atlas;
        const std::string name = sprite.s_name;
        // Updated in place, so that existing pointers show the new version.
        std::unique_ptr<Sprite>& place = atlas.d_sprites[name];
        if (place)
            *place = std::move(sprite);
        else
            place = std::make_unique<Sprite>(std::move(sprite));
    }

    static bool ReadPicture(Atlas& atlas) {
        atlas.m_texture = Texture::FromFile(atlas.s_name, PathOf(atlas.s_name, "png"),
                                            {.f_pixelsPerUnit = atlas.f_pixelsPerUnit / 100});
        return atlas.m_texture != nullptr;
    }
};

Atlas* Atlas::Find(std::string_view name) {
    auto& atlases = Atlases();
    auto found = atlases.find(name);
    if (found == atlases.end()) found = atlases.emplace(name, Reader::Read(name)).first;
    return found->second.get();
}

const Sprite* Atlas::FindSprite(std::string_view path) {
    const size_t slash = path.rfind('/');
    if (slash == std::string_view::npos) return nullptr;
    const Atlas* atlas = Find(path.substr(0, slash));
    return atlas ? atlas->Get(path.substr(slash + 1)) : nullptr;
}

Atlas& Atlas::Make(std::string name, Image image, const std::vector<Part>& parts, float pixelsPerUnit) {
    std::unique_ptr<Atlas>& atlas = Atlases()[name];
    if (!atlas) atlas = std::make_unique<Atlas>();
    atlas->s_name = name;
    atlas->f_pixelsPerUnit = pixelsPerUnit;
    atlas->m_texture = Texture::FromImage(std::move(name), std::move(image));
    for (const Part& part : parts) {
        Reader::Add(*atlas, {part.s_name,
                             nullptr,
                             part.m_pixels.x,
                             part.m_pixels.y,
                             part.m_pixels.width,
                             part.m_pixels.height,
                             {},
                             part.m_border});
    }
    return *atlas;
}

std::vector<Atlas*> Atlas::All() {
    std::vector<Atlas*> all;
    for (const auto& [name, atlas] : Atlases()) {
        if (atlas) all.push_back(atlas.get());
    }
    return all;
}

const Sprite* Atlas::Get(std::string_view sprite) const {
    const auto found = d_sprites.find(sprite);
    return found == d_sprites.end() ? nullptr : found->second.get();
}

std::vector<const Sprite*> Atlas::Sprites() const {
    std::vector<const Sprite*> sprites;
    for (const auto& [name, sprite] : d_sprites) sprites.push_back(sprite.get());
    return sprites;
}
