#pragma once

#include <string_view>

// The graphics interface: always OpenGL Core. Tests and developer pages can simulate an older one to use its code
// paths.
class GraphicsInterface {
public:
    enum class Kind { OpenGLES2, OpenGLCore };

    static inline Kind kind = Kind::OpenGLCore;

    static std::string_view Name() { return kind == Kind::OpenGLES2 ? "OpenGL ES 2.0" : "OpenGL Core"; }
    static bool HasVolumeTextures() { return kind != Kind::OpenGLES2; }
};
