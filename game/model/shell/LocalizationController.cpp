#include "game/model/shell/LocalizationController.h"

#include "engine/base/Log.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/platform/Device.h"
#include "engine/scene/SceneObject.h"
#include "game/model/player/PlayerData.h"

REGISTER_COMPONENT(LocalizationController);

namespace {

constexpr const char* ISFIRSTTIME = "ISFIRSTTIME";
constexpr const char* TABLE_PATH = "texts/texts";  // the path used in the first scene

struct SystemLanguage {
    std::string_view s_code, s_name;
};
using Known = LocalizationController;
constexpr auto SYSTEM_LANGUAGES = std::to_array<SystemLanguage>({
    {"en", Known::ENGLISH},
    {"fr", Known::FRENCH},
    {"de", Known::GERMAN},
    {"id", Known::INDONESIAN},
    {"ja", Known::JAPANESE},
    {"ko", Known::KOREAN},
    {"pt", Known::PORTUGUESE},
    {"ru", Known::RUSSIAN},
    {"es", Known::SPANISH},
    {"th", Known::THAI},
    {"zh-Hant", Known::CHINESE_TRAD},
    {"zh", Known::CHINESE_TRAD},
    {"zh-Hans", Known::CHINESE_SIM},
});

}  // namespace

void LocalizationController::OnCreate() {
    if (Instance) {
        Log::Warning("More than 1 LocalizationController. Destroy");
        Object().DestroyNow();
        return;
    }
    Instance = this;
}

void LocalizationController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(csv);
    binder.Method("SetCurrentLanguage", this, &LocalizationController::SetCurrentLanguage);
}

void LocalizationController::InitLanguage() {
    const auto table = csv.empty() ? nullptr : Resources::Load<std::string>(csv);
    if (!table) return;

    Texts::Load([&table] { return *table; });
    SetCurrentLanguage(ChooseLanguage(), false);
}

std::string LocalizationController::GetCurrentDeviceLanguage() {
    std::vector<std::string> names;
    for (const std::string& code : Device::SystemLanguages()) {
        const auto found = std::ranges::find(SYSTEM_LANGUAGES, code, &SystemLanguage::s_code);
        if (found != SYSTEM_LANGUAGES.end()) names.emplace_back(found->s_name);
    }
    const auto available = std::ranges::find_if(names, Texts::HasLanguage);
    if (available != names.end()) return *available;
    return names.empty() ? ENGLISH : names.front();
}

std::string LocalizationController::ChooseLanguage() {
    const std::string stored = Preferences::Text("Language");
    return ValidateLanguage(stored.empty() ? GetCurrentDeviceLanguage() : stored);
}

std::string LocalizationController::GetStartupText(std::string_view key) {
    const auto table = Resources::Load<std::string>(TABLE_PATH);
    if (table) Texts::Load([&table] { return *table; });
    Texts::SetLanguage(ChooseLanguage());
    return Texts::Get(key);
}

std::string LocalizationController::ValidateLanguage(const std::string& language) {
    return Ensure(Texts::HasLanguage(language), "find no:{}", language) ? language : ENGLISH;
}

void LocalizationController::SetCurrentLanguage(const std::string& language, bool overwriteDefault) {
    PlayerData& player = PlayerData::Instance();
    if (Parse::Trim(player.s_lang) == Parse::Trim(language)) return;

    if (overwriteDefault || isFirstTime()) {
        player.s_lang = language;
        Texts::SetLanguage(language);
    }
    if (overwriteDefault) PlayerData::SaveAndWrite();
    OnLocalizationUpdate();
}

bool LocalizationController::isFirstTime() { return Preferences::Text(ISFIRSTTIME).empty(); }
void LocalizationController::SetNotFirstTime() { Preferences::SetText(ISFIRSTTIME, "false"); }
