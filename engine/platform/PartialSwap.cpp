#include "engine/platform/PartialSwap.h"

#include "engine/base/Maths.h"

#include <SDL.h>
#include <epoxy/gl.h>

#include <cstring>

namespace PartialSwap {
namespace {

// Functions of GLX. Its header defines macros and types such as None and Window, so these are looked up by name.
void* (*GetCurrentDisplay)() = nullptr;
unsigned long (*GetCurrentDrawable)() = nullptr;
const char* (*QueryExtensions)(void* display, int screen) = nullptr;
int (*QueryRenderer)(int attribute, unsigned* value) = nullptr;
void (*CopySubBuffer)(void* display, unsigned long drawable, int x, int y, int width, int height) = nullptr;
constexpr int IS_ACCELERATED = 0x8186;  // GLX_RENDERER_ACCELERATED_MESA

bool b_isSupported = false;

template <class Function>
bool Find(Function& function, const char* name) {
    function = reinterpret_cast<Function>(SDL_GL_GetProcAddress(name));
    return function != nullptr;
}

bool UsesGlx() {
    return std::strcmp(SDL_GetCurrentVideoDriver(), "x11") == 0 &&
           !SDL_GetHintBoolean(SDL_HINT_VIDEO_X11_FORCE_EGL, SDL_FALSE);
}

bool IsSoftware() {
    unsigned isAccelerated = 1;
    return Find(QueryRenderer, "glXQueryCurrentRendererIntegerMESA") && QueryRenderer(IS_ACCELERATED, &isAccelerated) &&
           isAccelerated == 0;
}

bool HasExtension() {
    const char* extensions = GetCurrentDisplay() ? QueryExtensions(GetCurrentDisplay(), 0) : nullptr;
    return extensions && std::strstr(extensions, "GLX_MESA_copy_sub_buffer");
}

// Reads the last pixel of the top row and the one above. OpenGL doesn't write pixels outside of the framebuffer.
bool HasSize(int width, int height) {
    constexpr float UNREAD_PIXEL = -1;
    std::array<float, 2> pixels{UNREAD_PIXEL, UNREAD_PIXEL};
    glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    glReadPixels(width - 1, height - 1, 1, 2, GL_RED, GL_FLOAT, pixels.data());
    return pixels[0] != UNREAD_PIXEL && pixels[1] == UNREAD_PIXEL;
}

}  // namespace

void Init() {
    b_isSupported = UsesGlx() && Find(GetCurrentDisplay, "glXGetCurrentDisplay") &&
                    Find(GetCurrentDrawable, "glXGetCurrentDrawable") &&
                    Find(QueryExtensions, "glXQueryExtensionsString") && Find(CopySubBuffer, "glXCopySubBufferMESA") &&
                    IsSoftware() && HasExtension();
}

bool IsSupported() { return b_isSupported; }

bool Show(const Rect& part, int width, int height) {
    // The X server rejects parts that aren't entirely inside the buffer.
    if (!b_isSupported || !HasSize(width, height)) return false;
    const int left = std::max(int(part.x), 0), low = std::max(int(part.y), 0);
    const int right = std::min(int(part.Right()), width), top = std::min(int(part.Top()), height);
    if (left < right && low < top)
        CopySubBuffer(GetCurrentDisplay(), GetCurrentDrawable(), left, low, right - left, top - low);
    return true;
}

}  // namespace PartialSwap
