// Driver command "textures": what is in graphics memory, largest first. Without a graphics card, it is the program's
// own.

#include "engine/draw/Texture.h"
#include "engine/platform/Driver.h"

#include <nlohmann/json.hpp>

#include <algorithm>

#ifdef BUILD_DEVELOPMENT

namespace {

float MegabytesOf(const Texture& texture) {
    constexpr float PIXELS_PER_MEGABYTE = 1 << 18;  // of four bytes
    const Vec2 size = texture.Size() * texture.UploadedScale();
    return std::round(size.x * size.y / PIXELS_PER_MEGABYTE * 10) / 10;
}

Driver::Value Textures(const Driver::Arguments&) {
    std::vector<Texture*> textures = Texture::Loaded();
    std::ranges::sort(textures, std::greater{}, [](const Texture* texture) { return MegabytesOf(*texture); });
    Driver::Value list = Driver::Value::array();
    float total = 0;
    for (const Texture* texture : textures) {
        const float megabytes = MegabytesOf(*texture);
        total += megabytes;
        if (megabytes >= 1) list.push_back({{"name", texture->Name()}, {"megabytes", megabytes}});
    }
    return {{"megabytes", total}, {"largest", list}};
}

const bool b_isTexturesAdded [[maybe_unused]] = Driver::Add("textures", "", Textures);

}  // namespace

#endif
