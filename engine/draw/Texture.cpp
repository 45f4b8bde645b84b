/*
 * Manages OpenGL textures that are uploaded on first use and can be dropped and uploaded again.
 * Handle uploads if there is no GL handle yet and notes the frame; ReleaseUnused later frees what
 * hasn't been shown for a while. The pixels come from a maker function or from a file, which can
 * be read ahead in half or full size. RenderTexture follows the same cycle but creates
 * framebuffers instead of uploading pixels, so its content is lost on release.
 */
#include "engine/draw/Texture.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/data/Resources.h"
#include "engine/draw/FilePixels.h"
#include "engine/platform/Window.h"

#include <epoxy/gl.h>

namespace {

// Further mipmap levels would mix neighbouring sprites, which are 8 pixels apart in an atlas.
constexpr int MAX_MIPS = 3;

std::vector<Texture*>& LoadedTextures() {
    static auto* list = new std::vector<Texture*>();  // never deleted, because static textures may be destroyed later
    return *list;
}

TexturePtr ReadPicture(const std::filesystem::path& file) { return Texture::FromFile(file.stem(), file, {}); }
REGISTER_RESOURCE(Texture, &ReadPicture, ".png")

void SetSampling(int mips, bool repeats, bool isSmooth) {
    const GLint enlarged = isSmooth ? GL_LINEAR : GL_NEAREST;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, enlarged);
    // Starts without mipmaps; Bind switches to them when the texture is drawn smaller.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, enlarged);
    // Otherwise OpenGL would expect mipmaps down to 1 x 1 and treat the texture as incomplete.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, mips);
    const GLint edge = repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
}

}  // namespace

Texture::Texture(std::string name, int width, int height, std::function<Image()> maker, Options options)
    : s_name(std::move(name)), i_width(width), i_height(height), m_maker(std::move(maker)), m_options(options) {}

// A destructor can't reach the version of a derived class, so RenderTexture frees its buffers in
// its own destructor, which runs first.
Texture::~Texture() { Texture::Release(); }

TexturePtr Texture::FromImage(std::string name, Image image, Options options) {
    image.Premultiply();
    const int width = image.Width(), height = image.Height();
    // Each call of the maker returns a copy, because Upload halves its image in place and may run
    // again after a release.
    auto kept = std::make_shared<const Image>(std::move(image));
    return std::make_shared<Texture>(std::move(name), width, height, [kept] { return *kept; }, options);
}

TexturePtr Texture::FromFile(std::string name, const std::string& path, Options options) {
    const Image::Size size = Image::SizeOfPng(path);
    // No width means that the size couldn't be read, so callers must expect null.
    if (size.i_width == 0) return nullptr;
    auto file = std::make_shared<FilePixels>(path);
    auto texture = std::make_shared<Texture>(std::move(name), size.i_width, size.i_height, nullptr, options);
    texture->m_file = std::move(file);
    // Large pictures begin with half the size until RequestSize or ReadAhead asks for more.
    if (texture->CanBeHalved()) texture->m_needed = PictureSize::Half;
    return texture;
}

bool Texture::CanBeHalved() const {
    constexpr int MIN_HALVED_PIXELS = 1 << 20;  // pixels: not worth it
    // 1024 x 1024 is exactly the limit and stays whole; 2048 x 1024 can be halved.
    return m_file && m_options.b_hasMips && i_width * i_height > MIN_HALVED_PIXELS;
}

void Texture::ReadAhead() {
    constexpr float USUAL_SIDE = 720;
    const float side = Window::IsOpen() ? float(std::min(Window::Width(), Window::Height())) : USUAL_SIDE;
    // Treats the smaller side of the window as 720 units: with 1440 pixels, f_pixelsPerUnit is
    // halved before the size is chosen.
    const PictureSize usual = SizeFor(m_options.f_pixelsPerUnit * USUAL_SIDE / side);
    if (m_file && !i_handle) m_file->ReadAhead(std::max(usual, m_needed));
}

void Texture::ReadAhead(PictureSize size) {
    // Only raises the size. ReleaseUnused is what lowers it again.
    m_needed = std::max(size, m_needed);
    if (m_file && !i_handle) m_file->ReadAhead(m_needed);
}

