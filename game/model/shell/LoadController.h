#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

#include <string>
#include <vector>

// The scene between two themes: gives the old one's memory back, one kind a frame, then lets the waiting
// scenes in.
//
// What outlives a theme's scene and shows its pictures (the title, the shop, the map) lets go of them at
// OnStartCleanup and takes new ones at ThemeController::OnFinishChangingTheme, as TitleTown does. Whoever
// doesn't keeps the old theme's atlas in memory.
class LoadController : public Component {
public:
    static inline Ref<LoadController> Instance;
    static inline Event<> OnStartCleanup{"LoadController.OnStartCleanup"};

    std::vector<std::string> l_genericAtlas;  // every theme draws from them: they stay

    void OnCreate() override { Instance = this; }
    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    Routine StartAndEndCleanup();
    void ReleaseAtlases() const;
    void d_UnloadUnused();
};
