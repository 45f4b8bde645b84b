#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <string>
#include <string_view>

// Selects the game's language: the stored one, otherwise the system's, if the table of texts contains it. Labels update
// automatically (engine/data/Texts.h).
class LocalizationController : public Component {
public:
    static inline Ref<LocalizationController> Instance;
    static inline Event<> OnLocalizationUpdate{"LocalizationController.OnLocalizationUpdate"};

    // Column names of the table.
    static constexpr const char* ENGLISH = "english";
    static constexpr const char* CHINESE_TRAD = "t.chinese";
    static constexpr const char* CHINESE_SIM = "s.chinese";
    static constexpr const char* SPANISH = "spanish";
    static constexpr const char* GERMAN = "german";
    static constexpr const char* FRENCH = "french";
    static constexpr const char* JAPANESE = "japanese";
    static constexpr const char* PORTUGUESE = "brazilian portuguese";
    static constexpr const char* RUSSIAN = "russian";
    static constexpr const char* KOREAN = "korean";
    static constexpr const char* INDONESIAN = "indonesian";
    static constexpr const char* BRAZILIAN = "brazilian";
    static constexpr const char* THAI = "thai";

    std::string csv;  // path of the packaged table; empty: no language is selected

    void Init() { InitLanguage(); }
    void InitLanguage();
    // The first of the device's languages that the table contains. If it contains none, the first one that is known.
    static std::string GetCurrentDeviceLanguage();
    // For messages before the first scene is loaded.
    static std::string GetStartupText(std::string_view key);
    // Returns the language, or English if the table lacks it.
    static std::string ValidateLanguage(const std::string& language);
    // overwriteDefault: store it as the player's choice. Does nothing if the language is already selected.
    void SetCurrentLanguage(const std::string& language, bool overwriteDefault);

    static bool isFirstTime();
    static void SetNotFirstTime();

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    static std::string ChooseLanguage();
};
