#include "engine/base/Log.h"
#include "engine/platform/Window.h"
#include "engine/scene/Template.h"
#include "engine/widgets/Collider.h"
#include "game/model/player/AppConfigController.h"
#include "game/screens/ads/promotion/CrossPromotionGenericBtn.h"
#include "game/screens/ads/promotion/CrossPromotionViewController.h"
#include "game/ui/SmallMotions.h"
#include "tests/game/model/player/RecordFixture.h"
#include "tests/support/Allocations.h"

#include <set>
#include <thread>

namespace {

using Drawer = CrossPromotionViewController;
using Names = std::vector<std::string>;

// The drawer without the rest of the game, with a test's list of other games.
class OtherGamesDrawer : public RecordFixture {
protected:
    void TearDown() override {
        RecordFixture::TearDown();
        Fill({});  // restores the packaged list
    }
    static void Fill(std::optional<CPData> data) {
        AppConfigController::GetInstance()->updateAppConfig({}, {}, std::move(data), {}, {});
    }
    static CPUnitData Unit(const std::string& id, CPType type, const std::string& badge = "None",
                           bool isFeatured = false) {
        CPUnitData unit;
        unit.bundleID_GP = id;
        unit.cpType = NamesOf(type)[static_cast<size_t>(type)];
        unit.badgeType = badge;
        unit.isFeatured = isFeatured;
        unit.imagePath = unit.imagePath_HD = "none";
        return unit;
    }
    void Open(std::vector<CPUnitData> units) {
        CPData data;
        data.cpUnitData = std::move(units);
        Fill(std::move(data));
        Restart().data.i_completedGames = 9;
        Window::SetSize(720, 1280);  // an earlier test may have left another size
        m_root = Template::MakeFrom("templates/promotion/Drawer");
        Frames(3);
        GetDrawer().Init();
    }
    static Drawer& GetDrawer() { return *Drawer::GetInstance(); }
    static void SetState(Drawer::State state, bool showQuit = false) {
        GetDrawer().StartRoutine(GetDrawer().setCPState(state, showQuit));
        Frames(90);
    }
    // Returns the games shown by the active cards below `path`; an empty name for a card without a game.
    Names Shown(const std::string& path) const {
        Names names;
        for (const auto* card : m_root->Find("Fit/Root/Body/" + path)->GetAllInChildren<CrossPromotionGenericBtn>()) {
            names.push_back(card->IsEnabled() ? card->currentCPUnitData.bundleID_GP : "");
        }
        return names;
    }
    SceneObject* m_root = nullptr;
};

TEST_F(OtherGamesDrawer, ShowsNoGameTwice) {
    const auto others = [](int count) {
        std::vector<CPUnitData> units;
        for (int i = 0; i < count; ++i) units.push_back(Unit("other" + std::to_string(i), CPType::Icon_Bar));
        return units;
    };
    const auto with = [](std::vector<CPUnitData> units, std::vector<CPUnitData> more) {
        units.insert(units.end(), more.begin(), more.end());
        return units;
    };
    const CPUnitData hot1 = Unit("hot1", CPType::Icon_Bar, "Hot"), hot2 = Unit("hot2", CPType::Icon_Bar, "New"),
                     hot3 = Unit("hot3", CPType::Icon_Bar, "Hot"), hot4 = Unit("hot4", CPType::Icon_Bar, "Hot"),
                     star = Unit("star", CPType::Icon_Bar, "Hot", true);
    const struct {
        std::vector<CPUnitData> l_units;
        const char* s_featured;  // prefix of the game in the large slot
        size_t i_cards, i_hot;   // in the other four slots
    } cases[] = {
        {with(others(6), {hot1, hot2}), "other", 4, 2},
        {with(others(6), {hot1, star}), "star", 4, 1},
        {{hot1, hot2, hot3, hot4}, "hot", 3, 3},
        {{star, hot1}, "star", 1, 1},
        {{hot1}, "hot", 0, 0},
    };
    for (const auto& one : cases) {
        Open(one.l_units);
        SetState(Drawer::State::HideToShowCP);
        const Names featured = Shown("Row/Featured"), row = Shown("Row/Others");
        ASSERT_EQ(featured.size(), 1u);
        EXPECT_TRUE(featured[0].starts_with(one.s_featured)) << featured[0];
        EXPECT_EQ(row.size(), one.i_cards);
        EXPECT_EQ(
            static_cast<size_t>(std::ranges::count_if(row, [](const auto& name) { return name.starts_with("hot"); })),
            one.i_hot);
        std::set<std::string> all(row.begin(), row.end());
        all.insert(featured[0]);
        EXPECT_EQ(all.size(), row.size() + 1);
        EXPECT_FALSE(all.contains(""));
    }
}

TEST_F(OtherGamesDrawer, PagesShowTheRemainingGames) {
    std::vector<CPUnitData> units;
    for (int i = 0; i < 13; ++i) units.push_back(Unit("icon" + std::to_string(i), CPType::Icon_Panel));
    for (int i = 0; i < 3; ++i) units.push_back(Unit("banner" + std::to_string(i), CPType::Banner_Panel_Horizontal));
    units.emplace_back().cpType = "Icon_Roof";  // an unknown type is logged and skipped
    Open(units);
    SetState(Drawer::State::FullScreenCP);
    EXPECT_EQ(Shown("Feature"), (Names{"banner0", "banner1", "banner2", ""}));

    const auto next = [&] { return m_root->Find("Fit/Root/Body/Games/Next")->Get<Collider>()->IsPressable(); };
    GetDrawer().clickedCategory(CrossPromotionCategoryType::Games);
    Frames(10);
    EXPECT_EQ(Shown("Games").size(), 6u);
    EXPECT_TRUE(next());
    for (int i = 0; i < 5; ++i) GetDrawer().clickedViewBtn(CrossPromotionViewBtnType::NextPage);
    Frames(10);
    EXPECT_EQ(Shown("Games"), Names{"icon12"});
    EXPECT_FALSE(next());
}

TEST_F(OtherGamesDrawer, ExtraBannersAreChosenAtRandom) {
    std::vector<CPUnitData> units;
    for (int i = 0; i < 5; ++i) units.push_back(Unit("banner" + std::to_string(i), CPType::Banner_Panel_Horizontal));
    Open(units);
    std::set<std::string> seen;
    for (int i = 0; i < 12; ++i) {
        SetState(Drawer::State::FullScreenCP);
        const Names banners = Shown("Feature");
        EXPECT_EQ(std::set(banners.begin(), banners.end()).size(), 4u);
        seen.insert(banners.begin(), banners.end());
        SetState(Drawer::State::SmallCP);
    }
    EXPECT_EQ(seen.size(), 5u);
}

TEST_F(OtherGamesDrawer, OpensAndClosesCompletely) {
    Open({Unit("one", CPType::Icon_Bar)});
    EventCounter<> shown(Drawer::OnCPPanelShown), small(Drawer::OnCPPanelSmallScreen), hidden(Drawer::OnCPPanelHidden);
    SceneObject &root = *m_root->Find("Fit/Root"), &body = *m_root->Find("Fit/Root/Body");
    EXPECT_FALSE(root.IsActiveSelf());

    SetState(Drawer::State::HideToShowCP);
    EXPECT_EQ(GetDrawer().getCurrentState(), Drawer::State::SmallCP);  // entered automatically
    const float low = body.LocalPosition().y;
    SetState(Drawer::State::SmallCP);
    EXPECT_EQ(shown.i_count + small.i_count, 2);
    EXPECT_EQ(body.LocalPosition().y, low);

    // Hides the drawer while it is fully open: the screen below must react to touches again.
    SetState(Drawer::State::FullScreenCP);
    EXPECT_FALSE(GetDrawer().canClick());
    EXPECT_GT(body.LocalPosition().y, low + 800);
    EXPECT_TRUE(m_root->Find("Fit/Root/Shade")->Get<Collider>()->IsEnabled());
    SetState(Drawer::State::HideCP);
    EXPECT_EQ(hidden.i_count, 1);
    EXPECT_FALSE(root.IsActiveSelf());
    EXPECT_FALSE(m_root->Find("Fit/Root/Shade")->Get<Collider>()->IsEnabled());

    // Opened and disabled within one frame.
    GetDrawer().StartRoutine(GetDrawer().setCPState(Drawer::State::FullScreenCP));
    SetState(Drawer::State::Disable);
    EXPECT_FALSE(root.IsActiveSelf());
}

TEST_F(OtherGamesDrawer, StaysClosedWithoutGames) {
    Open({});
    GetDrawer().showBubble();
    SetState(Drawer::State::HideToShowCP);
    EXPECT_FALSE(m_root->Find("Fit/Root")->IsActiveSelf());
    EXPECT_FALSE(m_root->Find("Fit/Sky/Place/Bubble")->IsActiveSelf());
}

TEST_F(OtherGamesDrawer, OpensAfterAStateInWhichItNeverAppeared) {
    const auto expectOpen = [this] {
        SetState(Drawer::State::FullScreenCP);
        EXPECT_EQ(Shown("Feature").front(), "wide");
        GetDrawer().clickedViewBtn(CrossPromotionViewBtnType::StayApp);
        Frames(90);
        EXPECT_FALSE(m_root->Find("Fit/Root")->IsActiveSelf());
    };
    Open({Unit("one", CPType::Icon_Bar), Unit("wide", CPType::Banner_Panel_Horizontal)});
    GetDrawer().StartRoutine(GetDrawer().setCPState(Drawer::State::SmallCP));  // replaced in the same frame
    expectOpen();
    GetDrawer().setExternalCPActivateConstraint([] { return false; });
    SetState(Drawer::State::HideToShowCP);
    expectOpen();
}

// A card ignores taps while it has no game.
TEST_F(OtherGamesDrawer, CardsWithoutAGameIgnoreTaps) {
    Open({Unit("one", CPType::Icon_Bar)});
    auto* card = m_root->Find("Fit/Root/Body/Row/Featured")->GetInChildren<CrossPromotionGenericBtn>(true);
    ASSERT_TRUE(card);
    card->OnClick();
    SetState(Drawer::State::HideToShowCP);
    EXPECT_EQ(card->currentCPUnitData.bundleID_GP, "one");
    card->readyLoadingIcon();
    card->OnClick();  // its next game isn't loaded yet
    EXPECT_EQ(GetDrawer().getCurrentState(), Drawer::State::SmallCP);
}

TEST_F(OtherGamesDrawer, IdleFramesDontAllocate) {
    Open({Unit("one", CPType::Icon_Bar), Unit("two", CPType::Icon_Bar), Unit("wide", CPType::Banner_Panel_Horizontal)});
    int answers = Log::Count(Log::Level::Warning);
    for (const auto& [state, cards] :
         {std::pair(Drawer::State::HideToShowCP, 2), std::pair(Drawer::State::FullScreenCP, 1)}) {
        SetState(state);
        answers += cards;  // background threads look for the pictures; each missing one logs a warning
        for (int i = 0; i < 5000 && Log::Count(Log::Level::Warning) < answers; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Frames(1);
        }
        ASSERT_EQ(Log::Count(Log::Level::Warning), answers);
        Frames(2);
        const long before = Allocations::Count();
        Frames(10);
        EXPECT_EQ(Allocations::Count(), before);
    }
}

}  // namespace
