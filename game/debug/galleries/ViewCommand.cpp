// The driver's command for screens.

#include "engine/platform/Driver.h"
#include "game/screens/root/UIController.h"
#include "game/screens/stages/StageDirector.h"

#include <nlohmann/json.hpp>

#ifdef BUILD_DEVELOPMENT

namespace {

std::string ListViews(const GenericMenuViewController& views) {
    std::string names;
    for (const GenericMenuViewClass& view : views.l_menuViewClasses) names += " " + view.menuView;
    return names;
}

// Opens a screen on top of the others, as most buttons do. Tells which one is on top.
Driver::Value View(const Driver::Arguments& given) {
    const UIController* screens = UIController::Instance;
    if (!screens) throw Driver::Error("no screens in this scene");
    GenericMenuViewController& views = *screens->viewController;
    if (given.Count() > 0) {
        const std::string& name = given.At(0);
        if (!views.FindDefinition(name)) throw Driver::Error("this scene has the views" + ListViews(views));
        // The stages that the map leads to need their game mode.
        name == "Kesh_StageMap" ? StageDirector::Instance->Title_Stage() : views.AddViewOnTop(name);
    }
    return {{"view", views.currentGameView()}};
}

const bool b_hasViewCommand = Driver::Add("view", "[NAME]", View);

}  // namespace

#endif
