#pragma once

#include <cstdlib>
#include <optional>
#include <string>

// Sets the system's locale, and the list of languages in LANGUAGE, until the end of its scope.
class ScopedLocale {
public:
    explicit ScopedLocale(const std::string& locale, const std::string& languages = "") {
        setenv("LC_ALL", locale.c_str(), 1);
        setenv("LANGUAGE", languages.c_str(), 1);
    }
    ~ScopedLocale() {
        m_locale ? setenv("LC_ALL", m_locale->c_str(), 1) : unsetenv("LC_ALL");
        m_languages ? setenv("LANGUAGE", m_languages->c_str(), 1) : unsetenv("LANGUAGE");
    }
    ScopedLocale(const ScopedLocale&) = delete;
    ScopedLocale& operator=(const ScopedLocale&) = delete;

private:
    static std::optional<std::string> Get(const char* name) {
        const char* value = std::getenv(name);
        return value ? std::optional<std::string>(value) : std::nullopt;
    }
    const std::optional<std::string> m_locale = Get("LC_ALL"), m_languages = Get("LANGUAGE");
};
