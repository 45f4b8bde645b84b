#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/PanelState.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/platform/Window.h"
#include "engine/scene/Scenes.h"

#include <gtest/gtest.h>

#include <cstdlib>

// A window of 200x200 pixels. One unit is one pixel, with (0, 0) at the centre.
class DrawFixture : public testing::Test {
protected:
    void SetUp() override {
        Scenes::Clear();
        ASSERT_TRUE(Window::Open({.i_width = 200, .i_height = 200}));
        Window::SetSize(200, 200);
        m_camera = &SceneObject::Make("Camera").Add<Camera>();
        m_camera->m_clear = Camera::Clear::Colour;
        m_camera->f_halfHeight = 100;
    }
    void TearDown() override { Scenes::Clear(); }

    // A plain square of one colour.
    SpriteRenderer& AddSquare(const char* name, Colour colour, SceneObject* parent = nullptr, float size = 100) {
        static const Sprite* white = MakeWhite();
        auto& square = SceneObject::Make(name, parent).Add<SpriteRenderer>();
        square.SetSprite(white);
        square.SetSize({size, size});
        square.SetColour(colour);
        return square;
    }

    // Returns the colour as 0xRRGGBB. Coordinates are relative to the centre, with y pointing up.
    static unsigned PixelAt(int x, int y) {
        const Window::Pixels pixels = Window::ReadPixels();
        const uint8_t* pixel = pixels.At(pixels.i_width / 2 + x, pixels.i_height / 2 - 1 - y);
        return unsigned(pixel[0]) << 16 | unsigned(pixel[1]) << 8 | pixel[2];
    }
    // Draws a frame and compares the pixel, with a tolerance of 1 per channel.
    static testing::AssertionResult Shows(unsigned expected, int x = 0, int y = 0) {
        Renderer::DrawFrame();
        return HasPixel(expected, x, y);
    }
    static testing::AssertionResult HasPixel(unsigned expected, int x, int y) {
        const unsigned found = PixelAt(x, y);
        for (const int shift : {0, 8, 16}) {
            if (std::abs(int(found >> shift & 255) - int(expected >> shift & 255)) <= 1) continue;
            return testing::AssertionFailure() << fmt::format("{:06X} at {}, {}, not {:06X}", found, x, y, expected);
        }
        return testing::AssertionSuccess();
    }

    Camera* m_camera = nullptr;

private:
    static const Sprite* MakeWhite() {
        Image image(4, 4);
        std::fill_n(image.Pixels(), 64, uint8_t{255});
        return Atlas::Make("test white", std::move(image), {{"white", {0, 0, 4, 4}, {}}}).Get("white");
    }
};
