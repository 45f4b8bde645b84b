// Finds references that the code declares but no scene sets. At run time a screen without its finger, trail or sound
// reports nothing; it just shows less.

#include "engine/scene/SceneJson.h"
#include "tests/game/screens/GameFixture.h"

#include <set>

namespace {

// Records each reference of a component as "Class.field".
class ReferenceWalker : public SceneWriter {
public:
    void Walk(Component& component) {
        s_class = component.ClassName();
        s_field.clear();
        Item(component);
    }
    std::set<std::string> l_bound, l_assigned;

protected:
    bool BeginField(const char* name, const FieldOptions& options) override {
        if (i_depth++ == 0) s_field = name;
        if (SceneWriter::BeginField(name, options)) return true;
        --i_depth;
        return false;
    }
    void EndField() override {
        --i_depth;
        SceneWriter::EndField();
    }
    void Reference(ReferenceAccess& access) override {
        const std::string name = s_class + "." + s_field;
        l_bound.insert(name);
        if (access.Get()) l_assigned.insert(name);
        SceneWriter::Reference(access);
    }

private:
    std::string s_class, s_field;
    int i_depth = 0;
};

// Optional for all widgets and tweeners.
constexpr std::array OPTIONAL_FIELDS{"leftAnchor", "rightAnchor", "bottomAnchor", "topAnchor", "eventReceiver"};

constexpr std::array ALLOWED_UNSET{
    // Unused outside the scene of matches, or not available yet.
    "TileView.spr_stone_bg",                 // matches
    "TileView.sprU2d_light",                 // tiles in lists aren't lit
    "StartComponent.tweener_upgradeNotify",  // the badge of the map button on the title screen
    // Set in the scene of matches.
    "TileViewController.holeView", "TileViewController.pool_highlight", "TileViewController.pool_tags",
    "TileViewController.rocketView", "ViewController.trans_shadow_mp", "ViewController.trans_tileView_mp",
    // Found or set at run time.
    "EnvironmentController.go_land", "ReverseScale.scaleWithResolution", "StoneReduceVFX.tran_target",
    "TweenPositionVariant.trans", "TweenTransformVariant.from",
    "CrossPromotionCategoryBtn.crossPromotionViewController", "GenericMenuViewBackBtn.comp_belong",
    // Optional parts of a layout; our screens show the same in another way.
    "CPComponent.anim", "CPQuitComponent.anim", "TileSelectorView.anim", "PopupPackageComponent.tex_poster_title",
    "ShopBtn2.spr_gem", "ShopComponent.btn_Daily_Item", "ShopComponent.goDailyDeals", "ShopComponent.spr_gem",
    "ShopComponent.spr_gem_new", "ShopHeartsPackageBtn.spr_gem", "ShopPackageBtn.spr_title", "ShopPackageBtn.tex_desc",
    "ShopPackageBtn.tex_title", "ProgressBar.thumb"};

bool Contains(const auto& names, std::string_view name) { return std::ranges::find(names, name) != names.end(); }

class References : public GameFixture {};

}  // namespace

TEST_F(References, AreSetInAtLeastOneScene) {
    Frames(60);  // until the first ships and planes travel around the globe
    ReferenceWalker walker;
    for (Component* component : Scenes::FindAll<Component>(true)) walker.Walk(*component);
    EXPECT_GT(walker.l_assigned.size(), 400u);
    for (const std::string& name : walker.l_bound) {
        if (Contains(OPTIONAL_FIELDS, name.substr(name.find('.') + 1))) continue;
        EXPECT_NE(walker.l_assigned.contains(name), Contains(ALLOWED_UNSET, name)) << name;
    }
}
