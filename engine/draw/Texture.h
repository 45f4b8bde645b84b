#pragma once

#include "engine/draw/Fingerprint.h"
#include "engine/draw/Image.h"
#include "engine/draw/OpaqueAreas.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// Texture coordinates of a quad, 0 to 1. The top row of a loaded picture is at 0.
struct UvRect {
    float f_left = 0, f_bottom = 1, f_right = 1, f_top = 0;
    bool operator==(const UvRect&) const = default;
};

class FilePixels;
class Texture;
using TexturePtr = std::shared_ptr<Texture>;

// A texture with premultiplied alpha and mipmaps. Uploaded to graphics memory when first drawn; can be released at any
// time.
//
// Pictures from files are uploaded with half their size while that looks the same, which saves three quarters of the
// memory: atlases are made for windows of double size. All sizes and coordinates refer to the full picture.
class Texture {
public:
    struct Options {
        bool b_hasMips = true;
        bool b_repeats = false;
        bool b_isSmooth = true;
        float f_pixelsPerUnit = 1;  // 2: sharp in windows of double size
    };

    // The factory returns premultiplied pixels. It is called again if the texture is drawn after its release.
    Texture(std::string name, int width, int height, std::function<Image()> maker, Options options);
    virtual ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    // From pixels that aren't premultiplied; they stay in memory.
    static TexturePtr FromImage(std::string name, Image image) {
        return FromImage(std::move(name), std::move(image), {});
    }
    static TexturePtr FromImage(std::string name, Image image, Options options);
    // From a PNG, which is read in the background as soon as a drawable shows it; call ReadAhead to read it earlier.
    // Returns null, after an error, if the file is missing or unreadable.
    static TexturePtr FromFile(std::string name, const std::string& path, Options options);
    // A shared white pixel, for plain rectangles.
    static const TexturePtr& White();

    const std::string& Name() const { return s_name; }
    int Width() const { return i_width; }
    int Height() const { return i_height; }
    Vec2 Size() const { return {float(i_width), float(i_height)}; }
    Vec2 NaturalSize() const { return Size() / m_options.f_pixelsPerUnit; }  // in screen units
    virtual UvRect FullUv() const { return {}; }

    // Releases the graphics memory; it is uploaded again when drawn.
    virtual void Release();
    bool IsLoaded() const { return i_handle != 0; }
    // Reads the file in the background for an upload within the next seconds; after that, the pixels are freed.
    void ReadAhead();
    void ReadAhead(PictureSize size);  // Full: also uploads it in full size
    // Returns false while drawing would have to wait for the file. Starts reading it in the background; call again
    // until it returns true.
    bool IsRead() const;
    // Whether the file was unreadable at the last attempt.
    bool IsBroken() const;
    // Frees pixels that were read, but not uploaded.
    void FreePixels();
    static const std::vector<Texture*>& Loaded();
    static void ReleaseAll();
    static void ReleaseUnused();  // not drawn within the last second

    // Returns the largest opaque rectangle in a part of the texture, as fractions of that part. Empty before the first
    // upload and for textures drawn by a camera.
    Rect OpaqueIn(const UvRect& part);

    // Adds its content to the fingerprint and marks it as used. If a picture of half size no longer suffices, the full
    // one is read in the background, and the smaller one is shown until then.
    void Describe(Fingerprint& picture, PictureSize needed = PictureSize::Full);
    // Returns the size that looks right with so many texels of the full picture per pixel. Half suffices where the
    // smaller mipmap would be used, and for soft light and plain areas, which are enlarged more than any picture with
    // edges: those are enlarged up to three times in 4K windows.
    static constexpr PictureSize SizeFor(float texelsPerPixel) {
        return texelsPerPixel > 1.41f || texelsPerPixel < 0.3f ? PictureSize::Half : PictureSize::Full;
    }
    // Scale of the picture in graphics memory, 1 or 0.5.
    float UploadedScale() const { return (i_handle ? m_uploaded : m_needed) == PictureSize::Half ? 0.5f : 1; }
    // Returns the OpenGL handle and uploads the texture if needed. For the renderer.
    unsigned Handle();
    // Binds it to the active texture unit. Without minification, mipmaps are disabled, which saves a third of the time.
    void Bind(bool isMinified);

protected:
    explicit Texture(std::string name) : s_name(std::move(name)) {}
    virtual void Upload();
    void MarkDrawnInto() { i_contentStamp = Fingerprint::NewStamp(); }

    std::string s_name;
    int i_width = 0, i_height = 0;
    unsigned i_handle = 0;

private:
    bool IsDrawnByCamera() const { return !m_maker && !m_file; }
    bool CanBeHalved() const;
    void RequestSize(PictureSize needed);

    std::function<Image()> m_maker;
    std::shared_ptr<FilePixels> m_file;  // only for textures from a file
    Options m_options;
    OpaqueAreas m_opaque;
    bool b_usesMips = false;
    PictureSize m_uploaded = PictureSize::Full,
                m_needed = PictureSize::Full;           // of the uploaded and of the next picture
    int i_lastShownFrame = 0, i_lastFullSizeFrame = 0;  // frame numbers
    uint64_t i_contentStamp = Fingerprint::NewStamp();
};

// A texture that cameras draw into and widgets can show.
class RenderTexture : public Texture {
public:
    struct Format {
        int i_samples = 1;
        bool b_is16Bit = false;  // if supported
        bool b_hasDepth = false;
        bool b_isData = false;  // instead of colours: floating point, not interpolated
    };
    RenderTexture(std::string name, int width, int height, Format format);
    ~RenderTexture() override;

    UvRect FullUv() const override { return {0, 0, 1, 1}; }  // its rows start at the bottom
    void Release() override;

    bool Is16Bit() const { return m_format.b_is16Bit; }
    void BeginDraw();  // binds it and sets the viewport; whatever shows it will be drawn again
    // For a content that is drawn elsewhere (Camera::b_drawsDirectly): releases the texture, and has its widgets drawn
    // again.
    void ReplaceContent();
    void FinishDraw();  // resolves the multisampling
    Image Read();       // returns the pixels, for screenshots and tests; without a window, they are transparent
    // Copies the bound framebuffer, which must have the same size.
    void CopyFromBound();
    void CopyToWindow(int width, int height);

    // Fingerprint of its content; nothing if it wasn't drawn by its cameras.
    const std::optional<Fingerprint>& ContentFingerprint() const { return m_contentFingerprint; }
    void SetContentFingerprint(const Fingerprint& picture) { m_contentFingerprint = picture; }

protected:
    void Upload() override;

private:
    Format m_format;
    std::optional<Fingerprint> m_contentFingerprint;
    unsigned i_framebuffer = 0, i_sampledFramebuffer = 0, i_sampledColourBuffer = 0, i_depthBuffer = 0;
};
