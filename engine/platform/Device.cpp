#include "engine/platform/Device.h"

#include "engine/data/Settings.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <cstdlib>
#include <fstream>
#include <sstream>

namespace Device {
namespace {

constexpr int DEFAULT_MEMORY_MB = 1024, DEFAULT_SPEED_MHZ = 2400;
constexpr float DEFAULT_DENSITY = 96, MIN_DENSITY = 50, MAX_DENSITY = 1000;

std::string FirstLine(const char* path) {
    std::ifstream file(path);
    std::string line;
    std::getline(file, line);
    const size_t end = line.find_last_not_of(" \t");
    return end == std::string::npos ? "" : line.substr(0, end + 1);
}

// Returns the value of an entry "name   : value" in /proc/cpuinfo.
double ProcessorEntry(const std::string& name) {
    std::ifstream file("/proc/cpuinfo");
    for (std::string line; std::getline(file, line);) {
        const size_t colon = line.find(':');
        if (line.starts_with(name) && colon != std::string::npos) return std::strtod(line.c_str() + colon + 1, nullptr);
    }
    return 0;
}

std::string LanguageOf(const std::string& locale) {
    const std::string language = locale.substr(0, locale.find_first_of("_.@"));
    if (language == "C" || language == "POSIX") return "en";
    if (language != "zh") return language;
    const std::string region = locale.substr(0, locale.find_first_of(".@"));
    if (region == "zh_CN" || region == "zh_SG") return "zh-Hans";
    return region == "zh" ? "zh" : "zh-Hant";
}

bool IsDensity(float density) { return density >= MIN_DENSITY && density <= MAX_DENSITY; }

}  // namespace

std::string Model() {
    const std::string model = FirstLine("/sys/class/dmi/id/product_name");
    return model.empty() ? "Linux PC" : model;
}

// The same rules as those of gettext: the list in LANGUAGE counts unless the locale is "C".
std::vector<std::string> SystemLanguages() {
    std::string locale = "C";
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(name);
        if (!value || !*value) continue;
        locale = value;
        break;
    }
    const char* const list = std::getenv("LANGUAGE");
    const bool hasList = list && *list && locale != "C" && locale != "POSIX";
    std::istringstream locales(hasList ? list : locale);
    std::vector<std::string> languages;
    for (std::string name; std::getline(locales, name, ':');) {
        if (!name.empty()) languages.push_back(LanguageOf(name));
    }
    return languages.empty() ? std::vector<std::string>{"en"} : languages;
}

int GraphicsMemory() {
    GLint kilobytes = 0;
    if (SDL_GL_GetCurrentContext() && epoxy_has_gl_extension("GL_NVX_gpu_memory_info")) {
        glGetIntegerv(GL_GPU_MEMORY_INFO_DEDICATED_VIDMEM_NVX, &kilobytes);
    }
    if (kilobytes > 0) return kilobytes / 1024;
    // Estimate: a quarter of the system's memory.
    const int quarter = SDL_GetSystemRAM() / 4;
    return quarter > 0 ? quarter : DEFAULT_MEMORY_MB;
}

int ProcessorSpeed() {
    const int highest = std::atoi(FirstLine("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq").c_str()) / 1000;
    if (highest > 0) return highest;
    const int current = static_cast<int>(ProcessorEntry("cpu MHz"));
    return current > 0 ? current : DEFAULT_SPEED_MHZ;
}

int RenderTargetCount() {
    GLint count = 0;
    if (SDL_GL_GetCurrentContext()) glGetIntegerv(GL_MAX_DRAW_BUFFERS, &count);
    return count > 0 ? count : 1;
}

float DotsPerInch() {
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    return DotsPerInch(window ? SDL_GetWindowDisplayIndex(window) : -1);
}

float DotsPerInch(int display) {
    float density = 0;
    if (display >= 0 && SDL_GetDisplayDPI(display, &density, nullptr, nullptr) == 0 && IsDensity(density)) {
        return density;
    }
    return static_cast<float>(Settings::Number("density", DEFAULT_DENSITY, MIN_DENSITY, MAX_DENSITY));
}

}  // namespace Device
