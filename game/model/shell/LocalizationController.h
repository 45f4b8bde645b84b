#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <string>
#include <string_view>

// Decides in which language the game speaks: the stored one, else the system's, as far as the table of
// texts has it. Labels follow by themselves (engine/data/Texts.h).
class LocalizationController : public Component {
public:
    static inline Ref<LocalizationController> Instance;
    static inline Event<> OnLocalizationUpdate{"LocalizationController.OnLocalizationUpdate"};

    // The columns of the table.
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

    std::string csv;  // the table, a packaged text; empty: no language is chosen

    void Init() { InitLanguage(); }
    void InitLanguage();
    static std::string GetCurrentDeviceLanguage();
    // For a program that ends before the first scene, in the device's language.
    static std::string GetBeforeTheScenes(std::string_view key);
    // The language itself, or English when the table lacks it.
    static std::string ValidateLanguage(const std::string& language);
    // overwriteDefault: the player picked it, so it is kept. Nothing happens when it is in force already.
    void SetCurrentLanguage(const std::string& language, bool overwriteDefault);

    static bool isFirstTime();
    static void SetNotFirstTime();

    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    static void Speak(const std::string& language);
};
