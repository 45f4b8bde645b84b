#include "game/screens/stages/map/RoadPictures.h"

#include "engine/data/Format.h"
#include "engine/scene/SceneObject.h"
#include "game/screens/stages/map/StageLand.h"

REGISTER_COMPONENT(RoadGround);
REGISTER_COMPONENT(RoadStones);
REGISTER_COMPONENT(RoadScenery);

namespace {

constexpr int GROUND_ORDER = -30000,
              STONES_ORDER = -29000;  // drawing order; houses use their height, which is below 20000

// A constant pseudo-random value from 0 to 1 for each number.
float RandomForPiece(int number) {
    auto bits = static_cast<uint32_t>(number) * 2654435761U;
    bits ^= bits >> 15;
    bits *= 2246822519U;
    return static_cast<float>((bits ^ bits >> 13) & 0xFFFF) / 65536;
}

// Scenery: twelve pieces before the first stage, then ten per row of stages. The same position in a row always has the
// same kind of piece.
constexpr int FIRST_ROW_INDEX = 12, PIECES_IN_ROW = 10;
int PlaceInRow(int index) { return (index + 2 * PIECES_IN_ROW - FIRST_ROW_INDEX) % PIECES_IN_ROW; }

const Sprite* FindPiece(float height, int place, int number) {
    constexpr int HOUSE_KINDS = 6, OWN_PIECES = 2;
    constexpr std::string_view PIECE_KINDS = "hohthttoht";  // house, other piece specific to the country, tree
    const std::string& code = StageLand::At(height).code;
    switch (PIECE_KINDS[static_cast<size_t>(place % PIECES_IN_ROW)]) {
        case 'h': return Atlas::FindSprite(Format::Text("road/{0}_house_{1}", code, number % HOUSE_KINDS + 1));
        case 'o': return Atlas::FindSprite(Format::Text("road/{0}_own_{1}", code, number / 2 % OWN_PIECES + 1));
        default: return Atlas::FindSprite(Format::Text("road/{0}_tree", code));
    }
}

// One position per row is reserved for a signpost, used where a country begins.
const StageLand::Country* SignpostCountry(int index, float height) {
    constexpr int FIRST_SIGN_INDEX = 4, SIGN_PLACE = 2;
    if (index == FIRST_SIGN_INDEX && height < 0) return &StageLand::Countries().front();
    if (index < FIRST_ROW_INDEX || PlaceInRow(index) != SIGN_PLACE) return nullptr;
    return StageLand::BorderNear(height, StageLand::ROW_HEIGHT / 2);
}

void AddStanding(Geometry& geometry, const Sprite* sprite, Vec2 foot, float scale) {
    if (!sprite) return;
    const Vec2 size = sprite->Size() * (sprite->m_atlas->WidgetScale() * scale);
    geometry.AddSprite(*sprite, {foot.x - size.x / 2, foot.y, size.x, size.y});
}

}  // namespace

// --- the ground

void RoadGround::OnCreate() {
    m_meadow = Atlas::FindSprite("road/meadow");
    SetOrder(GROUND_ORDER);
}

// Rebuilt whenever the road moves, so it only covers the visible area.
void RoadGround::OnFill(Geometry& geometry) {
    // Each tile is divided into strips, for the colour gradient between two countries.
    constexpr float TILE_SIZE = 400, STRIP_HEIGHT = 100;
    constexpr int COLUMNS = 5;  // on each side; enough for the widest window
    if (!m_meadow) return;
    const float low = Object().PointToLocal({0, -1}).y, high = Object().PointToLocal({0, 1}).y;
    geometry.SetTexture(m_meadow->m_atlas->GetTexture());
    const UvRect uv = m_meadow->Uv();
    for (float y = std::floor(low / STRIP_HEIGHT) * STRIP_HEIGHT; y < high; y += STRIP_HEIGHT) {
        const float part = y / TILE_SIZE - std::floor(y / TILE_SIZE), next = part + STRIP_HEIGHT / TILE_SIZE;
        const float below = Maths::Lerp(uv.f_bottom, uv.f_top, part), above = Maths::Lerp(uv.f_bottom, uv.f_top, next);
        const Colour ground = StageLand::GroundAt(y), further = StageLand::GroundAt(y + STRIP_HEIGHT);
        for (int column = -COLUMNS; column < COLUMNS; ++column) {
            const float left = static_cast<float>(column) * TILE_SIZE, right = left + TILE_SIZE;
            geometry.AddQuad({Vec3{left, y}, {right, y}, {right, y + STRIP_HEIGHT}, {left, y + STRIP_HEIGHT}},
                             {Vec2{uv.f_left, below}, {uv.f_right, below}, {uv.f_right, above}, {uv.f_left, above}},
                             {ground, ground, further, further});
        }
    }
}

