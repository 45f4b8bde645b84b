#pragma once

#include "engine/base/Event.h"
#include "engine/draw/Material.h"
#include "engine/draw/SeenParts.h"
#include "engine/draw/StillGround.h"

#include <limits>

class Camera;
class Drawable;
class PanelState;

// Draws what all cameras see, in its order (DrawOrder). Neighbours with equal texture, material and clip area
// become one batch.
//
// A picture is drawn only when it would differ from the one that is there: before each, everything that
// it would be made of (quads, materials, textures, cameras, clip areas) goes into a fingerprint. Whoever
// changes something has nothing to report. Each texture that cameras draw into has its own. What lies
// below a veil rests while much moves above it (StillGround), and what lies behind a large plate isn't painted
// (SeenParts).
class Renderer {
public:
    // After everything is drawn, with the screen still bound: debug pages.
    static inline Event<> OnDrawn{"Renderer.OnDrawn"};

    // The pictures that would differ, at once in this order: those in textures, the screen's.
    static void DrawFrame();
    // The screen's pictures since the start.
    static int PictureCount();
    // The next frame is drawn, whatever changed.
    static void ForgetPicture();
    // One camera now, into its target, whatever changed.
    static void Draw(Camera& camera);
    // Some of the layers that a camera sees, alone on nothing. For camera passes.
    static void DrawLayers(Camera& camera, int layers, RenderTexture& target);
    // A picture over all of what is bound, through a material or plainly. For camera passes.
    static void DrawPicture(const TexturePtr& picture, Material* material = nullptr);
    // The same in place of what is bound: nothing shines through where the new one is clear.
    static void ReplacePicture(const TexturePtr& picture, Material* material);

    struct Stats {
        int i_drawables = 0, i_quads = 0, i_batches = 0, i_sorts = 0;
        int i_plates = 0;  // that hide something
    };
    static const Stats& LastFrame();  // nothing but sorts where the picture stayed

    // Gives back memory of batches and textures that are no longer needed.
    static void ReleaseUnused();
    // All graphics memory; it comes back with the next picture.
    static void Shutdown();

private:
    static size_t FirstSeen();
    static void DrawTextures();
    static Fingerprint DescribeAll(const RenderTexture* target, size_t first = 0);
    static void Describe(Camera& camera, Fingerprint& picture, bool isScreen);
    static void PaintScreen(size_t first);
    static void PaintAbove(Camera& camera, int number, const StillGround::Plan& plan);
    static int PaintBehind(Camera& camera, int number);
    static void Paint(Camera& camera);
    static void Clear(const Camera& camera);
    template <class Take>
    static void ForEachSeen(Camera& camera, Take take);
    static void DrawList(Camera& camera, int begin = 0, int end = std::numeric_limits<int>::max(),
                         const std::span<const Rect>* parts = nullptr);
    static void RunPasses(Camera& camera);
    static void SortIfNeeded();
};
