/*
 * Runs the developers' inventory tools on small scenes built by each test and checks what they
 * list or change. The fixture loads the scene with the tools, makes two atlases and an empty room;
 * a test puts widgets into the room, fills the public fields of a tool, calls its action and reads
 * the result from the same fields. Changes made by tools also end up in the static list
 * SceneChanges::l_changes.
 */
#include "engine/widgets/Widget.h"
#include "game/debug/inventory/AtlasCheckers.h"
#include "game/debug/inventory/AtlasTool.h"
#include "game/debug/inventory/CreateTiles.h"
#include "game/debug/inventory/EnableOffedObj.h"
#include "game/debug/inventory/FontTool.h"
#include "game/debug/inventory/LabelCheckers.h"
#include "game/debug/inventory/Rename.h"
#include "game/debug/inventory/SceneChanges.h"
#include "game/debug/inventory/Spr2DTool.h"
#include "game/debug/inventory/TextureTool.h"
#include "tests/support/SceneFixture.h"

namespace {

class InventoryTest : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        // The list is static and would still hold the changes of an earlier test, while one test
        // expects exactly one entry.
        SceneChanges::l_changes.clear();
        Scenes::Load("Inventories");
        Frames(2);
        m_tools = Scenes::FindAnyObject("Inventories");
        // Both atlases have a sprite named ball, so a widget showing it can move from toys to
        // boats. The sprites car and kite exist in toys alone.
        Atlas::Make("toys", Image(8, 8),
                    {{"ball", {0, 0, 4, 4}, {}}, {"car", {4, 0, 4, 4}, {}}, {"kite", {0, 4, 4, 4}, {}}});
        Atlas::Make("boats", Image(8, 8), {{"ball", {0, 0, 2, 2}, {}}});
        m_room = &SceneObject::Make("Room");
    }
    template <class T>
    T& Tool() {
        // The argument true includes inactive objects in the search. The result is dereferenced at
        // once, so the loaded scene must contain a T.
        return *m_tools->GetInChildren<T>(true);
    }
    // The sprite's name serves as the object's name too. With isActive false the widget sits on an
    // object that is switched off from the start.
    SpriteWidget& AddSprite(const std::string& sprite, bool isActive = true) {
        SpriteWidget& widget = SceneObject::Make(sprite, m_room.Get(), isActive).Add<SpriteWidget>();
        widget.SetSprite("toys", sprite);
        return widget;
    }
    Label& AddLabel(int weight, int depth) {
        Label& label = SceneObject::Make("Label", m_room.Get()).Add<Label>();
        TextStyle style;
        style.i_weight = weight;
        label.SetStyle(style);
        label.SetDepth(depth);
        return label;
    }
    // Gives the sprite names listed for one atlas. A missing atlas yields the single entry "no
    // atlas", so a failed comparison tells it apart from an atlas with an empty list.
    static std::vector<std::string> NamesOf(const AtlasAnalyze::Names& names, const std::string& atlas) {
        const auto found = std::ranges::find(names, atlas, &AtlasTool::AtlasSpriteNameEntries::s_atlasName);
        return found == names.end() ? std::vector<std::string>{"no atlas"} : found->l_spriteNames;
    }

    Ref<SceneObject> m_tools, m_room;
};

// Counts how often objects get enabled, which shows whether a tool has switched a hidden object
// on. The count is static, so a test sets it to 0 before use.
class EnableCounter : public Component {
public:
    static inline int i_count = 0;
    void OnEnable() override { ++i_count; }
};
REGISTER_COMPONENT(EnableCounter);

}  // namespace