void Texture::RequestSize(PictureSize needed) {
    // Shown in this frame or the one before.
    const bool wasShown = Clock::FrameCount() - i_lastShownFrame <= 1, needsMore = needed > m_needed;
    // Keeps ReleaseUnused from going back to half size for a while.
    if (needed == PictureSize::Full) i_lastFullSizeFrame = Clock::FrameCount();
    if (needsMore) m_needed = needed;
    if (!i_handle) {
        // Only once: a picture that stays hidden behind others is never uploaded.
        if (!wasShown || needsMore) m_file->ReadAhead(m_needed);
        return;
    }
    if (m_needed == m_uploaded) return;
    // Driven games wait, so that their pictures don't depend on the speed of the machine.
    if (!m_file->IsRead(m_needed) && !Clock::IsManual()) return;
    // Until here the old size stayed in use. Now that the new one can be taken, the next Handle
    // uploads it.
    Release();
    // Describe adds this stamp, so fingerprints from now on differ from those made with the old
    // size.
    i_contentStamp = Fingerprint::NewStamp();
}

// Pictures without a file have nothing to wait for.
bool Texture::IsRead() const { return i_handle || !m_file || m_file->IsRead(m_needed); }
bool Texture::IsBroken() const { return m_file && m_file->IsBroken(); }

void Texture::FreePixels() {
    if (m_file) m_file->Free();
}

const TexturePtr& Texture::White() {
    static const TexturePtr white = [] {
        Image pixel(1, 1);
        std::fill_n(pixel.Pixels(), 4, uint8_t{255});
        return FromImage("white", std::move(pixel), {.b_hasMips = false});
    }();
    return white;
}

unsigned Texture::Handle() {
    if (!i_handle) {
        Upload();
        if (i_handle) LoadedTextures().push_back(this);
    }
    i_lastShownFrame = Clock::FrameCount();
    return i_handle;
}

void Texture::Describe(Fingerprint& picture, PictureSize needed) {
    // Must come before the next line, because it checks when the texture was last shown, and
    // before the stamp is added, because it may renew it.
    if (m_file) RequestSize(needed);
    i_lastShownFrame = Clock::FrameCount();
    picture.Add(i_contentStamp);
}

void Texture::Bind(bool isMinified) {
    const unsigned handle = Handle();
    glBindTexture(GL_TEXTURE_2D, handle);
    // OpenGL stores the filter with the texture, so it is only set when it changes.
    if (!m_options.b_hasMips || IsDrawnByCamera() || b_usesMips == isMinified) return;
    b_usesMips = isMinified;
    // Uses only the nearest mipmap level: mixing two would double the cost per pixel with software rendering.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, isMinified ? GL_LINEAR_MIPMAP_NEAREST : GL_LINEAR);
}

// Returns the largest opaque rectangle within a part, as fractions of that part. Works with
// m_opaque from the last upload.
Rect Texture::OpaqueIn(const UvRect& part) {
    const Vec2 from = Vec2{part.f_left, part.f_bottom} * Size(), to = Vec2{part.f_right, part.f_top} * Size();
    // A mirrored part has its edges swapped, so the search uses the lower corner and a positive
    // size. The result is mirrored back: left 0.1 and width 0.6 become 1 - 0.1 - 0.6 = 0.3.
    const Vec2 low{std::min(from.x, to.x), std::min(from.y, to.y)};
    const Vec2 size{std::abs(to.x - from.x), std::abs(to.y - from.y)};
    const std::optional<Rect> found = m_opaque.LargestIn({low.x, low.y, size.x, size.y});
    if (!found) return {};
    // Avoids a division by zero for parts without width or height.
    const float width = size.x > 0 ? found->width / size.x : 1, height = size.y > 0 ? found->height / size.y : 1;
    const float left = size.x > 0 ? (found->x - low.x) / size.x : 0;
    const float top = size.y > 0 ? (found->y - low.y) / size.y : 0;
    return {to.x < from.x ? 1 - left - width : left, to.y < from.y ? 1 - top - height : top, width, height};
}

