#include "engine/base/Log.h"
#include "game/model/services/EventRecorder.h"
#include "game/screens/ads/promotion/App.h"
#include "game/screens/ads/promotion/CPController.h"
#include "game/screens/ads/promotion/DyanmicLinkController.h"
#include "game/screens/ads/promotion/InviteService.h"
#include "game/screens/ads/promotion/PromotionAddress.h"
#include "tests/support/SceneFixture.h"

namespace {

class PromotionLinks : public SceneFixture {
protected:
    void SetUp() override {
        SceneFixture::SetUp();
        EventRecorder::Clear();
        PlatformSettings& settings = SceneObject::Make("Platform").Add<PlatformSettings>();
        settings.currentBundleID = "org.me";
        settings.platformInfo.emplace_back().bundleID = "org.me";
        settings.init();
    }
    static std::vector<std::string> DeepLinkReports() {
        std::vector<std::string> reports;
        for (const std::string& event : EventRecorder::All()) {
            if (event.find("DeepLinked") != std::string::npos) reports.push_back(event);
        }
        return reports;
    }
};

TEST_F(PromotionLinks, AreBuiltByteForByte) {
    CPUnitData unit;
    unit.bundleID_iOS = unit.bundleID_GP = "org.b";
    unit.badgeType = "Hot";
    unit.storeURL = "https://store.example/a";
    unit.dynamicLink = "https://go.example/x";
    EXPECT_EQ(CPController::getDynamicLink(unit, "Games", "SmallCP", false),
              "https://go.example/x?link=https://store.example/a?cpc%3DGames%26cps%3DSmallCP%26cpb%3DHot%26fa%3Dorg.me"
              "%26i%3DFalse&apn=org.b&ibi=org.b");
    unit.dynamicLink.clear();
    EXPECT_EQ(CPController::getDynamicLink(unit, "Games", "SmallCP", true), "");
}

TEST_F(PromotionLinks, ReceivedLinksReportTheirOrigin) {
    SceneObject::Make("Links").Add<DyanmicLinkController>();
    Frames(1);
    const std::string whole = "https://store.example/a?cpc=Games&cps=SmallCP&cpb=Hot&fa=org.me&i=False";
    InviteService::Receive(whole);
    ASSERT_EQ(DeepLinkReports().size(), 2u);
    EXPECT_NE(DeepLinkReports()[0].find("Games__SmallCP"), std::string::npos) << DeepLinkReports()[0];
    EXPECT_NE(DeepLinkReports()[1].find("False"), std::string::npos) << DeepLinkReports()[1];

    const int errors = Log::Count(Log::Level::Error);
    InviteService::Receive(whole.substr(0, whole.rfind('&')));
    InviteService::Receive("https://store.example/a?cpc");
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 2) << Log::LastText();
    InviteService::Receive(whole + std::string(5000, 'x'));
    EXPECT_EQ(DeepLinkReports().size(), 2u);
}

TEST_F(PromotionLinks, QueriesAreReadWhateverTheyHold) {
    const auto queries = DyanmicLinkController::GetQueries("https://a.example/p?a=1&b&a=2&c=3=4&d=#e=5");
    ASSERT_EQ(queries.size(), 3u);
    EXPECT_EQ(queries.find("a")->second, "1");
    EXPECT_EQ(queries.find("c")->second, "3");
    EXPECT_EQ(queries.find("d")->second, "");
}

TEST(PromotionAddresses, LeadToAFilmOrOutsideOrNowhere) {
    const struct {
        const char *s_address, *s_film;
    } cases[] = {
        {"https://veldaria.invalid/tidewater-tram", "tidewater_tram"},
        {"https://veldaria.invalid/go?link=https://veldaria.invalid/lantern-post?cpc%3DGames&apn=a&ibi=a",
         "lantern_post"},
        {"https://store.example/tidewater-tram", ""},
        {"https://veldaria.invalid.example/tidewater-tram", ""},
    };
    for (const auto& one : cases) EXPECT_EQ(PromotionAddress::FilmOf(one.s_address), one.s_film) << one.s_address;

    for (const char* refused : {"file:///etc/passwd", "http://store.example/a", "https://a b;c", ""}) {
        const int errors = Log::Count(Log::Level::Error);
        PromotionAddress::Open(refused);
        EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1) << refused;
    }
}

TEST(PromotedApps, NeedAllButThreeOfTheirPictures) {
    App whole;
    whole.appID = whole.storeURL = whole.icon = whole.name = whole.urlScheme = "a";
    whole.banner_landscape_small = whole.banner_landscape_medium = whole.banner_landscape_rounded = "a";
    whole.banner_portrait_small = "a";
    EXPECT_TRUE(App::CheckAppValid(whole));
    App lacking = whole;
    lacking.banner_landscape_rounded = "";
    EXPECT_FALSE(App::CheckAppValid(lacking));
}

}  // namespace
