#include "engine/draw/Renderer.h"

#include "engine/base/Log.h"
#include "engine/data/Resources.h"
#include "engine/draw/Batcher.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/Drawable.h"
#include "engine/draw/FilePixels.h"
#include "engine/draw/FilledParts.h"
#include "engine/draw/PartsCopy.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Shaders.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"

#include <epoxy/gl.h>

namespace {

Batcher m_batcher;
Renderer::Stats m_stats;
std::optional<Fingerprint> m_screenFingerprint;     // fingerprint of the screen's picture
FrozenBackground m_frozenBackground;                // cached picture of what is below a veil
VisibleParts m_visibleParts;                        // what is visible behind opaque areas
FilledParts m_filledParts;                          // content of the cameras' target textures
ChangedParts m_changedParts;                        // compared with the last painted picture
const std::vector<Rect>* m_paintedParts = nullptr;  // parts being painted; null: all
int i_drawnFrames = 0;

const bool b_isListening =
    (Resources::OnFreeUnused.Add(&Renderer::ReleaseUnused), Window::OnClosing.Add(&Renderer::Shutdown),
     Window::OnPictureLost.Add(&Renderer::Invalidate), true);

constexpr float MAX_UNFILTERED_TEXELS = 1.35f;  // texels per pixel above which edges would flicker without mipmaps
constexpr float MIN_OWN_BATCH_PIXELS = 200;     // side in pixels above which a quad gets its own batch

void Describe(const Batcher::Item& item, Fingerprint& picture) {  // everything except the quads
    if (item.m_geometry->GetTexture()) item.m_geometry->GetTexture()->Describe(picture, item.m_size);
    if (item.m_material) item.m_material->Describe(picture);
    if (item.v2_offset != Vec2{}) picture.Add(item.v2_offset);
    if (!item.m_clip) return;
    picture.Add(item.m_clip->v3_x);
    picture.Add(item.m_clip->v3_y);
    picture.Add(item.m_clip->v2_sharpness);
    if (item.m_panel->Clip().m_texture) item.m_panel->Clip().m_texture->Describe(picture);
}

constexpr int NO_LIMIT = std::numeric_limits<int>::max();
constexpr Camera::Matrix IDENTITY{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

}  // namespace

void Renderer::SortIfNeeded() { m_stats.i_sorts += DrawOrder::Sort(); }

void Renderer::DrawFrame() {
    DrawOrder::SetLocked(true);
    DrawOrder::Prepare();
    DrawPictures(false);
    DrawOrder::SetLocked(false);
    FilePixels::FreeUnused();
}

void Renderer::DrawAllAgain() {
    Invalidate();
    DrawOrder::SetLocked(true);
    DrawPictures(true);
    DrawOrder::SetLocked(false);
}

void Renderer::DrawPictures(bool paintsHidden) {
    m_stats = {};
    SortIfNeeded();
    DrawTextures();
    const size_t first = FirstVisibleCamera();
    m_frozenBackground.Begin();
    const Vec2 size{float(Screen::Width()), float(Screen::Height())};
    m_visibleParts.Begin(size, paintsHidden);
    m_changedParts.Begin(size);
    Fingerprint picture = DescribeAll(nullptr, first);
    picture.Add(Screen::WindowSize());
    picture.Add(size);
    if (!OnDrawn.IsEmpty()) picture.MakeUnique();
    if (m_screenFingerprint != picture) {
        m_screenFingerprint = picture;
        PaintScreen(first);
        if (m_frozenBackground.IsShown())
            m_screenFingerprint.reset();  // what moved below the veil must still be painted
    }
}

// Everything before a camera that clears the whole screen is invisible.
size_t Renderer::FirstVisibleCamera() {
    const std::vector<Camera*>& cameras = Camera::All();
    for (size_t i = cameras.size(); i-- > 0;) {
        if (!cameras[i]->Target() && cameras[i]->m_clear == Camera::Clear::Colour) return i;
    }
    return 0;
}

void Renderer::PaintScreen(size_t first) {
    const Vec2 size{float(Screen::Width()), float(Screen::Height())};
    if (!Screen::BeginPicture()) m_changedParts.Invalidate();
    m_frozenBackground.MakePlan(size);
    if (m_frozenBackground.IsInUse()) m_changedParts.Invalidate();
    m_changedParts.FindChanges(!m_frozenBackground.IsInUse());
    if (m_changedParts.Parts().empty()) return;  // all changes are hidden behind opaque areas
    ++i_drawnFrames;
    PaintBackground(first);
    m_visibleParts.FindRanges(NO_LIMIT, NO_LIMIT);
    Screen::BindPicture();
    m_paintedParts = &m_changedParts.Parts();
    const std::vector<Camera*>& cameras = Camera::All();
    if (m_changedParts.GetBackground().i_camera < 0) Clear({0, 0, 0, 1});
    int reported = 0;
    for (size_t i = first; i < cameras.size(); ++i) {
        if (cameras[i]->Target()) continue;
        const int number = reported++;
        const FrozenBackground::Plan plan = m_frozenBackground.PlanFor(number);
        if (!plan.b_isCovered) PaintAbove(*cameras[i], number, plan);
    }
    Screen::FinishPicture(*m_paintedParts);
    m_paintedParts = nullptr;
    m_stats.b_isFrozen = m_frozenBackground.IsShown();
    if (m_frozenBackground.IsInUse() || !OnDrawn.IsEmpty()) m_changedParts.Invalidate();
    OnDrawn();
}

// Updates the outdated parts of the background and copies it to the screen.
void Renderer::PaintBackground(size_t first) {
    const ChangedParts::Background& background = m_changedParts.GetBackground();
    if (background.i_camera < 0) return;
    if (!m_changedParts.BackgroundParts().empty()) {
        background.m_picture->BeginDraw();
        m_paintedParts = &m_changedParts.BackgroundParts();
        // Ignores occluders in front of the background, because they may disappear.
        m_visibleParts.FindRanges(background.i_camera, background.i_itemsEnd);
        Clear({0, 0, 0, 1});
        const std::vector<Camera*>& cameras = Camera::All();
        int reported = 0;
        for (size_t i = first; i < cameras.size() && reported <= background.i_camera; ++i) {
            if (cameras[i]->Target()) continue;
            Clear(*cameras[i]);
            const int number = reported++, done = PaintBehindOccluders(*cameras[i], number, 0);
            DrawList(*cameras[i], done, number == background.i_camera ? background.i_itemsEnd : NO_LIMIT,
                     *m_paintedParts);
        }
    }
    Screen::BindPicture();
    PartsCopy::Draw(*background.m_picture, m_changedParts.Parts());
}

void Renderer::PaintAbove(Camera& camera, int number, const FrozenBackground::Plan& plan) {
    const ChangedParts::Background& background = m_changedParts.GetBackground();
    if (number < background.i_camera) return;
    Screen::BindPicture();
    if (plan.i_frozenItems)
        m_frozenBackground.Show();
    else if (number != background.i_camera)
        Clear(camera);
    if (plan.i_itemsToCache) {
        DrawList(camera, 0, plan.i_itemsToCache, *m_paintedParts);
        m_frozenBackground.Capture();
    }
    int done = std::max(plan.i_frozenItems, plan.i_itemsToCache);
    if (number == background.i_camera) done = background.i_itemsEnd;
    const auto readsPicture = [](const Camera::Pass& pass) { return pass.b_readsPicture; };
    // Pictures that are cached or read by a pass must be complete.
    if (!m_frozenBackground.IsInUse() && std::ranges::none_of(camera.Passes(), readsPicture))
        done = PaintBehindOccluders(camera, number, done);
    DrawList(camera, done, NO_LIMIT, *m_paintedParts);
    RunPasses(camera);
}

// Paints the items behind occluders, only where they are visible. Returns the index of the first remaining item.
int Renderer::PaintBehindOccluders(Camera& camera, int number, int done) {
    static std::vector<Rect> parts;
    for (const VisibleParts::ItemRange& range : m_visibleParts.Ranges()) {
        if (range.i_camera < number) continue;
        const int end = range.i_camera == number ? range.i_itemsEnd : NO_LIMIT;
        if (end > done) {
            range.FindVisible(*m_paintedParts, parts);
            DrawList(camera, done, end, parts);
            done = end;
        }
        m_stats.i_occluders += range.i_camera == number;
        if (range.i_camera > number) break;
    }
    return done;
}

// Draws each target texture once, when its first camera is reached.
void Renderer::DrawTextures() {
    const std::vector<Camera*>& cameras = Camera::All();
    for (size_t i = 0; i < cameras.size(); ++i) {
        const std::shared_ptr<RenderTexture> target = cameras[i]->Target();
        const auto drawsThere = [&target](const Camera* camera) { return camera->Target() == target; };
        const auto end = cameras.begin() + static_cast<std::ptrdiff_t>(i);
        if (!target || std::find_if(cameras.begin(), end, drawsThere) != end) continue;
        const bool isInPlace = cameras[i]->b_drawsDirectly, isThere = isInPlace || target->IsLoaded();
        if (cameras[i]->b_holdsPicture && isThere && target->ContentFingerprint()) continue;
        m_filledParts.Begin();
        const Fingerprint picture = DescribeAll(target.get());
        // Without clearing, the pictures accumulate.
        if (isThere && target->ContentFingerprint() == picture && cameras[i]->m_clear == Camera::Clear::Colour)
            continue;
        if (isInPlace)
            target->ReplaceContent();
        else
            PaintTexture(target, i);
        target->SetContentFingerprint(picture);
        m_filledParts.MarkPainted(target);
    }
}

// Paints all cameras of this texture; first is the index of the first one.
void Renderer::PaintTexture(const std::shared_ptr<RenderTexture>& target, size_t first) {
    const std::vector<Camera*>& cameras = Camera::All();
    const auto fillsAll = [&](const Camera& camera) {
        const bool clears = camera.m_clear == Camera::Clear::Colour;
        return !camera.Passes().empty() || (clears ? camera.m_background.a > 0 : &camera == cameras[first]);
    };
    const auto forEach = [&](auto take) {
        for (size_t i = first; i < cameras.size(); ++i) {
            if (cameras[i]->Target() == target) take(*cameras[i]);
        }
    };
    forEach([&](const Camera& camera) {
        if (fillsAll(camera)) m_filledParts.Add({0, 0, target->Size().x, target->Size().y});
    });
    static std::vector<Rect> parts;  // static, to avoid an allocation per frame
    parts.assign(1, m_filledParts.Changed(*target));
    m_paintedParts = &parts;
    forEach([](Camera& camera) { Paint(camera); });
    m_paintedParts = nullptr;
}

int Renderer::DrawnFrameCount() { return i_drawnFrames; }
void Renderer::Invalidate() {
    m_screenFingerprint.reset();
    m_frozenBackground.Invalidate();
    m_changedParts.Invalidate();
}

void Renderer::Draw(Camera& camera) {
    if (!Window::IsOpen()) return;
    Fingerprint unused;
    Describe(camera, unused, false);  // updates the quads
    Paint(camera);
}

void Renderer::Draw(Camera& camera, const Rect& part) {
    if (!Ensure(camera.Target() != nullptr, "draw: parts can only be drawn into textures")) return;
    if (!Window::IsOpen()) return;
    Fingerprint unused;
    Describe(camera, unused, false);
    const std::vector<Rect> parts{part};
    camera.Target()->BeginDraw();
    m_paintedParts = &parts;
    Clear(camera);
    m_paintedParts = nullptr;
    DrawList(camera, 0, NO_LIMIT, parts);
    camera.Target()->FinishDraw();
    Screen::BindPicture();
}

void Renderer::Paint(Camera& camera) {
    RenderTexture* target = camera.Target().get();
    if (target)
        target->BeginDraw();
    else
        Screen::BindPicture();

    Clear(camera);
    if (m_paintedParts)
        DrawList(camera, 0, NO_LIMIT, *m_paintedParts);
    else
        DrawList(camera);
    RunPasses(camera);
    if (!target) return;
    target->FinishDraw();
    Screen::BindPicture();
}

void Renderer::Clear(const Camera& camera) {
    if (camera.m_clear == Camera::Clear::Colour) Clear(camera.m_background);
}

void Renderer::Clear(const Colour& colour) {
    glClearColor(colour.r * colour.a, colour.g * colour.a, colour.b * colour.a, colour.a);
    if (!m_paintedParts) return glClear(GL_COLOR_BUFFER_BIT);
    glEnable(GL_SCISSOR_TEST);
    for (const Rect& part : *m_paintedParts) {
        glScissor(int(part.x), int(part.y), int(part.width), int(part.height));
        glClear(GL_COLOR_BUFFER_BIT);
    }
    glDisable(GL_SCISSOR_TEST);
}

// --- fingerprints

Fingerprint Renderer::DescribeAll(const RenderTexture* target, size_t first) {
    Fingerprint picture;
    const std::vector<Camera*>& cameras = Camera::All();
    for (size_t i = first; i < cameras.size(); ++i) {
        if (cameras[i]->Target().get() == target) Describe(*cameras[i], picture, !target);
    }
    return picture;
}

void Renderer::Describe(Camera& camera, Fingerprint& picture, bool isScreen) {
    SortIfNeeded();
    DrawOrder::ForEach([&camera](Drawable& drawable) {
        if (camera.Sees(drawable.Object().Layer())) drawable.Refresh();
    });
    Fingerprint view, passes;
    view.Add(camera.ToClip());
    view.Add(static_cast<uint64_t>(camera.m_clear));
    view.Add(camera.m_background);
    picture.Add(view);
    if (isScreen) m_changedParts.BeginCamera(camera, view);
    ForEachVisible(camera, [&](const Drawable& drawable, const Batcher::Item& item) {
        const Fingerprint one = LookOf(drawable, item);
        picture.Add(one);
        if (!isScreen) return m_filledParts.Add(item.m_pixels);
        m_frozenBackground.AddItem(one, drawable.b_isVeil);
        m_changedParts.AddItem(drawable, one, item.m_pixels, m_visibleParts.AddItem(camera, drawable, item));
    });
    for (const Camera::Pass& pass : camera.Passes()) {
        passes.Add(uint64_t{reinterpret_cast<uintptr_t>(pass.m_owner)});
        if (pass.m_describe)
            pass.m_describe(passes);
        else
            passes.MakeUnique();
    }
    picture.Add(passes);
    if (!isScreen) return;
    m_frozenBackground.EndCamera();
    m_visibleParts.EndCamera();
    m_changedParts.EndCamera(passes);
}

Fingerprint Renderer::LookOf(const Drawable& drawable, const Batcher::Item& item) {
    Fingerprint look;
    look.Add(drawable.m_contentFingerprint);
    ::Describe(item, look);
    return look;
}

// Visits all visible drawables in drawing order, with the data that the batcher needs.
template <class Take>
void Renderer::ForEachVisible(Camera& camera, Take take) {
    const Rect view = camera.VisibleArea();
    const Vec2 size = camera.TargetSize();
    const bool sees2D = !camera.b_isPerspective;
    const std::optional<PixelView> view2D = PixelView::Of(camera);
    const Camera::Matrix toClip = camera.ToClip();
    const float pixel = camera.PixelSize(1);
    const Vec3 ahead = camera.Object().Rotation() * Vec3{0, 0, 1}, eye = camera.Object().Position();
    const auto pixelAt = [&](const Drawable& drawable) {
        return sees2D ? pixel : pixel * std::max(Maths::Dot(drawable.Object().Position() - eye, ahead), camera.f_near);
    };
    const PanelState* clipPanel = nullptr;
    ClipTransform clip;
    DrawOrder::ForEach([&](Drawable& drawable) {
        if (!camera.Sees(drawable.Object().Layer())) return;
        if (drawable.b_isInvisible || drawable.m_geometry.IsEmpty()) return;
        if (sees2D && !drawable.m_worldBounds.Overlaps(view)) return;

        const PanelState& panel = *drawable.m_panel;
        const float unit = 1 / pixelAt(drawable);
        const TexturePtr& texture = drawable.m_geometry.GetTexture();
        const float minified = texture ? MAX_UNFILTERED_TEXELS * unit / texture->UploadedScale() : 0;
        const Rect shown = drawable.m_material ? drawable.m_worldBounds
                                               : m_filledParts.VisiblePart(drawable.m_geometry, drawable.m_worldBounds);
        const bool isPlain =
            drawable.m_largest.f_side * unit > MIN_OWN_BATCH_PIXELS && drawable.m_largest.f_texelsPerUnit < minified;
        Batcher::Item item{&drawable.m_geometry,
                           drawable.m_material.get(),
                           &panel,
                           nullptr,
                           drawable.b_hasGamma,
                           drawable.f_texelsPerUnit > minified,
                           {},
                           isPlain ? drawable.m_largest.i_quad : -1,
                           view2D ? view2D->PixelsOf(shown) : FilledParts::PixelsOf(drawable.m_geometry, toClip, size),
                           Texture::SizeFor(drawable.f_texelsPerUnit / unit)};
        if (drawable.b_obeysPanel && panel.Clips() && panel.Object()) {
            if (clipPanel != &panel) clip = ClipTransform::Of(panel);
            clipPanel = &panel;
            const ClipTransform::Side side = clip.Test(drawable.m_worldBounds);
            if (side == ClipTransform::Side::Outside) return;
            if (side == ClipTransform::Side::Cut) item.m_clip = &clip;
        }
        // Texts between two pixels would be blurred by the texture filter.
        if (sees2D && drawable.WantsPixelGrid() && drawable.i_restingFrames > 1) {
            const Vec2 corner = Vec2(drawable.m_geometry.Vertices()[0].v3_place) - Vec2{view.x, view.y};
            item.v2_offset = Vec2{std::round(corner.x / pixel), std::round(corner.y / pixel)} * pixel - corner;
        }
        take(drawable, item);
    });
}

void Renderer::DrawList(Camera& camera) {
    ForEachVisible(camera, [&](const Drawable&, const Batcher::Item& item) { AddItem(camera, item, nullptr); });
    DrawBatches(camera, nullptr);
}

void Renderer::DrawList(Camera& camera, int begin, int end, const std::vector<Rect>& parts) {
    int number = -1;
    if (parts.empty()) return;
    ForEachVisible(camera, [&](const Drawable&, const Batcher::Item& item) {
        if (++number < begin || number >= end) return;
        if (std::ranges::any_of(parts, [&](const Rect& part) { return part.Overlaps(item.m_pixels); }))
            AddItem(camera, item, &parts);
    });
    DrawBatches(camera, &parts);
}

void Renderer::AddItem(Camera& camera, const Batcher::Item& item, const std::vector<Rect>* parts) {
    const TexturePtr& texture = item.m_geometry->GetTexture();
    const auto isShown = [&](const Camera* seen) { return seen->b_drawsDirectly && seen->Target() == texture; };
    const auto seen = std::ranges::find_if(Camera::All(), isShown);
    if (seen == Camera::All().end()) return AddToBatch(item);
    DrawBatches(camera, parts);  // everything behind it
    DrawInPlace(**seen, camera, *item.m_geometry, parts);
}

// Draws the picture of a camera to the place of a widget, aligned to whole pixels. While the widget is being resized,
// the picture is scaled.
void Renderer::DrawInPlace(Camera& seen, Camera& camera, const Geometry& place, const std::vector<Rect>* parts) {
    const Vec2 screen = camera.TargetSize(), natural = seen.TargetSize();
    const Vec2 low = camera.WorldToViewport(place.Vertices()[0].v3_place) * screen;
    const Vec2 high = camera.WorldToViewport(place.Vertices()[2].v3_place) * screen;
    const Vec2 change = high - low - natural;
    const bool isNatural = std::abs(change.x) < 2 && std::abs(change.y) < 2;
    const Vec2 size = isNatural ? natural : Vec2{std::round(high.x - low.x), std::round(high.y - low.y)};
    const Vec2 corner{std::round((low.x + high.x - size.x) / 2), std::round((low.y + high.y - size.y) / 2)};
    const Vec2 scale{size.x / natural.x, size.y / natural.y};
    glViewport(int(corner.x), int(corner.y), int(size.x), int(size.y));
    ForEachVisible(seen, [&](const Drawable&, Batcher::Item item) {
        const Rect& pixels = item.m_pixels;
        item.m_pixels = {corner.x + pixels.x * scale.x, corner.y + pixels.y * scale.y, pixels.width * scale.x,
                         pixels.height * scale.y};
        AddToBatch(item);
    });
    DrawBatches(seen, parts);
    glViewport(0, 0, int(screen.x), int(screen.y));
}

void Renderer::AddToBatch(const Batcher::Item& item) {
    m_batcher.Add(item);
    ++m_stats.i_drawables;
}

void Renderer::DrawBatches(const Camera& camera, const std::vector<Rect>* parts) {
    m_stats.i_batches += m_batcher.BatchCount();
    m_stats.i_quads += m_batcher.QuadCount();
    m_batcher.Draw(camera.ToClip(), parts);
}

void Renderer::RunPasses(Camera& camera) {
    if (camera.Passes().empty()) return;
    // All cameras with the same size share one picture. Multisampled pictures can only be copied to the same pixel
    // format.
    static std::shared_ptr<RenderTexture> picture;
    const Vec2 size = camera.TargetSize();
    const bool is16Bit = camera.Target() && camera.Target()->Is16Bit();
    if (!picture || picture->Size() != size || picture->Is16Bit() != is16Bit) {
        picture = std::make_shared<RenderTexture>("camera picture", int(size.x), int(size.y),
                                                  RenderTexture::Format{.b_is16Bit = is16Bit});
    }
    const std::vector<Camera::Pass> passes = camera.Passes();  // copied, because a pass may remove itself
    for (const Camera::Pass& pass : passes) {
        if (pass.b_readsPicture) picture->CopyFromBound();
        pass.m_draw(camera, picture);
    }
}

bool Renderer::DrawLayers(Camera& camera, int layers, RenderTexture& target) {
    const int all = camera.Layers();
    camera.SetLayers(all & layers);
    Fingerprint picture;
    picture.Add(camera.ToClip());
    ForEachVisible(camera, [&picture](const Drawable& drawable, const Batcher::Item& item) {
        picture.Add(LookOf(drawable, item));
    });
    const bool isNew = target.ContentFingerprint() != picture;
    if (isNew) {
        target.BeginDraw();
        glClearColor(0, 0, 0, 0);
        glClear(GL_COLOR_BUFFER_BIT);
        DrawList(camera);
        target.FinishDraw();
        target.SetContentFingerprint(picture);
    }
    camera.SetLayers(all);
    return isNew;
}

void Renderer::DrawPicture(const TexturePtr& picture, Material* material) {
    AddFullscreenQuad(picture, material);
    m_batcher.Draw(IDENTITY);
}

void Renderer::AddFullscreenQuad(const TexturePtr& picture, Material* material) {
    static Geometry quad;
    quad.Begin({}, 1);
    quad.SetTexture(picture);
    quad.AddQuad(Rect{-1, -1, 2, 2}, picture->FullUv());
    constexpr Rect WHOLE_PICTURE{0, 0, 1e6f, 1e6f};
    m_batcher.Add({&quad, material, nullptr, nullptr, false, false, {}, -1, WHOLE_PICTURE});
}

void Renderer::DrawPictureParts(const TexturePtr& picture, Material* material) {
    AddFullscreenQuad(picture, material);
    m_batcher.Draw(IDENTITY, m_paintedParts);
}

void Renderer::ReplacePicture(const TexturePtr& picture, Material* material) {
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    DrawPicture(picture, material);
}

const Renderer::Stats& Renderer::LastStats() { return m_stats; }

void Renderer::ReleaseUnused() {
    Texture::ReleaseUnused();
    m_batcher.ReleaseUnused();
    DrawOrder::ReleaseUnused();
}

void Renderer::Shutdown() {
    Invalidate();
    m_batcher.Shutdown();
    Shaders::Shutdown();
    Texture::ReleaseAll();
}