void Texture::Upload() {
    // Matches the filter that SetSampling sets below; otherwise Bind could skip a change that is
    // needed.
    b_usesMips = false;
    m_uploaded = m_needed;
    Image image = m_file ? m_file->Take(m_uploaded) : m_maker ? m_maker() : Image{};
    // Must see the image before the loop below halves it.
    m_opaque = OpaqueAreas(image, UploadedScale());
    glGenTextures(1, &i_handle);
    glBindTexture(GL_TEXTURE_2D, i_handle);
    // A missing picture is drawn as transparent; the error was already logged.
    static constexpr uint8_t TRANSPARENT_PIXEL[4] = {};
    const bool isGone = image.IsEmpty();
    // Must come first: the driver uses it to determine the memory for the mipmaps.
    const int mips = !m_options.b_hasMips ? 0 : m_uploaded == PictureSize::Half ? MAX_MIPS - 1 : MAX_MIPS;
    SetSampling(mips, m_options.b_repeats, m_options.b_isSmooth);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, isGone ? 1 : image.Width(), isGone ? 1 : image.Height(), 0, GL_RGBA,
                 GL_UNSIGNED_BYTE, isGone ? TRANSPARENT_PIXEL : image.Pixels());
    if (isGone) return;
    // Mipmaps are computed here, because the software renderer would compile a shader program for them.
    for (int level = 1; level <= mips && (image.Width() > 1 || image.Height() > 1); ++level) {
        image.Halve();
        glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA8, image.Width(), image.Height(), 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     image.Pixels());
    }
}

void Texture::Release() {
    if (!i_handle) return;
    // After the window has closed, no GL call is made and the handle is just forgotten.
    if (Window::IsOpen()) glDeleteTextures(1, &i_handle);
    i_handle = 0;
    std::erase(LoadedTextures(), this);
}

const std::vector<Texture*>& Texture::Loaded() { return LoadedTextures(); }

// Each Release removes its texture from the list, which is what ends the loop.
void Texture::ReleaseAll() {
    while (!LoadedTextures().empty()) LoadedTextures().back()->Release();
}

void Texture::ReleaseUnused() {
    constexpr int KEPT_FRAMES = 60;
    // A copy, because Release erases from the list during the loop.
    const std::vector<Texture*> loaded = LoadedTextures();
    for (Texture* texture : loaded) {
        if (texture->IsDrawnByCamera()) continue;  // can't be restored
        // Only changes the wish: the full size stays uploaded until the texture is released or
        // requested again.
        if (texture->CanBeHalved() && Clock::FrameCount() - texture->i_lastFullSizeFrame > KEPT_FRAMES)
            texture->m_needed = PictureSize::Half;
        if (Clock::FrameCount() - texture->i_lastShownFrame > KEPT_FRAMES) texture->Release();
    }
}

// --- RenderTexture

RenderTexture::RenderTexture(std::string name, int width, int height, Format format)
    : Texture(std::move(name)), m_format(format) {
    // OpenGL can't draw into a texture without any pixels.
    i_width = std::max(width, 1);
    i_height = std::max(height, 1);
}

RenderTexture::~RenderTexture() { RenderTexture::Release(); }

void RenderTexture::Upload() {
    const bool is16Bit = m_format.b_is16Bit && epoxy_has_gl_extension("GL_ARB_ES2_compatibility");
    // A Raspberry Pi can't draw into GL_RGBA16.
    const GLenum colour = m_format.b_isData ? GL_RGBA32F : is16Bit ? GL_RGB565 : GL_RGBA8;
    GLint bound = 0;  // may be called while another framebuffer is bound
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &bound);
    glGenTextures(1, &i_handle);
    glBindTexture(GL_TEXTURE_2D, i_handle);
    glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(colour), i_width, i_height, 0, is16Bit ? GL_RGB : GL_RGBA,
                 is16Bit ? GL_UNSIGNED_SHORT_5_6_5 : GL_UNSIGNED_BYTE, nullptr);
    SetSampling(0, false, !m_format.b_isData);

    glGenFramebuffers(1, &i_framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, i_framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, i_handle, 0);
    // With several samples, drawing goes into a buffer of its own, and FinishDraw merges the
    // samples into the texture.
    if (m_format.i_samples > 1) {
        glGenFramebuffers(1, &i_sampledFramebuffer);
        glGenRenderbuffers(1, &i_sampledColourBuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, i_sampledFramebuffer);
        glBindRenderbuffer(GL_RENDERBUFFER, i_sampledColourBuffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, m_format.i_samples, colour, i_width, i_height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, i_sampledColourBuffer);
    }
    // Attached to the framebuffer that was bound last, which is the sampled one if it exists. Its
    // number of samples must match the colour buffer.
    if (m_format.b_hasDepth) {
        glGenRenderbuffers(1, &i_depthBuffer);
        glBindRenderbuffer(GL_RENDERBUFFER, i_depthBuffer);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, m_format.i_samples > 1 ? m_format.i_samples : 0,
                                         GL_DEPTH_COMPONENT24, i_width, i_height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, i_depthBuffer);
    }
    Ensure(glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE, "draw: can't draw into texture '{}'",
           s_name);
    // New graphics memory contains anything. A widget may show it before the first camera has drawn into it.
    glBindFramebuffer(GL_FRAMEBUFFER, i_framebuffer);
    // A scissor would limit glClear to a part of the texture. It stays off afterwards.
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(bound));
}

