#include "engine/platform/Driver.h"
#include "tests/game/screens/GameFixture.h"

namespace {

class ViewCommand : public GameFixture {};

TEST_F(ViewCommand, OpensAScreenAndNamesTheTopOne) {
    EXPECT_EQ(Driver::Execute("view"), R"({"ok":true,"view":"Start"})");
    EXPECT_EQ(Driver::Execute("view Gallery"), R"({"ok":true,"view":"Gallery"})");
    Settle();
    EXPECT_TRUE(Screens().viewController->FindComponent("Gallery")->hasFinishedShowing());
    EXPECT_TRUE(Driver::Execute("view Cellar").starts_with(R"({"ok":false,"error":"this scene has the views Start)"));
    EXPECT_EQ(View(), "Gallery");
}

TEST_F(ViewCommand, TheStageMapLeadsToStagesWithObstacles) {
    Driver::Execute("view Kesh_StageMap");
    EXPECT_EQ(View(), "Kesh_StageMap");
    EXPECT_TRUE(Session().IsLevelMode());
}

}  // namespace
