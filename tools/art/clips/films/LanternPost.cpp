// A steep village at dusk, its road winding up to the post office.

#include <algorithm>
#include <array>
#include <tuple>

#include "game/screens/ads/clips/films/LanternHill.h"
#include "tools/art/clips/Clip.h"
#include "tools/art/kit/Outlines.h"
#include "tools/art/places/Land.h"

namespace {

constexpr Paint white{0xFBF3E4}, cream{0xF2DFBE}, rose{0xEBB6A2}, blue{0x9DB7D6}, sage{0xB9C9A0}, wood{0x8A5B3C};
constexpr Paint red{0xD9483B}, brick{0xC8694A}, slate{0x5C6C93}, plum{0x8C5673}, gold = Metal(0xF5BE3F);
constexpr Paint navy{0x35508C}, skin{0xF0C09A}, dark{0x3B3F58}, lamp = Lamp(0xFFE2A0);

// --- the hill: terraces along the road, banks between them

constexpr float unit = 10, slope = 0.7f, tilt = 30;
// Sine of the tilt plus its cosine times the slope: one step back on the ground moves a point up
// by 0.5, and the 0.7 it climbs adds 0.606, together 1.106. The two numbers belong to a tilt of 30
// degrees and must change with it.
constexpr float risePerDepth = 0.5f + 0.8660254f * slope;  // height of an object in the picture

struct RoadSegment {
    Vec2 from, to;  // on the ground
    // The depth y of the leg at x. Beyond its ends it keeps the y of the nearer end, which lets
    // Height ask every leg about any x. It works for legs in both directions but needs ends with
    // different x. From (10, 4) to (-10, 8), x = 5 is a quarter of the way and gives 5.
    float At(float x) const {
        const float way = std::clamp((x - from.x) / (to.x - from.x), 0.0f, 1.0f);
        return from.y + (to.y - from.y) * way;
    }
    // Projects p onto the leg and limits the result to its ends, so a point past an end is
    // measured from that end. For a leg from (0, 0) to (10, 0), the point (13, 4) has a distance
    // of 5. The leg must have a length.
    float Distance(Vec2 p) const {
        const Vec2 along{to.x - from.x, to.y - from.y}, away{p.x - from.x, p.y - from.y};
        const float way =
            std::clamp((along.x * away.x + along.y * away.y) / (along.x * along.x + along.y * along.y), 0.0f, 1.0f);
        return std::hypot(away.x - along.x * way, away.y - along.y * way);
    }
};

// Spots are in pixels, from the middle of the picture's lower edge upwards. Dividing by
// risePerDepth turns height in the picture into depth on the slope: 1106 pixels up are a depth of
// about 100.
Vec2 ToGround(LanternHill::Spot spot) { return {spot.x / unit, spot.y / unit / risePerDepth}; }

// The legs from the lowest bend to the top, each starting where the previous one ends. Built on
// the first call and shared afterwards. Height depends on this order, and callers use front() and
// back(), so there must be at least two bends.
const std::vector<RoadSegment>& Road() {
    static const std::vector<RoadSegment> road = [] {
        std::vector<RoadSegment> legs;
        for (size_t i = 1; i < std::size(LanternHill::BENDS); i++)
            legs.push_back({ToGround(LanternHill::BENDS[i - 1]), ToGround(LanternHill::BENDS[i])});
        return legs;
    }();
    return road;
}

// The road on which the postman arrives, from the edge of the land to the first bend. It doesn't shape the hill.
RoadSegment Approach() {
    const Vec2 bend = Road().front().from;
    return {{bend.x - 200, bend.y}, bend};
}

// Includes the approach, so bumps and trees keep away from it too.
float DistanceToRoad(Vec2 p) {
    float nearest = Approach().Distance(p);
    for (const RoadSegment& leg : Road()) nearest = std::min(nearest, leg.Distance(p));
    return nearest;
}

// Finds the legs just before and just behind the point, and puts a flat terrace at each of them
// with a bank between. Pave lays the road at slope * y without asking this function, so a change
// here must leave the ground under the road at that height.
float Height(float x, float y) {
    // Before the first leg, the ground behaves as if another leg ran at a depth of -30.
    float below = -30, above = -30;
    for (const RoadSegment& leg : Road()) {
        above = leg.At(x);
        if (above > y) break;
        below = above;
    }
    float height;
    if (above <= y) {  // behind the last terrace
        height = slope * above;
    } else {
        const float gap = above - below;
        // The first 42 % of the gap stay level with the lower leg, and the last 14 % with the
        // upper one. With legs at 20 and 30, the height is 14 up to y = 24.2, 17.5 at 26.4 and 21
        // from 28.6. The minimum avoids a division by almost nothing near a bend, where two legs
        // meet.
        height = slope * (below + gap * Smoothstep(0.42f, 0.86f, (y - below) / std::max(gap, 0.01f)));
    }
    // The sides of the hill slope down, and so does the area behind its top.
    const float top = slope * Road().back().to.y, edge = std::fabs(x) + 9 * FractalNoise(x / 9 + 5, y / 11);
    // The greatest height allowed here: 1.1 times the top in the middle, falling to 0.15 times at
    // the sides. The noise in edge makes the outline irregular.
    const float shoulder = top * (1.1f - 0.95f * Smoothstep(21, 52, edge)), over = height - shoulder;
    constexpr float soft = 7;
    // A soft minimum of height and shoulder. More than 7 above the shoulder, the height becomes
    // the shoulder; more than 7 below, it stays. Between them a parabola joins both without a
    // crease: it takes off 0 at -7, 1.75 at 0 and 7 at 7.
    height -= over > soft ? over : over > -soft ? (over + soft) * (over + soft) / (4 * soft) : 0;
    height -= 60 * Smoothstep(Road().back().to.y + 14, Road().back().to.y + 30, y);
    // The bumps fade out from 5 to 2 units from the road; otherwise they could poke through the
    // paving, which is just 0.14 high.
    return height + 0.5f * FractalNoise(x / 4, y / 4) * Smoothstep(2, 5, DistanceToRoad({x, y}));
}

// The hills on both sides, higher towards the horizon. The road on which the postman arrives lies before them.
float CountryHeight(float x, float y) {
    // Zero up to 46 on either side, where the result is then exactly Height. The terrains in
    // Ground meet at hillEdge without a step as long as it isn't beyond 46.
    const float away = Smoothstep(46, 85, std::fabs(x)) * Smoothstep(14, 40, y);
    return Height(x, y) + away * (26 * FractalNoise(x / 31 + 7, y / 38) - 8 + 9 * Smoothstep(60, 120, y));
}

Paint Field(Vec3 p) {
    constexpr std::array<unsigned, 5> colours{0x9CC45E, 0xC9BE66, 0x7DB058, 0xB4C468, 0x8DB85E};
    // Bends the borders of the fields, which would otherwise be straight.
    const float x = p.x + 6 * Noise(p.y / 20, 3), y = p.y + 5 * Noise(p.x / 24, 9);
    // Fields are 17 wide and 13 deep. Rows are shifted by 0, 9 or 18, so that their borders don't
    // line up.
    const int row = int(std::floor(y / 13)), column = int(std::floor((x + 9 * float(row % 3)) / 17));
    // Row 1, column 2 gives 7 + 6 = 13 and so colour 3. Neighbours in a row differ, as a step of 3
    // doesn't divide by 5. Left of the middle the sum can be negative, hence the absolute value
    // before the conversion to an index.
    return {colours[size_t(std::abs(row * 7 + column * 3)) % colours.size()]};
}

Paint Turf(Vec3 p) {
    // The slope from front to back, measured over 0.6. Terraces give about 0. The middle of a bank
    // gives 0.7 * 1.5 / 0.44 = 2.4 however wide the gap is, which is past 1.8 and thus fully dark.
    // The sides use Height here as well, so their own hills don't count as steep and the colours
    // match at the seam.
    const float steep = std::fabs(Height(p.x, p.y + 0.3f) - Height(p.x, p.y - 0.3f)) / 0.6f;
    const Paint grass = Lerp(Paint{0x8DB85E}, Paint{0x6FA25A}, FractalNoise(p.x / 3, p.y / 3));
    const Paint meadow = Lerp(grass, Field(p), 0.8f * Smoothstep(50, 58, std::fabs(p.x)) * Smoothstep(16, 22, p.y));
    return Lerp(meadow, Paint{0x5F8F60}, Smoothstep(0.8f, 1.8f, steep));
}

// Two layers; the lower one is slightly wider and forms the edge.
void Pave(Model& m) {
    constexpr Paint sand{0xEBD3AB}, edge{0xB5946C};
    std::vector<RoadSegment> road = Road();
    road.push_back(Approach());
    // The width is measured from the middle of the road, along y. The sand ends 0.08 higher than
    // the edge and so covers it.
    for (const auto& [width, height, paint] : {std::tuple{2.15f, 0.06f, edge}, {1.8f, 0.14f, sand}}) {
        for (const RoadSegment& leg : road) {
            const auto ring = [&](Vec2 at) {
                // A cross-section at a fixed x. It reaches 1 below the road, so no gap shows above
                // uneven ground.
                const float z = slope * at.y + height;
                return std::vector<Vec3>{{at.x, at.y - width, z - 1},
                                         {at.x, at.y + width, z - 1},
                                         {at.x, at.y + width, z},
                                         {at.x, at.y - width, z}};
            };
            const bool isRight = leg.to.x > leg.from.x;
            // The left ring comes first whichever way the leg runs, which keeps the faces turned
            // the same way.
            m.Loft(ring(isRight ? leg.from : leg.to), ring(isRight ? leg.to : leg.from), paint);
            // A disc closes the corner at the end of the leg, with its top level with the layer.
            // The approach ends at the first bend, so that one is covered too.
            m.Cylinder({leg.to.x, leg.to.y, slope * leg.to.y - 1}, width * 1.08f, 1 + height, paint, {.sides = 40});
        }
    }
}

// --- houses

void Cottage(Model& m, int kind) {
    constexpr std::array<std::array<Paint, 2>, 5> colours{
        {{white, slate}, {rose, plum}, {cream, brick}, {blue, slate}, {sage, brick}}};
    // Colours repeat after 5 kinds, roofs after 3 and doors after 2, so the same cottage returns
    // only after 30.
    const auto& [wall, roof] = colours[size_t(kind) % colours.size()];
    const Paint tiles = InCourses(roof, 0.45f);
    const float storeys = kind % 3 == 1 ? 2 : 1;
    // Its middle is at (5, 5), the point that StandAt puts in place.
    const Block house = m.Box({2.4f, 2.6f, 0, 5.2f, 4.8f, 2.2f + 1.9f * (storeys - 1)}, wall);
    const Panes pane{
        .columns = 2, .rows = int(storeys), .width = 0.95f, .height = 1.1f, .frame = white, .border = 0.15f};
    m.Windows(house.Left(), pane);
    const Wall front = house.Right();
    m.Windows(front.Span(2.6f, 5.2f),
              {.rows = int(storeys), .width = 1.1f, .height = 1.1f, .frame = white, .border = 0.15f});
    m.Door(front.Span(0.2f, 2.6f), 1.15f, 1.8f, kind % 2 ? red : navy, white);
    switch (kind % 3) {
        case 0: m.GableRoof(house, 2.8f, tiles, wall, Axis::Y); break;
        case 1: m.HipRoof(house, 2.6f, tiles, 0.35f, 1.5f); break;
        default: m.GableRoof(house, 2.5f, tiles, wall, Axis::X); break;
    }
    // Just this kind has a gable above its front wall. The band starts at 2.2, where the wall of a
    // single storey ends, and so lies in the gable.
    if (kind % 3 == 0)
        m.Windows(house.Right().Band(2.2f, 4), {.width = 0.9f, .height = 0.9f, .frame = white, .border = 0.14f});
    m.Chimney({6.0f, 5.6f, house.Top() + 0.8f}, 2.4f, brick, 1);
}

void PostOffice(Model& m) {
    const Block hall = m.Box({0.5f, 2.2f, 0, 8.6f, 5.4f, 3.4f}, cream);
    const Panes pane{.columns = 3, .width = 1.0f, .height = 1.8f, .frame = white, .arched = true, .border = 0.15f};
    m.Windows(hall.Left(),
              {.columns = 2, .width = 1.0f, .height = 1.8f, .frame = white, .arched = true, .border = 0.15f});
    // Starts at x = 0.5 + 3.4 = 3.9, exactly where the tower ends, so the tower hides no window.
    m.Windows(hall.Right().Span(3.4f, 8.6f), pane);
    m.HipRoof(hall, 2.4f, InCourses(red, 0.45f), 0.4f, 4);
    const Block tower = m.Box({0.8f, 1.6f, 0, 3.1f, 3.1f, 8.2f}, white);
    m.Door(tower.Right(), 1.4f, 2.1f, red, white);
    m.Clock(tower.Right(), 6.6f, 1.05f, {0xFFF6DC}, dark);
    m.Clock(tower.Left(), 6.6f, 1.05f, {0xFFF6DC}, dark);
    m.Windows(tower.Right().Band(2.8f, 4.8f), {.width = 0.9f, .height = 1.2f, .frame = white});
    const Block ledge = m.Box(tower.Above(0.3f, 0.25f), gold);
    // The large lantern at the post office.
    const Vec3 light = ledge.TopMiddle();
    m.Cylinder(light, 1.05f, 1.7f, lamp, {.sides = 8, .faceted = true});
    m.Columns(light, 1.15f, 1.7f, 0.1f, 8, dark);
    m.Cone(light + Vec3{0, 0, 1.7f}, 1.6f, 1.6f, InCourses(red, 0.4f), {.sides = 8, .faceted = true});
    m.Ball(light + Vec3{0, 0, 3.4f}, 0.25f, gold);
}

// Rotated so that two walls are visible, with the door towards the road.
void StandAt(Model& m, Vec2 at, float size, const std::function<void()>& build) {
    // The frame turns and enlarges first. Its origin is then chosen so that the model's (5, 5, 0)
    // lands on the given place; without this, the house would swing around its corner. Sinking it
    // by 0.3 hides gaps on uneven ground.
    Frame frame = Turned(45, {}).Within(Resized(size, {}));
    frame.origin = Vec3{at.x, at.y, Height(at.x, at.y) - 0.3f} - frame.TransformDirection({5, 5, 0});
    m.Within(frame, build);
}

// The hill and the country around it, as far as a wide window shows it.
constexpr float hillEdge = LanternHill::WIDTH / 2 / unit, landEdge = hillEdge + LanternHill::SIDE_WIDTH / unit;

void Ground(Model& m) {
    m.Terrain({-hillEdge, -4, 2 * hillEdge, 130}, 0.4f, Height, Turf);
    // The left strip ends at -hillEdge and the right one starts at hillEdge. Both reach 2 units
    // beyond the visible land, so that its end stays out of the picture.
    for (const float left : {-landEdge - 2, hillEdge})
        m.Terrain({left, -4, landEdge + 2 - hillEdge, 130}, 0.5f, CountryHeight, Turf);
    Pave(m);
}

// Woods and meadows, and no tree where the pictures meet.
void Country(Model& m) {
    Ground(m);
    Random chance(11);
    for (int i = 0; i < 2600; i++) {
        const float side = i % 2 ? 1.0f : -1.0f;
        const Vec2 at{side * chance.Between(hillEdge + 3, landEdge), chance.Between(-2, 122)};
        const float size = chance.Between(0.9f, 1.7f);
        const bool isWood = FractalNoise(at.x / 19 + 40, at.y / 23) > 0.55f;
        // The random number is drawn before the road is checked, so each round uses the same
        // draws. Changing the road or the density adds or removes trees but doesn't move the
        // others. In woods 80 % of the places get a tree, elsewhere 4 %.
        if (chance.Next() > (isWood ? 0.8f : 0.04f) || DistanceToRoad(at) < 3.6f) continue;
        const Vec3 foot{at.x, at.y, CountryHeight(at.x, at.y) - 0.2f};
        if (i % 5)
            m.Fir(foot, size * 1.25f, {i % 3 ? 0x3F7F59u : 0x4C8C60u});
        else
            m.Tree(foot, size, {i % 3 ? 0x6FAE4Eu : 0xC99A4Cu});
    }
}

void Village(Model& m) {
    Ground(m);
    int kind = 0;
    for (const LanternHill::Door door : LanternHill::DOORS) {
        const Vec2 at = ToGround(LanternHill::RoadPlace(door));
        // The house stands behind its door's place on the road. Kinds follow the order of DOORS,
        // as do the names of the windows in AddHill.
        StandAt(m, {at.x, at.y + 7.4f}, 1.95f, [&] { Cottage(m, kind); });
        m.Lantern({at.x + 5.4f, at.y + 2.9f, Height(at.x + 5.4f, at.y + 2.9f)}, 4);
        kind++;
    }
    const Vec2 top = Road().back().to;
    StandAt(m, {top.x + 1, top.y + 9}, 2.1f, [&] { PostOffice(m); });

    Random chance(7);
    for (int i = 0; i < 900; i++) {
        const Vec2 at{chance.Between(-41, 41), chance.Between(-2, top.y + 10)};
        const float size = chance.Between(0.9f, 1.7f);
        // Near the road no number is drawn for the density, as && stops early. Unlike in Country,
        // moving the road therefore changes all later trees.
        bool isFree = DistanceToRoad(at) > 3.6f && chance.Next() < 0.35f && std::fabs(at.x) < hillEdge - 2;
        for (const LanternHill::Door door : LanternHill::DOORS) {
            const Vec2 house = ToGround(LanternHill::RoadPlace(door));
            // Keeps 9 units free before the door's place, where a tree would cover the house, and
            // 18 behind it for the house itself.
            if (std::fabs(at.x - house.x) < 11 && at.y > house.y - 9 && at.y < house.y + 18) isFree = false;
        }
        if (std::fabs(at.x - top.x) < 13 && at.y > top.y - 2) isFree = false;
        if (!isFree) continue;
        const Vec3 foot{at.x, at.y, Height(at.x, at.y) - 0.2f};
        if (i % 3)
            m.Fir(foot, size * 1.25f, {i % 2 ? 0x3F7F59u : 0x4C8C60u});
        else
            m.Tree(foot, size, {i % 2 ? 0x6FAE4Eu : 0xC99A4Cu});
    }
}

void AddSides(FilmArt& art) {
    using LanternHill::SIDE_HEIGHT, LanternHill::SIDE_WIDTH, LanternHill::WIDTH;
    for (const auto& [name, side] : {std::pair{"side_left", -1.0f}, {"side_right", 1.0f}}) {
        // The middle of the side picture, in pixels of the hill. If WIDTH were 800 and SIDE_WIDTH
        // 600, it would be 700, and the right picture would run from 400 to 1000. Size, origin and
        // unit are then all halved, so it shows the same land with fewer pixels. The tilt must
        // equal that of the hill for the seams to fit.
        const float middle = side * (WIDTH + SIDE_WIDTH) / 2;
        art.AddBackground(name, art.RenderBackground({.size = {SIDE_WIDTH / 2, SIDE_HEIGHT / 2},
                                                      .origin = {-middle / 2, -SIDE_HEIGHT / 4},
                                                      .unit = unit / 2,
                                                      .tilt = tilt},
                                                     Country)
                                    .day);
    }
}

void AddHill(FilmArt& art) {
    const RenderResult hill = art.RenderBackground({.size = {LanternHill::WIDTH, LanternHill::HEIGHT},
                                                    .origin = {0, -LanternHill::HEIGHT / 2},
                                                    .unit = unit,
                                                    .tilt = tilt},
                                                   Village);
    // Rows count from the top, so the first half is the upper one. HEIGHT must be even, or the
    // last row is lost.
    constexpr int half = int(LanternHill::HEIGHT) / 2;  // two pictures are easier to pack than a tall one
    art.AddBackground("hill_top", hill.day.Crop({0, 0, hill.day.Width(), half}));
    art.AddBackground("hill_foot", hill.day.Crop({0, half, hill.day.Width(), half}));
    // Lights that are switched on together: the windows of a house, and those of the post office.
    const auto lights = [&](const std::string& name, LanternHill::Spot middle, float width, float height) {
        // Spots count upwards from the middle of the lower edge, pictures downwards from the upper
        // left corner. The post office at (0, 1400) with a size of 300 starts at WIDTH / 2 - 150
        // and HEIGHT - 1550. Day and lights come from one rendering, so the crops fit over the
        // hill.
        art.AddBackground(
            name, hill.lights.Crop({int(LanternHill::WIDTH / 2 + middle.x - width / 2),
                                    int(LanternHill::HEIGHT - middle.y - height / 2), int(width), int(height)}));
    };
    int number = 0;
    for (const LanternHill::Door door : LanternHill::DOORS)
        lights("windows_" + std::to_string(number++), LanternHill::HousePlace(door), LanternHill::HOUSE_WIDTH,
               LanternHill::HOUSE_HEIGHT);
    lights("windows_post", {0, 1400}, 300, 300);
}

// --- background

void Mountains(Model& m) {
    const auto height = [](float x, float y) {
        return 16 * Smoothstep(0, 14, y) * (0.35f + Noise(x / 11 + 3, 1) * 0.9f + 0.25f * Noise(x / 3, y / 3)) - 4;
    };
    // Slightly wider than the picture, which shows 1480 / 5 = 296 units.
    m.Terrain({-149, 0, 298, 15}, 0.5f, height,
              [](Vec3 p) { return Lerp(Paint{0x6E86A8}, Paint{0xC9CFE6}, Smoothstep(9, 13, p.z)); });
}

// --- moving objects

void Wheel(Model& m) {
    m.Within({{}, {1, 0, 0}, {0, 0, 1}, {0, -1, 0}}, [&] {  // rotated so that its axle points at the viewer
        // The profile returns to its first point, which closes the ring.
        m.Lathe({0, 0, -0.25f}, {{1.2f, 0}, {1.5f, 0}, {1.5f, 0.5f}, {1.2f, 0.5f}, {1.2f, 0}}, dark,
                {.sides = 28, .open = true});
        for (int i = 0; i < 4; i++) {
            // Each beam runs through the axle and makes two spokes, so four beams at steps of 45
            // degrees give eight. They end at 1.25, inside the rim.
            const float angle = tau * i / 8;
            const Vec3 arm{1.25f * std::cos(angle), 1.25f * std::sin(angle), 0};
            m.Beam(arm * -1, arm, 0.11f, gold);
        }
        m.Cylinder({0, 0, -0.3f}, 0.35f, 0.7f, gold, {.sides = 14});
    });
}

// The postman on his cart, heading right.
void Cart(Model& m) {
    m.Box({-3.1f, -1.3f, 0.9f, 3.6f, 2.6f, 2.2f}, red, 0.18f);
    m.Box({-3.3f, -1.5f, 2.9f, 4.0f, 3.0f, 0.3f}, white, 0.1f);
    m.Box({0.3f, -1.2f, 0.9f, 2.4f, 2.4f, 0.5f}, red, 0.15f);
    m.Box({2.4f, -1.2f, 0.9f, 0.4f, 2.4f, 1.5f}, red, 0.15f);
    // Lies 0.02 before the side of the box, so the two surfaces don't coincide.
    const Wall side{{-2.9f, -1.32f, 1.1f}, {0.3f, -1.32f, 1.1f}, 1.8f};  // an envelope on its side
    m.Plate(side, {{-0.85f, 0.3f}, {0.85f, 0.3f}, {0.85f, 1.5f}, {-0.85f, 1.5f}}, 0.12f, 0.04f, white, white);
    m.Plate(side, {{-0.8f, 1.45f}, {0, 0.75f}, {0.8f, 1.45f}}, 0.2f, 0.05f, cream, cream);
    // The remainders 0, 3, 2, 1, 0 give uneven heights from 0.6 to 1.35. The letters start inside
    // the lid, which ends at 3.2.
    for (int i = 0; i < 5; i++)  // hastily packed letters
        m.Box({-2.7f + i * 0.62f, -0.9f, 3.1f, 0.4f, 1.6f, 0.6f + 0.25f * float(i * 7 % 4)}, i % 2 ? white : cream,
              0.04f);
    // The postman.
    m.Box({0.7f, -0.7f, 1.4f, 1.2f, 1.4f, 1.9f}, navy, 0.4f);
    m.Beam({1.4f, -0.75f, 2.9f}, {2.5f, -0.8f, 2.4f}, 0.24f, navy, 10);
    m.Ball({2.6f, -0.8f, 2.4f}, 0.28f, skin);
    m.Ball({1.35f, -0.1f, 3.9f}, 0.78f, skin);
    m.Ball({2.05f, -0.45f, 3.8f}, 0.17f, {0xE79C7C});
    m.Lathe({1.3f, -0.1f, 4.15f}, {{0.84f, 0}, {0.9f, 0.35f}, {0.7f, 0.75f}, {0.02f, 0.85f}}, navy, {.sides = 20});
    m.Box({1.6f, -0.75f, 4.1f, 1.0f, 1.3f, 0.16f}, dark, 0.07f);
    m.Ball({2.0f, -0.85f, 4.55f}, 0.16f, gold);
    // His lantern.
    m.Beam({2.6f, 0, 2.2f}, {3.1f, 0, 4.2f}, 0.09f, dark);
    m.Beam({3.1f, 0, 4.2f}, {3.9f, 0, 4.1f}, 0.09f, dark);
    m.Cylinder({3.9f, 0, 3.0f}, 0.42f, 0.75f, lamp, {.sides = 12});
    m.Cone({3.9f, 0, 3.7f}, 0.55f, 0.45f, dark, {.sides = 12});
}

// White glowing paper; the film tints it.
Picture Lantern(const FilmArt& art) {
    const RenderResult result =
        art.RenderObject({.size = {56, 72}, .origin = {0, -26}, .unit = 10, .tilt = 8}, [](Model& m) {
            m.Lathe({0, 0, 0}, {{1.35f, 0}, {1.75f, 1.2f}, {2.1f, 3.2f}, {1.9f, 4.5f}, {1.1f, 5.3f}, {0.02f, 5.5f}},
                    Lamp(0xFFFFFF), {.sides = 32, .stripe = Lamp(0xF3EDE6), .stripes = 16});
        });
    Picture lantern = result.day;
    for (int y = 0; y < lantern.Height(); y++) {
        // Brightest at the flame.
        const float glow = 0.84f + 0.16f * Smoothstep(0.1f, 0.8f, float(y) / float(lantern.Height()));
        for (int x = 0; x < lantern.Width(); x++) {
            // Full brightness in the middle, 0.84 near the sides. Together with the glow, the
            // darkest corners get 0.84 * 0.84 = 0.71. Alpha stays as it is, so the outline remains
            // sharp.
            const float edge =
                1 - 0.16f * Smoothstep(0.16f, 0.38f, std::fabs(float(x) / float(lantern.Width()) - 0.5f));
            Pixel& p = lantern.At(x, y);
            p = {p.r * glow * edge, p.g * glow * edge, p.b * glow * edge, p.a};
        }
    }
    return lantern;
}

// The back of an envelope without its flap, which is a separate picture, hanging down.
constexpr float envelopeWidth = 13, envelopeHeight = 8.6f;
const Wall paper{{-1, 0, 0}, {1, 0, 0}, 1};

void Envelope(Model& m) {
    constexpr float w = envelopeWidth / 2, h = envelopeHeight / 2;
    m.Plate(paper, RoundedRectangle(2 * w, 2 * h, 0.4f), 0.2f, 0.05f, {0xF0DFC4}, white);
    // Moves the folded parts onto the front of the sheet, which is 0.2 thick. The lower part is
    // thicker than the side parts and so covers their tips.
    m.Within(Moved({0, -0.2f, 0}), [&] {
        m.Plate(paper, {{-w, h}, {-w, -h}, {-0.3f, 0}}, 0.16f, 0.06f, white, white);
        m.Plate(paper, {{w, -h}, {w, h}, {0.3f, 0}}, 0.16f, 0.06f, white, white);
        m.Plate(paper, {{-w, -h}, {w, -h}, {0.5f, 0.5f}, {-0.5f, 0.5f}}, 0.4f, 0.1f, {0xFFF8EA}, white);
    });
}

// The fold is at height 0 and the paper hangs below it, so turning the picture about its origin
// opens the flap. The width must stay that of the envelope.
void Flap(Model& m) {
    constexpr float w = envelopeWidth / 2;
    m.Plate(paper, {{-w, 0}, {-0.5f, -5.1f}, {0.5f, -5.1f}, {w, 0}}, 0.4f, 0.1f, {0xFFFAEE}, white);
    m.Within(Moved({0, -0.4f, 0}), [&] { m.Plate(paper, Circle(0.95f, 28, {0, -4.5f}), 0.35f, 0.15f, red, red); });
}

// Foreground, dark and out of focus.
Picture Branches(const FilmArt& art) {
    Picture fir = art.RenderBackground({.size = {300, 420}, .origin = {0, -200}, .unit = 34},
                                       [](Model& m) { m.Fir({0, 0, 0}, 3.2f); })
                      .day;
    fir.Tint({0.16f, 0.2f, 0.34f, 1});
    return fir.Blurred(5);
}

}  // namespace

