#pragma once

#include "engine/base/Event.h"
#include "engine/draw/Batcher.h"
#include "engine/draw/ChangedParts.h"
#include "engine/draw/Material.h"
#include "engine/draw/SeenParts.h"
#include "engine/draw/StillGround.h"

class Camera;
class Drawable;
class PanelState;

// Draws what all cameras see, in its order (DrawOrder). Neighbours with equal texture, material and clip area
// become one batch.
//
// A picture is drawn only when it would differ from the one that is there: before each, everything that
// it would be made of (quads, materials, textures, cameras, clip areas) goes into a fingerprint. Whoever
// changes something has nothing to report. Each texture that cameras draw into has its own.
//
// Of the screen only those parts are painted in which something changed (ChangedParts). What lies below a veil rests
// while much moves above it (StillGround), and what lies behind a large plate isn't painted (SeenParts).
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
    // The last frame's picture once more, painted as a whole, also where plates hide it. It looks the same, or
    // something was forgotten.
    static void DrawAllAgain();
    // One camera now, into its target, whatever changed.
    static void Draw(Camera& camera);
    // Only a part of it, whole pixels from the lower left, without camera passes: a large picture can be painted over
    // several frames.
    static void Draw(Camera& camera, const Rect& part);
    // Some of the layers that a camera sees, alone on nothing. For camera passes. False: they are there already.
    static bool DrawLayers(Camera& camera, int layers, RenderTexture& target);
    // A picture over all of what is bound, through a material or plainly. For camera passes.
    static void DrawPicture(const TexturePtr& picture, Material* material = nullptr);
    // The same for a pass with a glow, over the camera's picture: only where that is being painted.
    static void AddPicture(const TexturePtr& picture, Material* material);
    // The same in place of what is bound: nothing shines through where the new one is clear.
    static void ReplacePicture(const TexturePtr& picture, Material* material);

    struct Stats {
        int i_drawables = 0, i_quads = 0, i_batches = 0, i_sorts = 0;
        int i_plates = 0;       // that hide something
        bool b_isHeld = false;  // what lies below a veil is that of an earlier frame
    };
    static const Stats& LastFrame();  // nothing but sorts where the picture stayed

    // Gives back memory of batches and textures that are no longer needed.
    static void ReleaseUnused();
    // All graphics memory; it comes back with the next picture.
    static void Shutdown();

private:
    static void DrawPictures(bool paintsHidden);
    static size_t FirstSeen();
    static void DrawTextures();
    static void PaintTexture(const std::shared_ptr<RenderTexture>& target, size_t first);
    static Fingerprint DescribeAll(const RenderTexture* target, size_t first = 0);
    static void Describe(Camera& camera, Fingerprint& picture, bool isScreen);
    static void PaintScreen(size_t first);
    static void PaintAbove(Camera& camera, int number, const StillGround::Plan& plan);
    static void PaintGround(size_t first);
    static int PaintBehind(Camera& camera, int number, int done);
    static void Paint(Camera& camera);
    static void Clear(const Camera& camera);
    static void Clear(const Colour& colour);
    template <class Take>
    static void ForEachSeen(Camera& camera, Take take);
    static void DrawList(Camera& camera);
    static void DrawList(Camera& camera, int begin, int end, const std::vector<Rect>& parts);
    static Fingerprint LookOf(const Drawable& drawable, const Batcher::Item& item);
    static void AddWhole(const TexturePtr& picture, Material* material);
    static void AddToBatch(const Batcher::Item& item);
    static void DrawBatches(const Camera& camera, const std::vector<Rect>* parts);
    static void RunPasses(Camera& camera);
    static void SortIfNeeded();
};
