// Checks all names of sprites, sounds and texts that the code and scenes refer to. A misspelt name would show an empty
// sprite, a silent button or the key instead of its text.

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/draw/Atlas.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/model/player/GameSettings.h"
#include "game/model/sound/AudioSet.h"
#include "tests/game/screens/GameFixture.h"

#include <regex>
#include <sstream>

namespace {

namespace fs = std::filesystem;

fs::path Root() { return Resources::FindFile("texts/texts.csv")->parent_path().parent_path().parent_path(); }

// Returns what the pattern's first group matches in all files of a folder; each name once, with the first file that
// contains it.
std::map<std::string, std::string> Find(const fs::path& folder, const char* pattern) {
    const std::regex expression(pattern);
    std::map<std::string, std::string> names;
    for (const fs::directory_entry& file : fs::recursive_directory_iterator(Root() / folder)) {
        if (!file.is_regular_file()) continue;
        // Line by line: std::regex recurses once per character and would overflow the stack.
        std::istringstream text(Files::Read(file.path()).value_or(""));
        for (std::string line; std::getline(text, line);) {
            for (std::sregex_iterator match(line.begin(), line.end(), expression), end; match != end; ++match) {
                names.emplace((*match)[1], file.path().filename());
            }
        }
    }
    return names;
}

// A country's scene must find its sprites in that country's atlases; shared scenes may use any atlas.
bool HasSprite(const std::string& name, const std::string& file) {
    if (name.find('/') != std::string::npos) return Atlas::FindSprite(name);
    std::vector<std::string> atlases{"interface", "icons",  "effects",  "theme_US", "world",      "shop",
                                     "match",     "cards",  "saucer",   "wheel",    "milestones", "achievements",
                                     "older",     "letter", "postcard", "arena",    "journey",    "finest_buildings"};
    for (const std::string theme : GameSettings::themes) {
        const bool isOther = file.starts_with("game_") && file != "game_" + theme + ".json";
        if (!isOther) atlases.push_back("place_" + theme);
    }
    return std::ranges::any_of(atlases, [&](const std::string& atlas) {
        const Atlas* pictures = Atlas::Find(atlas);
        return pictures && pictures->Get(name);
    });
}

class Names : public GameFixture {};

}  // namespace

TEST_F(Names, OfTextsAreInTheTable) {
    auto keys = Find("game", R"re((?:Texts::Get|SetKey)\("([^"]+)"\))re");
    EXPECT_GT(keys.size(), 15u);
    keys.merge(Find("assets", R"re("(?:[^"]*LocalizedLabel\.)?key": "([^"]+)")re"));
    EXPECT_GT(keys.size(), 60u);
    for (const auto& [key, file] : keys) EXPECT_TRUE(Texts::Has(key)) << key << " in " << file;
}

TEST_F(Names, OfSoundsHaveAFileAndEachFileIsPlayed) {
    const auto effects = Find(
        // Names that end with "_" are completed at run time.
        "game", R"re((?:playSFX|playSFXDelayed|getSFX|setSFXAndPlay)\("([^"]*[^"_])")re");
    EXPECT_GT(effects.size(), 20u);
    for (const auto& [name, file] : effects) EXPECT_TRUE(AudioSet::getSFX(name)) << name << " in " << file;
    for (const char* music : {"theme", "battle", "menu"}) EXPECT_TRUE(AudioSet::getBGM(music)) << music;

    auto words = Find("game", R"re("([a-zA-Z0-9_/]+)")re");
    words.merge(Find("assets/templates", R"re("([a-zA-Z0-9_/]+)")re"));
    int made = 0;
    for (const fs::directory_entry& file :
         fs::directory_iterator(Resources::FindFile("sounds/merge0.wav")->parent_path())) {
        if (file.path().extension() != ".wav") continue;
        ++made;
        const std::string name = file.path().stem().string();
        // The last letter of some names is added at run time.
        const auto isPlayed = [&words](const std::string& word) {
            return words.contains(word) || words.contains("sounds/" + word);
        };
        EXPECT_TRUE(isPlayed(name) || isPlayed(name.substr(0, name.size() - 1))) << name;
    }
    EXPECT_GE(made, 81);
}

TEST_F(Names, OfSpritesAreInAnAtlas) {
    // Excludes names of fields, which look the same but are written Field("...").
    auto sprites =
        Find("game", R"re([^d]\("((?:icon|btn_gen|toggle_o|ui_switch|button|badge|sign)_[a-zA-Z0-9_]*[a-zA-Z0-9])")re");
    sprites.merge(
        Find("game", R"re([^(]"((?:icon|btn_gen|toggle_o|ui_switch|button|badge|sign)_[a-zA-Z0-9_]*[a-zA-Z0-9])")re"));
    EXPECT_GT(sprites.size(), 20u);
    sprites.merge(Find("assets", R"re("(?:[^"]*\.)?sprite": "([^"]+)")re"));
    EXPECT_GT(sprites.size(), 80u);
    for (const auto& [name, file] : sprites) EXPECT_TRUE(HasSprite(name, file)) << name << " in " << file;
}

// The running game, including inactive objects: every sprite name must exist in the atlas that is actually used.
TEST_F(Names, OfTheWholeGameAreFound) {
    const int errors = Log::Count(Log::Level::Error);
    Relaunch();
    EXPECT_EQ(Log::Count(Log::Level::Error), errors);

    const auto pictures = Scenes::FindAll<SpriteWidget>(true);
    EXPECT_GT(pictures.size(), 300u);
    for (const SpriteWidget* picture : pictures) {
        EXPECT_TRUE(picture->GetSprite() || picture->SpriteName().empty())
            << picture->SpriteName() << " of " << picture->Object().Path();
    }
    const auto labels = Scenes::FindAll<LocalizedLabel>(true);
    EXPECT_GT(labels.size(), 60u);
    for (const LocalizedLabel* label : labels) {
        EXPECT_TRUE(label->Key().empty() || Texts::Has(label->Key()))
            << label->Key() << " of " << label->Object().Path();
    }
}
