#pragma once

#include <string>
#include <string_view>

typedef struct _PangoContext PangoContext;

// Uses only bundled font files, so that text looks the same on every machine. Text with characters that they lack, such
// as Arabic names or emojis, also uses the system's fonts.
namespace Fonts {

// A context that can lay out this text. The large Chinese, Japanese and Korean fonts and the system's fonts are loaded
// on first use.
PangoContext* ContextFor(std::string_view text);
// In order of preference for the current language.
const std::string& Families();

void SetLanguage(const std::string& language);
const std::string& Language();

}  // namespace Fonts
