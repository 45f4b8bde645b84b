/*
 * Checks small helpers that don't depend on each other: reading number lists and names, mixing
 * colours, setting label texts, centring models, singletons, scrolling lists and resetting
 * tweeners. Most tests call static functions and compare the result; those for widgets build a few
 * objects in the fixture's scene and look at their positions afterwards. The expected positions
 * follow from the sizes given in the test, so the two must be changed together.
 */
#include "game/model/shell/ArrayUtility.h"
#include "game/model/shell/ColorUtils.h"
#include "game/model/shell/EnumParse.h"
#include "game/model/shell/Singleton.h"
#include "game/model/shell/TransformExtensions.h"
#include "game/ui/WidgetUtils.h"

#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/ScrollView.h"
#include "game/ui/TweenPosition.h"
#include "tests/support/SceneFixture.h"

namespace {

// A component type of its own, so that creating and destroying its instance affects no singleton
// of the game.
class Only : public Singleton<Only> {};
REGISTER_COMPONENT(Only);

class Helpers : public SceneFixture {};

TEST_F(Helpers, NumberListsSkipInvalidEntries) {
    // Both lists start with a 7 to show the difference between the calls: an empty text leaves the
    // list as it is, while a text with numbers replaces its contents.
    std::vector<float> floats{7};
    std::vector<int> ints{7};
    ArrayUtility::TransferFloatArrayFromString(floats, "");
    EXPECT_EQ(floats, std::vector{7.0f});
    ArrayUtility::TransferFloatArrayFromString(floats, "1.5, 2,x,,3");
    ArrayUtility::TransferIntArrayFromString(ints, "1.5, 2,x,,3");
    EXPECT_EQ(floats, (std::vector{1.5f, 2.0f, 3.0f}));
    // For whole numbers "1.5" is invalid as well and is skipped, not cut to 1. The space before
    // the 2 does no harm in either list.
    EXPECT_EQ(ints, (std::vector{2, 3}));
    EXPECT_EQ(ArrayUtility::SplitArray(std::vector{1, 2, 3, 4}, 1, 2), (std::vector{2, 3}));
    // ints holds two numbers, so there is nothing at index 2. The result is an exception, not a
    // shorter list.
    EXPECT_THROW(ArrayUtility::SplitArray(ints, 1, 2), std::out_of_range);
}

TEST_F(Helpers, ColoursMixAsTheEyeSeesThem) {
    const Colour red{1, 0, 0}, blue{0, 0, 1, 0};
    // Mixing the channels directly would give 0.5, 0 and 0.5. The way through LAB gives a brighter
    // colour whose green is below 0, so the result isn't limited to the displayable range. Alpha
    // is mixed linearly, from 1 to 0.
    const Colour between = ColorUtils::LerpByLAB(red, blue, 0.5f, false);
    EXPECT_NEAR(between.r, 0.790f, 1e-3);
    EXPECT_NEAR(between.g, -0.231f, 1e-3);
    EXPECT_NEAR(between.b, 0.535f, 1e-3);
    EXPECT_EQ(between.a, 0.5f);
    // A position of 1.5 stops at the second colour here. The tolerances are wider because blue
    // doesn't come back exactly from the conversion.
    const Colour end = ColorUtils::LerpByLAB(red, blue, 1.5f, true);
    EXPECT_NEAR(end.b, 1, 2e-3);
    EXPECT_NEAR(end.r, 0, 2e-2);
}

TEST_F(Helpers, WordsBecomeMembers) {
    // Spaces around a name are ignored, but upper and lower case count, and an unknown name or a
    // number throws. The world map's functions below are more lenient: an unknown word gives
    // NoEffect.
    EXPECT_EQ(EnumParse::ParseCPType(" Bubble "), CPType::Bubble);
    EXPECT_EQ(EnumParse::ParseAdNetworkType("8"), AdNetworkType::Default);
    EXPECT_THROW(EnumParse::ParseCPType("bubble"), std::invalid_argument);
    EXPECT_THROW(EnumParse::ParseCPType("5"), std::invalid_argument);
    EXPECT_EQ(EnumsExtensions::WorldMap_ToGeoEffectType("Renew"), GeoEffectType::Reconstruct);
    EXPECT_EQ(EnumsExtensions::WorldMap_ToGeoEffectType("house"), GeoEffectType::NoEffect);
    EXPECT_EQ(EnumsExtensions::WorldMap_ToString(GeoEffectType::NoEffect), "");
    EXPECT_EQ(EnumsExtensions::WorldMap_ToString(WorldMapReward::Renew), "renew");
}

TEST_F(Helpers, LettersCanBeGivenByNumber) {
    auto& label = SceneObject::Make("Label").Add<Label>();
    // The text is split at "#", and a part that begins with 0x is taken as a character's number:
    // 4E2D is 中. Without "#" the text is left alone, even if it looks like such a number.
    TransformExtensions::ChineseCharacterWithPinYin(label, "A#0x4E2D#B");
    EXPECT_EQ(label.Text(), "A中B");
    TransformExtensions::ChineseCharacterWithPinYin(label, "0x4E2D");
    EXPECT_EQ(label.Text(), "0x4E2D");
    // The prefix announces a number, but no hexadecimal digits follow.
    EXPECT_THROW(TransformExtensions::ConvertStringOrInt16ToText(label, "0xyz"), std::invalid_argument);
}

TEST_F(Helpers, ModelsAreCentredOnTheirParent) {
    SceneObject& parent = SceneObject::Make("Parent");
    SceneObject& model = SceneObject::Make("Model", &parent);
    auto& part = SceneObject::Make("Part", &model).Add<TextureWidget>();
    part.SetTexture(Texture::White());
    part.SetSize(10, 20);
    model.Child(0)->SetLocalPosition({30, 0});
    model.SetLocalScale(2);
    // The part is centred on x = 30 and 10 wide, so the area begins at 25, measured in the model's
    // own units. Its centre (30, 0) is 60 away from the model's origin at a scale of 2, hence the
    // position of -60.
    const Rect area = TransformExtensions::AdjustToParentCenter(model);
    EXPECT_EQ(area, (Rect{25, -10, 10, 20}));
    EXPECT_EQ(model.LocalPosition(), Vec3(-60, 0));
    EXPECT_EQ(model.LocalScale(), Vec3(2, 2, 2));
}

TEST_F(Helpers, SingletonsAreNeverRecreated) {
    Only* one = Only::Instance();
    ASSERT_TRUE(one);
    EXPECT_EQ(Only::Instance(), one);
    EXPECT_EQ(one->Object().Name(), "~Only");
    // From here on Instance returns null instead of making a second object, and the search
    // confirms that none was left or created. Callers must therefore expect null after the object
    // is gone.
    one->Object().DestroyNow();
    EXPECT_FALSE(Only::Instance());
    EXPECT_TRUE(Scenes::FindAll<Only>(true).empty());
}

TEST_F(Helpers, AListStopsWithItsLastItemAtTheEdge) {
    SceneObject& list = SceneObject::Make("List");
    auto& panel = list.Add<Panel>();
    panel.SetClips(true);
    panel.SetClipRegion({0, 0}, {100, 200});
    auto& view = list.Add<ScrollView>();
    SceneObject& rows = SceneObject::Make("Rows", &list);
    // The visible area reaches from 100 to -100. With the rows moved up to 75, the first one, 50
    // high, touches the upper edge.
    rows.SetLocalPosition({0, 75});
    auto& grid = rows.Add<Grid>();
    grid.m_arrangement = GridArrangement::Vertical;
    grid.f_cellHeight = 50;
    for (int i = 0; i < 10; ++i) SceneObject::Make("Row", &rows).Add<Widget>().SetSize(100, 50);
    grid.Reposition();

    // Centring the first row would take a shift of -75, but the list doesn't move beyond its
    // beginning.
    Tarvik::Utils::CenterGridItemWithPanel(grid, 0, view, true);
    EXPECT_EQ(list.LocalPosition(), Vec3(0, 0));
    Tarvik::Utils::CenterGridItemWithPanel(grid, 4, view, true);
    EXPECT_EQ(list.LocalPosition(), Vec3(0, 125));  // the fifth row is in the middle
    // The last row is centred at 75 - 9 * 50 = -375. A shift of 375 would leave a gap below it, so
    // the list stops at 10 * 50 - 200 = 300.
    Tarvik::Utils::CenterGridItemWithPanel(grid, 9, view, true);
    EXPECT_EQ(list.LocalPosition(), Vec3(0, 300));
    // There is no row with index 10, and the list stays where it was.
    Tarvik::Utils::CenterGridItemWithPanel(grid, 10, view, true);
    EXPECT_EQ(list.LocalPosition(), Vec3(0, 300));

    // The position and the clip offset have to return together, or the panel would show another
    // part of the list than its position suggests.
    Tarvik::Utils::ResetScroll(panel);
    EXPECT_EQ(list.LocalPosition(), Vec3(0, 0));
    EXPECT_EQ(panel.ClipOffset(), Vec2());
}

TEST_F(Helpers, PlayedBackwardATweenerBeginsAtItsEnd) {
    SceneObject& object = SceneObject::Make("Moved");
    auto& tween = object.Add<TweenPosition>();
    tween.to = {10, 0, 0};
    tween.duration = 1;
    // The 1 stands for the end of the movement, so the object is at to before a frame has run.
    Tarvik::Utils::ResetTween(tween, 1);
    EXPECT_EQ(object.LocalPosition(), Vec3(10, 0));
    Tarvik::Utils::ResetAndPlay(tween, false);
    // Half of the movement's one second, which brings the object from 10 back to about 5. The
    // tolerance leaves room for a few frames.
    Frames(30);
    EXPECT_NEAR(object.LocalPosition().x, 5, 0.5f);
}

}  // namespace
