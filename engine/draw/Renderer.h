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

// Draws what all cameras see, in the order of DrawOrder. Consecutive items with the same texture, material and clipping
// area are drawn in one batch.
//
// A picture is drawn only if it differs from the previous one: a hash of all quads, materials, textures, cameras and
// clipping areas is compared first. Code that changes something doesn't need to report it. Render textures are handled
// separately in the same way.
//
// Only the changed parts of the screen are painted (ChangedParts). Everything below a translucent overlay is frozen
// while much moves in front of it (StillGround), and nothing is painted behind large opaque plates (SeenParts).
class Renderer {
public:
    // Called after everything is drawn, with the screen still bound, for debug pages.
    static inline Event<> OnDrawn{"Renderer.OnDrawn"};

    // Draws all pictures that have changed: first render textures, then the screen.
    static void DrawFrame();
    // Number of screen pictures drawn since the start.
    static int PictureCount();
    // Draws the next frame even if nothing has changed.
    static void ForgetPicture();
    // Draws the last picture again completely, including what plates hide. For tests: the result must look the same.
    static void DrawAllAgain();
    // Draws one camera into its target now.
    static void Draw(Camera& camera);
    // Draws only a part, in whole pixels from the lower left, without camera passes. Used to spread a large picture
    // over several frames.
    static void Draw(Camera& camera, const Rect& part);
    // For camera passes: draws some layers of a camera on an empty background. Returns false if the result is already
    // up to date.
    static bool DrawLayers(Camera& camera, int layers, RenderTexture& target);
    // For camera passes: draws a picture over the whole bound target, optionally with a material.
    static void DrawPicture(const TexturePtr& picture, Material* material = nullptr);
    // The same for a pass with a glow, limited to the parts being painted.
    static void AddPicture(const TexturePtr& picture, Material* material);
    // The same, but replaces the target's content, including transparent pixels.
    static void ReplacePicture(const TexturePtr& picture, Material* material);

    struct Stats {
        int i_drawables = 0, i_quads = 0, i_batches = 0, i_sorts = 0;
        int i_plates = 0;       // items that hide something
        bool b_isHeld = false;  // whether everything below an overlay is frozen
    };
    static const Stats& LastFrame();  // only sorts are counted if the picture didn't change

    // Frees memory of batches and textures that are no longer needed.
    static void ReleaseUnused();
    // Frees all graphics memory. It is restored with the next picture.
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
