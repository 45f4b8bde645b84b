/*
 * Checks which language the game chooses at its start and whether the player's pick outlives a
 * restart. Begin plays such a start under a given system locale; the choice is then read from
 * Texts. A language saved in the preferences goes before the system's, so tests delete or set that
 * entry before they call Begin.
 */
#include "game/model/shell/LocalizationController.h"

#include "engine/base/Log.h"
#include "engine/data/Texts.h"
#include "tests/game/model/player/RecordFixture.h"
#include "tests/support/ScopedLocale.h"

namespace {

class Localization : public RecordFixture {
protected:
    // In the order of the start-up: the language first, then the player's record.
    static LocalizationController& Begin(const char* system, const char* list = "") {
        // The locale holds until the method returns, so the choice has to be made during the Init
        // calls.
        const ScopedLocale locale(system, list);
        // Destroys the objects of an earlier call, so a reference returned by that call is no
        // longer valid.
        Scenes::Clear();
        auto& player = SceneObject::Make("Player").Add<PlayerDataController>();
        auto& language = SceneObject::Make("Language").Add<LocalizationController>();
        language.csv = "texts/texts";
        language.Init();
        player.Init();
        return language;
    }
};

TEST_F(Localization, FollowsTheSystemAndFallsBackToEnglish) {
    // The country matters where a language has two variants: "zh" alone gives t.chinese, zh_CN
    // gives s.chinese. An encoding after the dot makes no difference.
    const std::vector<std::pair<const char*, const char*>> CASES{{"pt_BR.UTF-8", "brazilian portuguese"},
                                                                 {"zh", "t.chinese"},
                                                                 {"zh_CN.UTF-8", "s.chinese"},
                                                                 {"th_TH.UTF-8", "thai"},
                                                                 {"de_DE", "german"},
                                                                 {"C", "english"},
                                                                 {"id_ID", "english"}};
    const int errors = Log::Count(Log::Level::Error);
    for (const auto& [system, expected] : CASES) {
        Preferences::Delete("Language");
        Begin(system);
        EXPECT_EQ(Texts::Language(), expected) << system;
    }
    // One error for seven starts: "C" leads to English without a complaint.
    EXPECT_EQ(Log::Count(Log::Level::Error), errors + 1);  // there are no Indonesian texts

    Preferences::Delete("Language");
    // The list goes before the system's German. Swedish and Indonesian are passed over, and fr_CA
    // is accepted as French although the country differs.
    Begin("de_DE.UTF-8", "sv:id:fr_CA:de");
    EXPECT_EQ(Texts::Language(), "french") << "the first language of the list that the game has";
}

TEST_F(Localization, ThePlayersPickIsAnnouncedOnceAndLasts) {
    LocalizationController& language = Begin("de_DE");
    EventCounter<> updates(LocalizationController::OnLocalizationUpdate);
    language.SetCurrentLanguage("french", true);
    // With the spaces removed this is the current language, so listeners aren't told again.
    language.SetCurrentLanguage(" french ", true);
    EXPECT_EQ(updates.i_count, 1);
    EXPECT_EQ(Texts::Language(), "french");

    Preferences::Open(m_folder);  // keeps only what is on the disk
    // The system is still German, so French can only come from what was saved.
    Begin("de_DE");
    EXPECT_EQ(Texts::Language(), "french");
    EXPECT_EQ(PlayerData::Instance().s_lang, "french");

    // An unknown saved name leads to English, not back to the system's German.
    Preferences::SetText("Language", "klingon");
    Begin("de_DE");
    EXPECT_EQ(Texts::Language(), "english");
}

}  // namespace
