#pragma once

#include <string>
#include <string_view>

typedef struct _PangoContext PangoContext;

// The game's own font files, so that texts look the same on every device. The system's fonts are only used for texts
// with characters that are missing there, for example names in Arabic or with emojis.
namespace Fonts {

// Returns a context for the layout of this text. The large font file for Chinese, Japanese and Korean, and the system's
// fonts, are loaded when first needed.
PangoContext* ContextFor(std::string_view text);
// For the current language, in order of preference.
const std::string& Families();

void SetLanguage(const std::string& language);
const std::string& Language();

}  // namespace Fonts
