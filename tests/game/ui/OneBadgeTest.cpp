/*
 * Tests that of several badges on a button just one is drawn, chosen by its place in the list. The
 * test changes which badges are active and reads the drawn names after a frame.
 */
#include "game/ui/OneBadge.h"

#include "engine/widgets/Pictures.h"
#include "tests/support/SceneFixture.h"

namespace {

using OneBadgeTest = SceneFixture;

TEST_F(OneBadgeTest, OnlyTheMostImportantActiveBadgeIsDrawn) {
    SceneObject& button = SceneObject::Make("Button");
    auto& place = button.Add<OneBadge>();
    // The order in the list is the order of importance, first before last.
    for (const char* name : {"Lock", "Upgrade", "Collect"}) {
        SceneObject& badge = SceneObject::Make(name, &button);
        badge.Add<SpriteWidget>();
        place.l_badges.emplace_back(&badge);
    }
    const auto shown = [&] {
        Frames(1);
        std::string names;
        // Names are joined without a separator, so two badges drawn together would give
        // "LockUpgrade" and fail.
        for (const SpriteWidget* badge : button.GetAllInChildren<SpriteWidget>()) {
            if (badge->IsActiveAndEnabled()) names += badge->Object().Name();
        }
        return names;
    };
    EXPECT_EQ(shown(), "Lock");
    place.l_badges[0]->SetActive(false);
    EXPECT_EQ(shown(), "Upgrade");
    place.l_badges[1]->SetActive(false);
    EXPECT_EQ(shown(), "Collect");
    // A more important badge must take the place back from one that is already shown.
    place.l_badges[0]->SetActive(true);
    EXPECT_EQ(shown(), "Lock");
}

}  // namespace