// --- the stones

void RoadStones::OnEnable() {
    constexpr Vec3 FIRST_STONES_OFFSET{-90, -60};
    if (!m_stone) {
        m_stone = Atlas::FindSprite("road/stone");
        SetOrder(STONES_ORDER + Order());
    }
    const SceneObject& point = *Object().Parent();
    const int index = point.SiblingIndex();
    const Vec3 way =
        index > 0 ? point.Parent()->Child(index - 1)->LocalPosition() - point.LocalPosition() : FIRST_STONES_OFFSET;
    Object().SetLocalPosition(way);
    v2_way = Vec2(way) * -1;
    Drawable::OnEnable();
}

void RoadStones::OnFill(Geometry& geometry) {
    constexpr int STONE_COUNT = 5;
    constexpr float SIZE = 0.42f, SIDE_OFFSET = 3;
    const Vec2 across = Vec2{-v2_way.y, v2_way.x} * (SIDE_OFFSET / std::max(v2_way.Length(), 1.0f));
    for (int i = 0; i < STONE_COUNT; ++i) {
        const Vec2 at = v2_way * ((static_cast<float>(i) + 0.5f) / STONE_COUNT) + across * (i % 2 ? 1.0f : -1.0f);
        AddStanding(geometry, m_stone, at, SIZE);
    }
}

// --- the scenery

void RoadScenery::OnEnable() {
    if (!l_pieces[0].sprite) UpdateSprites();
    Drawable::OnEnable();
}

void RoadScenery::UpdateSprites() {
    constexpr int LANES = 5;
    const int index = Object().SiblingIndex(), place = PlaceInRow(index);
    const Vec3 here = Object().LocalPosition();
    SetOrder(-static_cast<int>(here.y));
    const StageLand::Country* signpost = SignpostCountry(index, here.y);
    l_pieces[0].sprite = signpost ? Atlas::FindSprite(Format::Text("road/{0}_sign", signpost->code))
                                  : FindPiece(here.y, place, place + index / PIECES_IN_ROW);

    // Ten columns on each side of a phone's screen, two pieces per row of stages.
    for (size_t i = 1; i < l_pieces.size(); ++i) {
        constexpr int OUTER_PIECES = 10'000;  // numbered separately
        const bool isRight = i % 2 == 0, isOuter = i > 2;
        const int number = 2 * index + isRight + isOuter * OUTER_PIECES, lane = place % LANES + isOuter * LANES;
        const float x = 425 + 116 * static_cast<float>(lane) + 40 * RandomForPiece(number);
        const float row = std::floor(here.y / StageLand::ROW_HEIGHT) + static_cast<float>(place / LANES) / 2;
        const float y = row * StageLand::ROW_HEIGHT + 30 * RandomForPiece(number + 7);
        l_pieces[i] = {FindPiece(y, static_cast<int>(PIECES_IN_ROW * RandomForPiece(number + 3)), number),
                       Vec2{isRight ? x : -x, y} - here};
    }
}

void RoadScenery::OnFill(Geometry& geometry) {
    constexpr float SIZE = 1.12f;
    for (const Piece& piece : l_pieces) AddStanding(geometry, piece.sprite, piece.foot, SIZE);
}