void RenderTexture::Release() {
    if (i_handle && Window::IsOpen()) {
        // OpenGL ignores the handle 0, so buffers that were never created need no test.
        glDeleteFramebuffers(1, &i_framebuffer);
        glDeleteFramebuffers(1, &i_sampledFramebuffer);
        glDeleteRenderbuffers(1, &i_sampledColourBuffer);
        glDeleteRenderbuffers(1, &i_depthBuffer);
    }
    i_framebuffer = i_sampledFramebuffer = i_sampledColourBuffer = i_depthBuffer = 0;
    m_contentFingerprint.reset();
    // Comes last, because it resets i_handle, which the test above needs.
    Texture::Release();
}

void RenderTexture::BeginDraw() {
    // Creates the framebuffers if necessary, so it must come before they are bound.
    Handle();
    MarkDrawnInto();
    m_contentFingerprint.reset();
    glBindFramebuffer(GL_FRAMEBUFFER, i_sampledFramebuffer ? i_sampledFramebuffer : i_framebuffer);
    glViewport(0, 0, i_width, i_height);
}

// Drops the old content; the next Handle creates a cleared texture.
void RenderTexture::ReplaceContent() {
    Release();
    MarkDrawnInto();
}

void RenderTexture::FinishDraw() {
    if (!i_sampledFramebuffer) return;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, i_sampledFramebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, i_framebuffer);
    // Merging samples requires rectangles of equal size. Without samples, the drawing is already
    // in the texture.
    glBlitFramebuffer(0, 0, i_width, i_height, 0, 0, i_width, i_height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, i_framebuffer);
}

void RenderTexture::CopyFromBound() {
    GLint bound = 0;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &bound);
    Handle();
    MarkDrawnInto();
    m_contentFingerprint.reset();
    // Upload may have run in Handle, so both bindings are set explicitly here. The copy starts at
    // the lower left corner and has this texture's size.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, static_cast<GLuint>(bound));
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, i_framebuffer);
    glBlitFramebuffer(0, 0, i_width, i_height, 0, 0, i_width, i_height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(bound));
}

void RenderTexture::CopyToWindow(int width, int height) {
    // Reads the plain framebuffer, so a texture with several samples needs FinishDraw first. The
    // picture is stretched if the window has another size.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, i_framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, i_width, i_height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

Image RenderTexture::Read() {
    Image upsideDown(i_width, i_height), image(i_width, i_height);
    // Without a window, the result still has the right size.
    if (!Window::IsOpen()) return image;
    Handle();
    GLint bound = 0;
    glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &bound);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, i_framebuffer);
    glPixelStorei(GL_PACK_ALIGNMENT, 4);
    glReadPixels(0, 0, i_width, i_height, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.Pixels());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, static_cast<GLuint>(bound));
    for (int y = 0; y < i_height; ++y) {
        // OpenGL's first row is the bottom one: with a height of 4, row 0 of the image comes from
        // row 3.
        std::copy_n(upsideDown.At(0, i_height - 1 - y), size_t(i_width) * 4, image.At(0, y));
    }
    return image;
}
