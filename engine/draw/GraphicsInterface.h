#pragma once

#include <string_view>

// What draws the picture. Here it is always OpenGL Core; tests and the developers' pages pretend an older one
// to take the ways that were built for it.
class GraphicsInterface {
public:
    enum class Kind { OpenGLES2, OpenGLCore };

    static inline Kind kind = Kind::OpenGLCore;

    static std::string_view Name() { return kind == Kind::OpenGLES2 ? "OpenGL ES 2.0" : "OpenGL Core"; }
    static bool HasVolumeTextures() { return kind != Kind::OpenGLES2; }
};