TEST_F(InventoryTest, FontsGiveTheirGroupsOneOrderAndAnotherFont) {
    // Three labels share weight 600 with depths from 2 to 9, and the fourth forms a group of its
    // own with weight 800.
    const std::vector<Label*> labels{&AddLabel(600, 5), &AddLabel(600, 2), &AddLabel(600, 9), &AddLabel(800, 1)};
    FontTool& fonts = Tool<FontTool>();
    fonts._FindAll();
    ASSERT_EQ(fonts.l_entries.size(), 2u);
    EXPECT_EQ(fonts.l_entries[0].font, "Manrope 600");
    EXPECT_EQ(fonts.l_entries[0].depth.from, 2);
    EXPECT_EQ(fonts.l_entries[0].depth.to, 9);
    // The whole group moves to its lowest depth: 5, 2 and 9 all become 2.
    fonts.UpdateTargetDepth();
    for (int i = 0; i < 3; ++i) EXPECT_EQ(labels[static_cast<size_t>(i)]->Depth(), 2);
    EXPECT_EQ(fonts.l_entries[0].depth.to, 2);

    // No label uses weight 700, so this conversion finds nothing and both groups remain.
    fonts.RClickToConvertFont.from = "Manrope 700";
    fonts.RClickToConvertFont.to = "Manrope 800";
    fonts._ConvertFont();
    EXPECT_EQ(fonts.l_entries.size(), 2u);
    // The target is still Manrope 800 from above, so the two groups merge into one with four
    // labels. Their depths are 2, 2, 2 and 1, hence the upper end of 2.
    fonts.RClickToConvertFont.from = "Manrope 600";
    fonts._ConvertFont();
    ASSERT_EQ(fonts.l_entries.size(), 1u);
    EXPECT_EQ(fonts.l_entries[0].l_labels.size(), 4u);
    EXPECT_EQ(fonts.l_entries[0].depth.to, 2);
    EXPECT_EQ(labels[0]->Style().i_weight, 800);
}

TEST_F(InventoryTest, NoUsedPictureCountsAsUnused) {
    AddSprite("ball");
    // An inactive widget counts as a user as well, otherwise car would be reported as unused
    // together with kite.
    AddSprite("car", false);
    AtlasTool& tool = Tool<AtlasTool>();
    tool.FindAll();
    AtlasTool& other = SceneObject::Make("Other").Add<AtlasTool>();
    // The second tool also names car, so of the two sprites used in the scene only ball belongs to
    // a single tool.
    other.l_nameEntries = {{"toys", {"car"}}, {"nowhere", {"x"}}};
    AtlasAnalyze& analyse = Tool<AtlasAnalyze>();
    analyse.all.push_back(&other);
    analyse.allAtlas = {"toys"};
    analyse.FindUnique();
    EXPECT_EQ(NamesOf(analyse.l_unique, "toys"), (std::vector<std::string>{"ball"}));
    analyse.FindUnused();
    EXPECT_EQ(NamesOf(analyse.l_unused, "toys"), (std::vector<std::string>{"kite"}));
}

TEST_F(InventoryTest, CheckersIncludeHiddenObjectsWithoutEnablingThem) {
    SceneObject& hidden = SceneObject::Make("Hidden", m_room.Get(), false);
    hidden.Add<EnableCounter>();
    SpriteWidget& below = SceneObject::Make("Below", &hidden).Add<SpriteWidget>();
    below.SetSprite("toys", "ball");
    // This widget uses the same atlas but lies outside the room, so it must not appear in the
    // results for the room.
    SceneObject::Make("Elsewhere", nullptr, false).Add<SpriteWidget>().SetSprite("toys", "kite");
    AddLabel(700, 0);
    EnableCounter::i_count = 0;

    AtlasUsingChecking& atlases = Tool<AtlasUsingChecking>();
    atlases.go_root = {m_room};
    // The search has to reach Below through its inactive parent, yet leave that parent switched
    // off; the counter is checked further down.
    atlases.searchUIButtonOffset();
    ASSERT_EQ(atlases.list_atlas.size(), 1u);
    EXPECT_EQ(atlases.list_atlas[0].list_go, (std::vector<Ref<SceneObject>>{&below.Object()}));
    LabelChecker& fonts = Tool<LabelChecker>();
    fonts.go_root = {m_room};
    fonts.searchUIButtonOffset();
    EXPECT_EQ(fonts.list_font.at(0).font, "Manrope 700");
    ChangeAtlas& change = Tool<ChangeAtlas>();
    change.go_root = m_room;
    change.uiFrom = "toys";
    change.uiTo = "boats";
    change.changeAtlas();
    EXPECT_EQ(below.GetSprite()->m_atlas->Name(), "boats");
    EXPECT_EQ(EnableCounter::i_count, 0);
    EXPECT_FALSE(hidden.IsActiveSelf());
    // Only the ball under Hidden used toys within the room, so exactly one change is recorded,
    // with the full path of its object.
    ASSERT_EQ(SceneChanges::l_changes.size(), 1u);
    EXPECT_EQ(SceneChanges::l_changes[0].s_path, "Room/Hidden/Below");

    EnableOffedObj& enable = Tool<EnableOffedObj>();
    enable.go_root = {m_room};
    // Now the hidden object is meant to be enabled, which raises the counter to 1. The second call
    // finds nothing more to enable and must keep the remembered object, because DisableBackObj
    // needs it to restore the old state.
    enable.enableDisabledObj();
    EXPECT_EQ(EnableCounter::i_count, 1);
    enable.enableDisabledObj();
    EXPECT_EQ(enable.go_disabledObject.size(), 1u);
    enable.DisableBackObj();
    EXPECT_FALSE(hidden.IsActiveSelf());
}