void DrawFilm(FilmArt& art) {
    art.AddBackground(
        "sky",
        PaintSky(16, 512, {{0, 0x2A3570}, {0.3f, 0x5A4C8C}, {0.55f, 0xB8688C}, {0.75f, 0xFF9A6E}, {1, 0xFFC98A}}));
    AddHill(art);
    AddSides(art);
    // Their lower parts fade into the haze. At half size: they are far away.
    Picture mountains =
        art.RenderBackground({.size = {1480, 120}, .origin = {0, -55}, .unit = unit / 2, .tilt = 7}, Mountains).day;
    for (int y = 0; y < mountains.Height(); y++)
        for (int x = 0; x < mountains.Width(); x++)
            mountains.At(x, y) = mountains.At(x, y) * Smoothstep(105, 45, float(y));
    art.AddBackground("mountains", mountains);
    art.AddBackground("branches", Branches(art));

    art.AddObject("cart", {.size = {92, 70}, .origin = {-2, -29}, .unit = 10, .turn = 14, .tilt = 14}, Cart);
    art.AddObject("wheel", {.size = {36, 36}, .unit = 10}, Wheel);
    art.AddObject("lantern", Lantern(art));
    art.AddObject("envelope", {.size = {240, 160}, .unit = 17}, Envelope);
    art.AddObject("flap", {.size = {240, 200}, .unit = 17}, Flap);
    // The envelope again, at 2 pixels per unit: 26 by 17 pixels.
    art.AddObject("letter", {.size = {30, 22}, .unit = 2}, Envelope);
}
