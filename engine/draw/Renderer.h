#pragma once

#include "engine/base/Event.h"
#include "engine/draw/Batcher.h"
#include "engine/draw/ChangedParts.h"
#include "engine/draw/FrozenBackground.h"
#include "engine/draw/Material.h"
#include "engine/draw/VisibleParts.h"

class Camera;
class Drawable;
class PanelState;

// Draws the picture of all cameras in the order of DrawOrder. Consecutive items with the same texture, material and
// clip area form one batch.
//
// A picture is only drawn if it differs from the last one: everything that affects it (quads, materials, textures,
// cameras, clip areas) is added to a fingerprint first. So changes needn't be reported. Target textures of cameras have
// their own fingerprints.
//
// On the screen, only changed parts are painted (ChangedParts). The content below a veil stands still while much moves
// above it (FrozenBackground), and areas behind large opaque items aren't painted (VisibleParts).
class Renderer {
public:
    // Raised after everything was drawn, with the screen's picture still bound. For debug pages.
    static inline Event<> OnDrawn{"Renderer.OnDrawn"};

    // Draws all pictures that have changed: first the target textures, then the screen.
    static void DrawFrame();
    // Number of pictures drawn on the screen since the start.
    static int DrawnFrameCount();
    // Forces the next frame to be drawn.
    static void Invalidate();
    // Draws the last frame again completely, including hidden areas. For tests: a difference means that a change wasn't
    // detected.
    static void DrawAllAgain();
    // Draws a single camera into its target immediately, even if nothing has changed. Does nothing without a window.
    static void Draw(Camera& camera);
    // Draws only a part, in whole pixels from the bottom left, without camera passes. Large pictures can be distributed
    // over several frames this way.
    static void Draw(Camera& camera, const Rect& part);
    // Draws some of a camera's layers on a transparent background. For camera passes. Returns false if the target
    // already contains this picture.
    static bool DrawLayers(Camera& camera, int layers, RenderTexture& target);
    // Draws a picture over the whole bound framebuffer, with an optional material. For camera passes.
    static void DrawPicture(const TexturePtr& picture, Material* material = nullptr);
    // The same for passes with a glow: only draws the parts that are being painted.
    static void DrawPictureParts(const TexturePtr& picture, Material* material);
    // Clears the whole framebuffer, then draws like DrawPicture.
    static void ReplacePicture(const TexturePtr& picture, Material* material);

    struct Stats {
        int i_drawables = 0, i_quads = 0, i_batches = 0, i_sorts = 0;
        int i_occluders = 0;      // opaque items that hide others
        bool b_isFrozen = false;  // the area below a veil is from an earlier frame
    };
    static const Stats& LastStats();  // only i_sorts is set if the picture hasn't changed

    // Releases unused memory of batches and textures.
    static void ReleaseUnused();
    // Releases all graphics memory; it is recreated by the next picture.
    static void Shutdown();

private:
    static void DrawPictures(bool paintsHidden);
    static size_t FirstVisibleCamera();
    static void DrawTextures();
    static void PaintTexture(const std::shared_ptr<RenderTexture>& target, size_t first);
    static Fingerprint DescribeAll(const RenderTexture* target, size_t first = 0);
    static void Describe(Camera& camera, Fingerprint& picture, bool isScreen);
    static void PaintScreen(size_t first);
    static void PaintAbove(Camera& camera, int number, const FrozenBackground::Plan& plan);
    static void PaintBackground(size_t first);
    static int PaintBehindOccluders(Camera& camera, int number, int done);
    static void Paint(Camera& camera);
    static void Clear(const Camera& camera);
    static void Clear(const Colour& colour);
    template <class Take>
    static void ForEachVisible(Camera& camera, Take take);
    static void DrawList(Camera& camera);
    static void DrawList(Camera& camera, int begin, int end, const std::vector<Rect>& parts);
    static void AddItem(Camera& camera, const Batcher::Item& item, const std::vector<Rect>* parts);
    static void DrawInPlace(Camera& seen, Camera& camera, const Geometry& place, const std::vector<Rect>* parts);
    static Fingerprint LookOf(const Drawable& drawable, const Batcher::Item& item);
    static void AddFullscreenQuad(const TexturePtr& picture, Material* material);
    static void AddToBatch(const Batcher::Item& item);
    static void DrawBatches(const Camera& camera, const std::vector<Rect>* parts);
    static void RunPasses(Camera& camera);
    static void SortIfNeeded();
};
