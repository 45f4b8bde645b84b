#pragma once

#include "engine/draw/Fingerprint.h"
#include "engine/draw/Image.h"
#include "engine/draw/OpaqueFields.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// Where a quad reads its picture: 0..1, the top row of a loaded picture lies at 0.
struct UvRect {
    float f_left = 0, f_bottom = 1, f_right = 1, f_top = 0;
    bool operator==(const UvRect&) const = default;
};

class FilePixels;
class Texture;
using TexturePtr = std::shared_ptr<Texture>;

// A picture that can be drawn: premultiplied, with smaller versions of itself for small sizes.
// It reaches the graphics memory when it is first drawn and can leave it at any time.
class Texture {
public:
    struct Options {
        bool b_hasMips = true;
        bool b_repeats = false;
        bool b_isSmooth = true;
        float f_pixelsPerUnit = 1;  // 2: sharp in windows of twice the usual size
    };

    // The maker is called again when the texture was released and is drawn once more. It gives
    // premultiplied pixels.
    Texture(std::string name, int width, int height, std::function<Image()> maker, Options options);
    virtual ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    // From straight (not multiplied) pixels, kept in memory.
    static TexturePtr FromImage(std::string name, Image image) {
        return FromImage(std::move(name), std::move(image), {});
    }
    static TexturePtr FromImage(std::string name, Image image, Options options);
    // A PNG. Its pixels are read ahead at once. None, with one line in the log, when it is missing or broken.
    static TexturePtr FromFile(std::string name, const std::string& path, Options options);
    // One white pixel, shared: plain rectangles.
    static const TexturePtr& White();

    const std::string& Name() const { return s_name; }
    int Width() const { return i_width; }
    int Height() const { return i_height; }
    Vec2 Size() const { return {float(i_width), float(i_height)}; }
    Vec2 NaturalSize() const { return Size() / m_options.f_pixelsPerUnit; }  // in units of the screen
    virtual UvRect FullUv() const { return {}; }

    // Frees the graphics memory; it comes back when drawn again.
    virtual void Release();
    bool IsLoaded() const { return i_handle != 0; }
    // Reads a file's pixels in the background, for an upload within the next seconds; later they are freed.
    void ReadAhead();
    // False while drawing it would wait for its file, which is then read in the background: ask until true.
    bool IsRead() const;
    // Its file turned out to be broken when it was read last.
    bool IsBroken() const;
    // Gives back what was read and never uploaded.
    void ForgetRead();
    static void ReleaseAll();
    static void ReleaseUnused();  // what no picture of the last second showed

    // The largest opaque rectangle in a part of it: 0..1 of that part, from where it begins. Empty before it was drawn
    // once, and for what a camera draws.
    Rect OpaqueIn(const UvRect& part);

    // What a picture shows of it; from now on it counts as shown.
    void Describe(Fingerprint& picture);
    // The renderer's door: uploads when needed.
    unsigned Handle();
    // To the active unit. Pictures that are not drawn smaller do without their mips: a third less work.
    void Bind(bool isMinified);

protected:
    explicit Texture(std::string name) : s_name(std::move(name)) {}
    virtual void Upload();
    void MarkDrawnInto() { i_content = Fingerprint::NewStamp(); }

    std::string s_name;
    int i_width = 0, i_height = 0;
    unsigned i_handle = 0;

private:
    std::function<Image()> m_maker;
    std::shared_ptr<FilePixels> m_file;  // of those that come from one
    Options m_options;
    OpaqueFields m_opaque;
    bool b_usesMips = false;
    int i_lastShown = 0;  // frame
    uint64_t i_content = Fingerprint::NewStamp();
};

// What a camera draws into and a widget can show.
class RenderTexture : public Texture {
public:
    struct Format {
        int i_samples = 1;
        bool b_is16Bit = false;  // where supported
        bool b_hasDepth = false;
    };
    RenderTexture(std::string name, int width, int height, Format format);
    ~RenderTexture() override;

    UvRect FullUv() const override { return {0, 0, 1, 1}; }  // drawn from the bottom upwards
    void Release() override;

    bool Is16Bit() const { return m_format.b_is16Bit; }
    void BeginDraw();   // binds it and sets the viewport; what shows it is drawn anew
    void FinishDraw();  // merges the samples
    Image Read();       // as drawn, for pictures and tests
    // Takes over what is drawn in what is bound now, which has the same size.
    void CopyFromBound();
    void CopyToBound();  // the other way round
    void CopyToBound(const std::vector<Rect>& parts);
    void CopyToWindow(int width, int height);

    // What its cameras drew last; none when somebody else drew into it since.
    const std::optional<Fingerprint>& Shown() const { return m_shown; }
    void SetShown(const Fingerprint& picture) { m_shown = picture; }

protected:
    void Upload() override;

private:
    Format m_format;
    std::optional<Fingerprint> m_shown;
    unsigned i_frame = 0, i_sampledFrame = 0, i_sampledColour = 0, i_depth = 0;
};
