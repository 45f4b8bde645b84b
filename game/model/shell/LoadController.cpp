#include "game/model/shell/LoadController.h"

#include "engine/data/Binder.h"
#include "engine/data/Resources.h"
#include "engine/draw/Atlas.h"
#include "game/model/shell/SceneLoader.h"

#include <malloc.h>

REGISTER_COMPONENT(LoadController);

void LoadController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_genericAtlas);
    binder.Method("UnloadUnused", this, &LoadController::d_UnloadUnused);
}

void LoadController::OnFirstFrame() { StartRoutine(StartAndEndCleanup(), "StartAndEndCleanup"); }

Routine LoadController::StartAndEndCleanup() {
    co_await Seconds{1};
    OnStartCleanup();
    ReleaseAtlases();
    co_await NextFrame{};
    co_await Resources::FreeUnused();
    malloc_trim(0);  // return the memory of many small allocations to the system
    co_await NextFrame{};
    if (SceneLoader::Instance) SceneLoader::Instance->LoadPendingScenes();
}

void LoadController::ReleaseAtlases() const {
    for (Atlas* atlas : Atlas::All()) {
        if (std::ranges::find(l_genericAtlas, atlas->Name()) == l_genericAtlas.end()) {
            atlas->Release();
        } else if (atlas->GetTexture()->IsLoaded()) {
            atlas->GetTexture()->Handle();  // marks the texture as recently used, so that others are released first
        }
    }
}

void LoadController::d_UnloadUnused() { Resources::FreeUnused(); }
