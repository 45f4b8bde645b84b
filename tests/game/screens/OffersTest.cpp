/*
 * Checks that features which depend on an outside service appear only when its address or key is
 * configured. The first test reads the names of all text settings from the settings file, looks
 * each up in a table of features, and tries the feature with the setting filled and then emptied.
 * The second plays a game and returns to the title to see whether a question pops up. The helpers
 * go back to the title after looking, so that they can be called repeatedly.
 */
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/Settings.h"
#include "game/model/economy/PackPrices.h"
#include "game/model/player/PlayerDataController.h"
#include "game/model/services/QorvinGDPRUtils.h"
#include "game/screens/KeshAboutComponent.h"
#include "game/screens/PopupComponent.h"
#include "game/screens/SettingsComponent.h"
#include "game/screens/root/PopupManager.h"
#include "tests/game/screens/GameFixture.h"

#include <nlohmann/json.hpp>

namespace {

using Strings = std::vector<std::string>;

// Collects the paths of all text settings, such as "store.address". Any of them may be empty.
void AddTexts(const nlohmann::json& json, const std::string& path, Strings& texts) {
    for (const auto& [name, value] : json.items()) {
        const std::string whole = path.empty() ? name : path + "." + name;
        // Nested objects extend the path, so "address" inside "store" becomes "store.address".
        // Numbers, booleans and arrays are passed over.
        if (value.is_object()) AddTexts(value, whole, texts);
        if (value.is_string()) texts.push_back(whole);
    }
}

class OptionalOffers : public GameFixture {
protected:
    void SetUp() override {
        GameFixture::SetUp();
        SkipTutorials();
    }
    // Returns the view that opens after answering "Do you like the game?".
    static std::string AnswerLikePopup(bool isLiked) {
        PopupManager::Instance->NewAskForLikePopup();
        Settle();
        Click(isLiked ? PopupComponent::Instance->btn_yes : PopupComponent::Instance->btn_no);
        // The view has to be read before the stack is emptied. The clean-up then lets the next
        // call start from the title again.
        const std::string view = View();
        Screens().RemoveAllViews();
        Screens().ViewToStart(false);
        Settle();
        return view;
    }
    static bool AsksForConsent() { return QorvinGDPRUtils::Instance->IsQuestionDue(); }
    static bool HasAbout() {
        // Settings is opened anew for each call, so the button reflects the setting as it is now.
        Screens().AddViewOnTop(UIView::Settings);
        Settle();
        const auto* settings = dynamic_cast<SettingsComponent*>(Screens().FindScreen(UIView::Settings));
        const bool isThere = settings->btn_about->Object().IsActiveSelf();
        Screens().Back();
        Settle();
        return isThere;
    }
    static bool SellsAdRemoval() { return PackPrices::Of("remove_ads").has_value(); }
};

// Each setting needs an entry here: either the feature that it enables, or NONE if no screen depends on it.
TEST_F(OptionalOffers, DependOnTheirSetting) {
    struct Offer {
        bool (*a_isMade)();
        const char* s_requiredSetting = "";  // another setting that the feature requires
    };
    constexpr bool (*NONE)() = nullptr;
    const std::map<std::string, Offer> offers{
        {"store.address", {[] { return AnswerLikePopup(true) == "Popup_Rating"; }}},
        {"comments.address", {[] { return AnswerLikePopup(false) == "Popup_Comment"; }}},
        {"publisher.address", {HasAbout}},
        {"reports.address", {AsksForConsent}},
        {"attribution.address", {AsksForConsent, "attribution.key"}},
        {"attribution.key", {AsksForConsent, "attribution.address"}},
        {"ping", {NONE}},  // only for a server on another computer, which itself needs consent
        {"server.address", {AsksForConsent}},
        {"advertising.interstitial", {SellsAdRemoval}},
        {"advertising.banner", {SellsAdRemoval}},
        {"advertising.rewarded", {NONE}},
        {"advertising.app", {NONE}},
        {"attribution.product", {NONE}},
        {"configuration.versionServer", {NONE}},
        {"configuration.dataServer", {NONE}},
        {"reports.videoNetwork", {NONE}},
        {"server.folder", {NONE}},
        {"timeZone.address", {NONE}},
        {"timeZone.key", {NONE}},
        {"videos.address", {NONE}},  // unused: the game plays its own video for each skill
    };
    Strings settings;
    // The last argument lets the parser accept comments in the file, and the one before it makes a
    // syntax error throw.
    const std::string file = Files::Read(Resources::FindFile("config/settings.json").value()).value();
    AddTexts(nlohmann::json::parse(file, nullptr, true, true), "", settings);
    for (const std::string& setting : settings) {
        SCOPED_TRACE(setting);
        const auto offer = offers.find(setting);
        ASSERT_NE(offer, offers.end()) << "new setting: add it to the table above";
        if (!offer->second.a_isMade) continue;
        // For "attribution.address", the key is filled as well, so the feature appears. Then only
        // the address is emptied while the key stays, and the feature must vanish. The row for the
        // key does the reverse, which together shows that both are needed.
        const std::string before = Settings::Text(setting), with = offer->second.s_requiredSetting;
        Settings::Set(setting, "https://there.invalid");
        if (!with.empty()) Settings::Set(with, "0123456789abcdef");
        EXPECT_TRUE(offer->second.a_isMade());
        Settings::Set(setting, "");
        EXPECT_FALSE(offer->second.a_isMade());
        // Later rows may share the same feature, so the setting gets its former value back before
        // the next one is tried.
        Settings::Set(setting, before);
        if (!with.empty()) Settings::Set(with, "");
    }
}

TEST_F(OptionalOffers, NoQuestionWithoutAConfiguredAction) {
    // Enough completed games for the question to be due, so that the address is the only
    // difference between the two rounds below.
    PlayerData::Instance().i_completedGamesThisVersion = 100;
    const auto playAndReturn = [] {
        Session().Play(false);
        Settle();
        Screens().Game_Home();
        Settle();
        // The question may come some time after the title has settled, so its absence means
        // something only after a further wait.
        Frames(120);
        return View();
    };
    EXPECT_EQ(playAndReturn(), "Start");
    Settings::Set("comments.address", "https://there.invalid");
    EXPECT_EQ(playAndReturn(), "Popup");
    Settings::Set("comments.address", "");
}

}  // namespace