TEST_F(InventoryTest, TexturesAreListedOnceAndLargestFirst) {
    const TexturePtr small = Texture::FromImage("small", Image(4, 4)), large = Texture::FromImage("large", Image(9, 9));
    // Four widgets hold two different textures: small twice, large once, and one widget has none.
    for (const TexturePtr& texture : {TexturePtr(), small, large, small})
        SceneObject::Make("Picture", m_room.Get(), false).Add<TextureWidget>().SetTexture(texture);
    TextureTool& tool = Tool<TextureTool>();
    tool.FindAllInScene();
    ASSERT_EQ(tool.entry.l_infos.size(), 2u);
    EXPECT_EQ(tool.entry.l_infos[0].s_name, "large");
    // Widgets are listed singly even when they share a texture, and the one without a texture
    // comes last.
    ASSERT_EQ(tool.entry.l_texes.size(), 4u);
    EXPECT_FALSE(tool.entry.l_texes[3]->GetTexture());
}

TEST_F(InventoryTest, LevelsAreLaidOutByTheirNumbers) {
    CreateTiles& tiles = Tool<CreateTiles>();
    tiles.DO();
    const ObjectList laid = tiles.Object().Children();
    ASSERT_EQ(laid.size(), 16u);
    // Names count from 1, so index 6 holds level 7. The tile sprite pads the number to two digits,
    // as in tile_07.
    EXPECT_EQ(laid[6]->Name(), "7");
    EXPECT_EQ(laid[6]->Find("Cell")->Get<Sprite2DWidget>()->GetSprite()->s_name, "tile_07");
    EXPECT_EQ(laid[15]->Find("House")->Get<Sprite2DWidget>()->GetSprite()->s_name, "tile_building_16");
    EXPECT_EQ(laid[15]->Find("Lights")->Get<Sprite2DWidget>()->GetSprite()->s_name, "tile_buildingLight_16");
    EXPECT_TRUE(laid[0]->IsActiveSelf());
    // A second run adds another 16 tiles to the existing ones.
    tiles.DO();
    EXPECT_EQ(tiles.Object().ChildCount(), 32);
}

TEST_F(InventoryTest, SpritesAreExchangedByTheTable) {
    SpriteRenderer& renderer = SceneObject::Make("Car", m_room.Get()).Add<SpriteRenderer>();
    renderer.SetSpriteName("toys/car");
    // The object is inactive, so the tool has to find hidden widgets too.
    Sprite2DWidget& widget = SceneObject::Make("Ball", m_room.Get(), false).Add<Sprite2DWidget>();
    widget.SetSpriteName("toys/ball");
    Spr2DTool& tool = Tool<Spr2DTool>();
    tool._FindAll();
    tool.l_replaceFrom = {"toys/ball", "toys/car"};
    tool.l_replaceTo = {"toys/kite"};  // the second has no replacement and stays
    tool._ReplaceAll();
    EXPECT_EQ(widget.GetSprite()->s_name, "kite");
    EXPECT_EQ(renderer.GetSprite()->s_name, "car");
}

TEST_F(InventoryTest, ObjectsAreNumbered) {
    Rename& tool = Tool<Rename>();
    for (int i = 0; i < 3; ++i) tool.l_go.push_back(&SceneObject::Make("Thing"));
    // Numbering starts at 1, so the third object, at index 2, becomes c_3.
    tool.d_debug();
    EXPECT_EQ(tool.l_go[2]->Name(), "c_3");
}
