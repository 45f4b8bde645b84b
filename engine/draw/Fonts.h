#pragma once

#include <string>
#include <string_view>

typedef struct _PangoContext PangoContext;

// Our own list of font files: texts look the same on every machine. Only a text with letters that none of them has,
// such as a name in Arabic or with an emoji, is laid out with the system's fonts beside ours.
namespace Fonts {

// Ready to lay out this text. Chinese, Japanese and Korean letters have a large file, which is opened when they are
// first met; so are the system's fonts.
PangoContext* ContextFor(std::string_view text);
// In order of preference, for the current language.
const std::string& Families();

void SetLanguage(const std::string& language);
const std::string& Language();

}  // namespace Fonts
