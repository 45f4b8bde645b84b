#pragma once

#include <cairo.h>

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "tools/art/picture/Picture.h"

// A canvas for flat shapes. Coordinates are units of the 720 x 1280 screen, y points down. One unit is two pixels, so
// that edges stay sharp on large screens.
class Canvas {
public:
    static constexpr int pixelsPerUnit = 2;

    struct Box {
        double x = 0, y = 0, width = 0, height = 0;
        Box Inset(double by) const { return {x + by, y + by, width - 2 * by, height - 2 * by}; }
        double Bottom() const { return y + height; }
    };
    struct Stop {
        double at;  // 0 at the top of the shape, 1 at the bottom
        unsigned rgb;
        double alpha = 1;
    };
    using Gradient = std::vector<Stop>;

    Canvas(double width, double height);

    // Each shape adds a path, which the next Fill or Stroke draws and clears.
    Canvas& Round(const Box& box, double radius);
    Canvas& Round(const Box& box, double top, double bottom);  // different radii at the top and bottom
    Canvas& Circle(double x, double y, double radius);
    Canvas& Line(const std::vector<std::pair<double, double>>& points, bool isClosed = false);
    Canvas& Arc(double x, double y, double radius, double fromDegrees, double toDegrees);
    Canvas& Curve(double x1, double y1, double x2, double y2, double x3, double y3);
    // A line of text in the game's font; its capital letters are centred on the point.
    Canvas& Text(const std::string& text, double size, double x, double y);

    void Fill(unsigned rgb, double alpha = 1);
    void Fill(const Gradient& downwards);
    void Stroke(double thickness, unsigned rgb, double alpha = 1);  // with round caps
    void Stroke(double thickness, const Gradient& downwards);
    void Clear();                  // erases the inside of the shape
    void Clear(double thickness);  // erases its outline

    // Everything drawn by the callback is scaled, then rotated, then moved.
    void Within(double x, double y, double degrees, double scale, const std::function<void()>& draw);
    // Draws a blurred copy of what `draw` draws, in one colour.
    void Shadow(double down, double softness, unsigned rgb, double alpha, const std::function<void(Canvas&)>& draw);
    // Draws a picture of the same size on top.
    void DrawPicture(const Picture& picture);

    double Width() const { return m_width; }
    double Height() const { return m_height; }
    Picture ToPicture() const;

private:
    void SetGradient(const Gradient& gradient);

    double m_width, m_height;
    std::shared_ptr<cairo_surface_t> m_surface;
    std::shared_ptr<cairo_t> m_cairo;
};
