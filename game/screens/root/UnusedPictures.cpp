#include "game/screens/root/UnusedPictures.h"

#include "engine/draw/Atlas.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Component.h"
#include "game/model/themes/ThemeController.h"

#include <malloc.h>

namespace {

constexpr double RELEASE_DELAY = 5;

void Free(const std::vector<std::string>& kept) {
    for (const std::string& name : kept) {
        const Atlas* atlas = Atlas::Find(name);
        if (atlas && atlas->GetTexture()->IsLoaded()) atlas->GetTexture()->Handle();  // marks it as recently used
    }
    Renderer::ReleaseUnused();
    malloc_trim(0);
}

}  // namespace

void ReleasePicturesWhenIdle(Component& screen, std::vector<std::string> kept) {
    const std::string& theme = ThemeController::GetTheme();
    kept.insert(kept.end(), {"effects", "icons", "theme_" + theme, "place_" + theme});
    screen.CallLater("FreePictures", RELEASE_DELAY, [kept = std::move(kept)] { Free(kept); });
}
