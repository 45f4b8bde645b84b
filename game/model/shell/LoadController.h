#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"

#include <string>
#include <vector>

// The intermediate scene of a theme change: frees the old theme's memory, one type of resource per frame, then starts
// loading the next scenes.
//
// Objects that survive theme changes and show the theme's pictures (title, shop, map) must release them on
// OnStartCleanup and get new ones on ThemeController::OnFinishChangingTheme, as TitleTown does. Otherwise the old
// theme's atlas stays in memory.
class LoadController : public Component {
public:
    static inline Ref<LoadController> Instance;
    static inline Event<> OnStartCleanup{"LoadController.OnStartCleanup"};

    std::vector<std::string> l_genericAtlas;  // used by all themes, so never released

    void OnCreate() override { Instance = this; }
    void OnFirstFrame() override;
    void Bind(Binder& binder) override;

private:
    Routine StartAndEndCleanup();
    void ReleaseAtlases() const;
    void d_UnloadUnused();
};
