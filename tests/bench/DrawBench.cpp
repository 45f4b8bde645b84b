#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/Text.h"
#include "engine/platform/Window.h"
#include "engine/scene/Scenes.h"

#include <benchmark/benchmark.h>

#include <SDL.h>
#include <epoxy/gl.h>

// Renders frames of 720x1280 and waits for the graphics card (or the software renderer) to finish.
namespace {

constexpr int WIDTH = 720, HEIGHT = 1280;
constexpr int BUILDING_SIZE = 150;  // side length of a building in pixels

// A disc with a soft edge, because most sprites have transparent corners.
Image MakeDisc(int size) {
    Image image(size, size);
    for (int y = 0; y < size; ++y) {
        for (int x = 0; x < size; ++x) {
            const float distance = Vec2{float(x) - float(size) / 2, float(y) - float(size) / 2}.Length();
            uint8_t* pixel = image.At(x, y);
            pixel[0] = static_cast<uint8_t>(x);
            pixel[1] = static_cast<uint8_t>(y);
            pixel[2] = 128;
            pixel[3] = static_cast<uint8_t>(Maths::Clamp01((float(size) / 2 - distance) / 4) * 255);
        }
    }
    return image;
}

Vec2 PlaceOf(int index) {
    return {float(index * 97 % (WIDTH - BUILDING_SIZE)), float(index * 61 % (HEIGHT - BUILDING_SIZE))};
}

void FillScene(int count, float size, const Colour& blend = {0, 0, 0, 0}, float gamma = 1) {
    Scenes::Clear();
    Window::Open({.i_width = WIDTH, .i_height = HEIGHT});
    Window::SetSize(WIDTH, HEIGHT);
    Camera& camera = SceneObject::Make("Camera").Add<Camera>();
    camera.m_clear = Camera::Clear::Colour;
    camera.f_halfHeight = HEIGHT / 2;
    static const Sprite* disc =
        Atlas::Make("bench", MakeDisc(BUILDING_SIZE), {{"disc", {0, 0, BUILDING_SIZE, BUILDING_SIZE}, {}}}, 1)
            .Get("disc");
    for (int i = 0; i < count; ++i) {
        SceneObject& object = SceneObject::Make("Sprite");
        object.SetLocalPosition(PlaceOf(i) - Vec2{(WIDTH - BUILDING_SIZE) / 2, (HEIGHT - BUILDING_SIZE) / 2});
        auto& sprite = object.Add<SpriteRenderer>();
        sprite.SetSprite(disc);
        sprite.SetSize({size, size});
        sprite.SetBlendColour(blend);
        sprite.SetGamma(gamma);
    }
    Renderer::DrawFrame();
    glFinish();
}

// 0: plain. 1: with a blend colour. 2: with gamma too.
void LargeSprites(benchmark::State& state) {
    FillScene(200, BUILDING_SIZE, {1, 1, 1, state.range(0) ? 0.2f : 0}, state.range(0) > 1 ? 1.1f : 1);
    for (auto _ : state) {
        Renderer::Invalidate();
        Renderer::DrawFrame();
        glFinish();
    }
    Scenes::Clear();
}
BENCHMARK(LargeSprites)
    ->DenseRange(0, 2)
    ->ArgName("effects")
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

// The same frame drawn with SDL's renderer, for comparison.
void LargeSpritesBySdl(benchmark::State& state) {
    Scenes::Clear();
    Window::Open({.i_width = WIDTH, .i_height = HEIGHT});
    SDL_Window* window = SDL_CreateWindow("", 0, 0, WIDTH, HEIGHT, SDL_WINDOW_OPENGL);
    SDL_GLContext before = SDL_GL_GetCurrentContext();
    SDL_Window* windowBefore = SDL_GL_GetCurrentWindow();
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED);
    if (!renderer) {
        state.SkipWithError(SDL_GetError());
    } else {
        SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
        Image disc = MakeDisc(BUILDING_SIZE);
        SDL_Texture* texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC,
                                                 BUILDING_SIZE, BUILDING_SIZE);
        SDL_UpdateTexture(texture, nullptr, disc.Pixels(), BUILDING_SIZE * 4);
        SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
        for (auto _ : state) {
            SDL_RenderClear(renderer);
            for (int i = 0; i < 200; ++i) {
                const SDL_FRect place{PlaceOf(i).x, PlaceOf(i).y, BUILDING_SIZE, BUILDING_SIZE};
                SDL_RenderCopyF(renderer, texture, nullptr, &place);
            }
            SDL_RenderFlush(renderer);
            glFinish();
        }
        SDL_DestroyTexture(texture);
        SDL_DestroyRenderer(renderer);
    }
    SDL_DestroyWindow(window);
    SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);  // otherwise the hidden window's events would pause the next game
    SDL_GL_MakeCurrent(windowBefore, before);
}
BENCHMARK(LargeSpritesBySdl)->MeasureProcessCPUTime()->UseRealTime()->Unit(benchmark::kMillisecond);

// 0: nothing moves. 1: everything moves. 2: one sprite's drawing order changes in each frame.
void SmallSprites(benchmark::State& state) {
    FillScene(2000, 8);
    const std::vector<SpriteRenderer*> sprites = Scenes::FindAll<SpriteRenderer>();
    int order = 0;
    for (auto _ : state) {
        if (state.range(0) == 1) {
            for (SpriteRenderer* sprite : sprites)
                sprite->Object().SetLocalPosition(sprite->Object().LocalPosition() + Vec3{0, 0, 1});
        }
        if (state.range(0) == 2) sprites[0]->SetOrder(++order);
        Renderer::Invalidate();
        Renderer::DrawFrame();
    }
    state.counters["batches"] = Renderer::LastStats().i_batches;
    Scenes::Clear();
}
BENCHMARK(SmallSprites)->DenseRange(0, 2)->ArgName("changes")->Unit(benchmark::kMillisecond);

// Labels have textures of their own, so this measures batching.
class BenchLabel : public Drawable {
public:
    std::string s_text;

protected:
    void OnFill(Geometry& geometry) override {
        m_layout = TextLayout::Get(s_text, {}, {100, 30}, 1);
        m_layout->AddTo(geometry, {0, 0, 100, 30});
    }
    std::shared_ptr<const TextLayout> m_layout;
};
REGISTER_COMPONENT(BenchLabel);

void IdleLabels(benchmark::State& state) {
    FillScene(0, 0);
    for (int i = 0; i < 200; ++i) {
        SceneObject& object = SceneObject::Make("Label", nullptr, false);
        object.Add<BenchLabel>().s_text = std::to_string(i * 7919);
        object.SetLocalPosition({float(i % 7) * 100 - 350, float(i / 7) * 40 - 600});
        object.SetActive(true);
    }
    for (auto _ : state) {
        Renderer::Invalidate();
        Renderer::DrawFrame();
        glFinish();
    }
    state.counters["batches"] = Renderer::LastStats().i_batches;
    Scenes::Clear();
}
BENCHMARK(IdleLabels)->Unit(benchmark::kMillisecond);

void ChangingNumber(benchmark::State& state) {
    int number = 100000;
    std::shared_ptr<const TextLayout> layout;
    Window::Open({.i_width = WIDTH, .i_height = HEIGHT});
    for (auto _ : state) {
        layout = TextLayout::Get(std::to_string(++number), {.f_size = 36}, {300, 50}, 1);
        Geometry geometry;
        layout->AddTo(geometry, {0, 0, 300, 50});
        geometry.GetTexture()->Handle();
    }
}
BENCHMARK(ChangingNumber)->Unit(benchmark::kMillisecond);

}  // namespace
