#include "tests/tour/ScreenCheck.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/TouchListener.h"
#include "engine/widgets/UiCamera.h"
#include "game/board/TileViewController.h"
#include "game/board/ViewController.h"
#include "game/screens/ads/promotion/CrossPromotionViewController.h"
#include "game/ui/GenericMenuViewController.h"
#include "game/ui/WhenWide.h"
#include "tests/tour/Phrasebook.h"

#include <fmt/format.h>

#include <ranges>

namespace ScreenCheck {
namespace {

constexpr float MIN_ALPHA = 0.5f;  // below that, an object is still fading
constexpr float TOLERANCE = 2;     // units

struct Element {
    Drawable* m_drawable = nullptr;
    Rect m_area;  // visible area
};
struct Text : Element {
    Label* m_label = nullptr;
};
struct Button : Element {
    Collider* m_collider = nullptr;
    Rect m_touchArea;  // area that reacts to touches, including its margin
};

// Adds the minimum distance between a text and the side edges of a plate. Icons may be closer to their text.
Rect WithMargin(const Rect& text) {
    constexpr float ROOM = 8;
    return {text.x - ROOM, text.y, text.width + 2 * ROOM, text.height};
}
bool Overlap(const Rect& a, const Rect& b) {
    const Rect common = a.Intersection(b);
    return common.width > TOLERANCE && common.height > TOLERANCE;
}
bool Contains(const Rect& outer, const Rect& inner) {
    return inner.x >= outer.x - TOLERANCE && inner.y >= outer.y - TOLERANCE &&
           inner.Right() <= outer.Right() + TOLERANCE && inner.Top() <= outer.Top() + TOLERANCE;
}

class Checker {
public:
    Checker();
    std::vector<Fault> Check();

private:
    void Collect(const SceneObject& screens);
    void AddText(Label& label);
    void AddPicture(PictureWidget& picture);
    void AddButton(Collider& collider);
    Rect ToScreenUnits(const SceneObject& object, const Rect& area) const;  // converts to units of the screens
    static bool IsFullyVisible(const SceneObject& object, const Rect& area);
    bool IsCovered(const Element& element) const;
    bool HasOwnPlate(const Text& text, const Element& picture) const;

    void CheckText(const Text& text);
    void CheckPictures(const Text& text);
    void CheckNeighbours(size_t text);
    void CheckButton(size_t button);
    void CheckBoard();
    void CheckSharpness();
    void CheckList(ScrollView& list);
    void CheckBoardSize(const TileViewController& board);
    static std::optional<std::string> FindBlocker(const Button& button);
    void Report(const Element& element, std::string what);

    const SceneObject* m_screens = nullptr;
    Rect m_window;
    std::vector<Text> l_texts;
    std::vector<Element> l_pictures;
    std::vector<Button> l_buttons;
    std::vector<Element> l_covers;
    std::vector<ScrollView*> l_lists;
    std::vector<Fault> l_faults;
};

// Returns whether an object is a descendant, such as a small button on a larger one.
bool IsDescendant(const SceneObject& object, const SceneObject& ancestor) {
    const SceneObject* parent = object.Parent();
    return parent && (parent == &ancestor || IsDescendant(*parent, ancestor));
}

// Rotated texts are skipped, because their bounding box is larger than the text.
bool IsTurned(const SceneObject& object) {
    const Vec3 along = object.PointToWorld(Vec2{1, 0}) - object.PointToWorld(Vec2{0, 0});
    return std::abs(along.y) > 0.1f * along.x;
}

std::string Name(const SceneObject& object) {
    const std::string path = object.Path();
    const size_t screens = path.find("/Screens/");
    return screens == std::string::npos ? path : path.substr(screens + 9);
}

// --- Collecting

Checker::Checker() {
    const auto controllers = Scenes::FindAll<GenericMenuViewController>();
    for (const GenericMenuViewController* screens : controllers) {
        m_screens = &screens->Object();
        if (const Panel* panel = Panel::Of(screens->Object())) m_window = panel->Area();
    }
    for (const GenericMenuViewController* screens : controllers) Collect(screens->Object());
    if (const auto* drawer = CrossPromotionViewController::GetInstance()) Collect(drawer->Object());
}

void Checker::Collect(const SceneObject& screens) {
    for (PictureWidget* picture : screens.GetAllInChildren<PictureWidget>()) AddPicture(*picture);
    for (Label* label : screens.GetAllInChildren<Label>()) AddText(*label);
    for (Collider* collider : screens.GetAllInChildren<Collider>()) AddButton(*collider);
    for (ScrollView* list : screens.GetAllInChildren<ScrollView>()) l_lists.push_back(list);
}

Rect Checker::ToScreenUnits(const SceneObject& object, const Rect& area) const {
    const Vec2 low = m_screens->PointToLocal(object.PointToWorld(Vec2{area.x, area.y}));
    const Vec2 high = m_screens->PointToLocal(object.PointToWorld(Vec2{area.Right(), area.Top()}));
    return {std::min(low.x, high.x), std::min(low.y, high.y), std::abs(high.x - low.x), std::abs(high.y - low.y)};
}

// Returns whether the area is completely visible, not cut off by the edge of a list.
bool Checker::IsFullyVisible(const SceneObject& object, const Rect& area) {
    const Panel* panel = Panel::Of(object);
    if (!panel) return true;
    for (const float x : {area.x, area.Right()}) {
        for (const float y : {area.y, area.Top()}) {
            if (!panel->Shows(object.PointToWorld(Vec2{x, y}))) return false;
        }
    }
    return true;
}

void Checker::AddText(Label& label) {
    if (!label.IsActiveAndEnabled() || label.Text().empty() || label.FinalAlpha() < MIN_ALPHA) return;
    if (IsTurned(label.Object())) return;
    const Rect letters = label.Layout().GlyphBounds(label.Area());
    if (letters.width <= 0 || !IsFullyVisible(label.Object(), letters)) return;
    l_texts.push_back({{&label, ToScreenUnits(label.Object(), letters)}, &label});
}

void Checker::AddPicture(PictureWidget& picture) {
    if (!picture.IsActiveAndEnabled() || picture.FinalAlpha() < MIN_ALPHA) return;
    Rect area = picture.Area();
    const auto* widget = dynamic_cast<SpriteWidget*>(&picture);
    const Sprite* sprite = widget ? widget->GetSprite() : nullptr;
    // Pictures without a sprite (landscapes, the planet, camera textures) are always in the background.
    if (!sprite) return;
    if (picture.Style() == SpriteStyle::Simple && sprite->Size().x > 0 && sprite->Size().y > 0) {
        const Vec2 scale{area.width / sprite->Size().x, area.height / sprite->Size().y};
        const auto cut = [](float pad, float unit) { return std::max(pad, 0.0f) * unit; };  // the shadow doesn't count
        const Insets& pad = sprite->m_pad;
        const float left = cut(pad.f_left, scale.x), bottom = cut(pad.f_bottom, scale.y);
        area = {area.x + left, area.y + bottom, area.width - left - cut(pad.f_right, scale.x),
                area.height - bottom - cut(pad.f_top, scale.y)};
    }
    if (IsFullyVisible(picture.Object(), area)) l_pictures.push_back({&picture, ToScreenUnits(picture.Object(), area)});
}

void Checker::AddButton(Collider& collider) {
    auto* drawable = collider.Object().Get<Drawable>();
    if (!collider.IsActiveAndEnabled() || !drawable || drawable->FinalAlpha() < MIN_ALPHA) return;
    const Rect touched = ToScreenUnits(collider.Object(), collider.Area());
    // A full-screen button, such as a veil that closes its dialog, covers what is below it.
    if (!collider.Object().Get<TouchListener>() || Contains(touched, m_window)) {
        const bool isEmptyList =
            collider.Object().Get<ScrollView>() && !collider.Object().GetInChildren<PictureWidget>();
        if (!isEmptyList) l_covers.push_back({drawable, touched});  // it takes touches, but hides nothing
        return;
    }
    if (!IsFullyVisible(collider.Object(), drawable->LocalBounds())) return;
    const Rect area = ToScreenUnits(collider.Object(), drawable->LocalBounds());
    l_buttons.push_back({{drawable, area}, &collider, touched});
}

// Returns whether a plate, veil or curtain in front of it blocks all touches. What has left the window is covered if
// the whole window is.
bool Checker::IsCovered(const Element& element) const {
    const Rect inWindow = element.m_area.Intersection(m_window);
    const Rect& seen = inWindow.IsEmpty() ? m_window : inWindow;
    return std::ranges::any_of(l_covers, [&](const Element& cover) {
        return Contains(cover.m_area, seen) && cover.m_drawable->IsInFrontOf(*element.m_drawable);
    });
}

// Returns whether the text has a plate of its own in front of the picture.
bool Checker::HasOwnPlate(const Text& text, const Element& picture) const {
    return std::ranges::any_of(l_pictures, [&](const Element& plate) {
        return Contains(plate.m_area, text.m_area) && plate.m_drawable != picture.m_drawable &&
               plate.m_drawable->IsInFrontOf(*picture.m_drawable) && text.m_drawable->IsInFrontOf(*plate.m_drawable);
    });
}

// --- Checking

// Returns the minimum font size in pixels. In windows smaller than 450x800, text shrinks with everything else. Players'
// names may be smaller than other texts, which is better than dots.
float MinFontSize(const Label& label, float pixelsPerUnit) {
    constexpr float TOLERANCE = 0.7f, SMALL_WINDOW = 0.625f, NAME_SHARE = 0.8f;
    const TextOverflow overflow = label.Style().m_overflow;
    const bool isName = overflow == TextOverflow::Ellipsis || overflow == TextOverflow::EllipsisInside;
    return (TextLayout::READABLE_PIXELS - TOLERANCE) * std::min(pixelsPerUnit / SMALL_WINDOW, 1.0f) *
           (isName ? NAME_SHARE : 1);
}

std::vector<Fault> Checker::Check() {
    if (!m_screens || Frame::IsCovered()) return {};  // a film hides the screens
    std::erase_if(l_texts, [this](const Text& text) { return IsCovered(text); });
    std::erase_if(l_buttons, [this](const Button& button) { return IsCovered(button); });
    std::erase_if(l_pictures, [this](const Element& picture) { return IsCovered(picture); });
    for (size_t i = 0; i < l_texts.size(); ++i) {
        CheckText(l_texts[i]);
        CheckPictures(l_texts[i]);
        CheckNeighbours(i);
    }
    for (size_t i = 0; i < l_buttons.size(); ++i) CheckButton(i);
    CheckBoard();
    CheckSharpness();
    for (ScrollView* list : l_lists) CheckList(*list);
    return std::move(l_faults);
}

void Checker::Report(const Element& element, std::string what) {
    l_faults.push_back({Name(element.m_drawable->Object()), std::move(what)});
}

void Checker::CheckText(const Text& text) {
    Label& label = *text.m_label;
    const TextLayout& layout = label.Layout();
    if (layout.IsTruncated() && label.Style().m_overflow == TextOverflow::Shrink)
        Report(text, "is cut: " + label.Text());
    const float scale = text.m_area.width / layout.GlyphBounds(label.Area()).width;
    const float pixelsPerUnit = static_cast<float>(Screen::Height()) / m_window.height;
    if (label.Style().f_size * layout.Scale() * scale * pixelsPerUnit < MinFontSize(label, pixelsPerUnit))
        Report(text, "is too small to read: " + label.Text());
    if (!Contains(m_window, text.m_area)) Report(text, "leaves the window");
    if (Phrasebook::IsForeign(label.Text())) Report(text, "is in another language: " + label.Text());
}

void Checker::CheckPictures(const Text& text) {
    for (const Element& picture : l_pictures) {
        const auto* widget = static_cast<const PictureWidget*>(picture.m_drawable);
        const Rect area = widget->Style() == SpriteStyle::Sliced ? WithMargin(text.m_area) : text.m_area;
        if (!Overlap(picture.m_area, area) || Contains(picture.m_area, area)) continue;
        const std::string name = Name(picture.m_drawable->Object());
        if (!text.m_drawable->IsInFrontOf(*picture.m_drawable))
            Report(text, "is partly hidden by " + name);
        else if (!HasOwnPlate(text, picture))
            Report(text, "crosses the edge of " + name);
    }
}

void Checker::CheckNeighbours(size_t text) {
    for (size_t i = text + 1; i < l_texts.size(); ++i) {
        if (Overlap(l_texts[text].m_area, l_texts[i].m_area)) {
            Report(l_texts[text], "lies over " + Name(l_texts[i].m_drawable->Object()));
        }
    }
}

// Returns what receives a tap on the button's centre, unless that is the button or a part of it.
std::optional<std::string> Checker::FindBlocker(const Button& button) {
    const UiCamera* camera = UiCamera::Current();
    const SceneObject& object = button.m_collider->Object();
    if (!camera) return {};
    const Vec3 middle = object.PointToWorld(button.m_collider->Area().Centre());
    const Collider* hit = UiCamera::ColliderAt(camera->GetCamera()->WorldToScreen(middle));
    if (!hit) return "no reason";
    if (hit == button.m_collider || IsDescendant(hit->Object(), object)) return {};
    return Name(hit->Object());
}

// What surrounds a board shrinks in nearly square windows, which are larger than a phone's.
float MinButton(const SceneObject& button) {
    for (const SceneObject* object = &button; object; object = object->Parent()) {
        const auto* around = object->Get<AroundBoard>();
        if (around && around->IsEnabled()) return ScreenCheck::MIN_BUTTON_SIZE * object->LocalScale().x;
    }
    return ScreenCheck::MIN_BUTTON_SIZE;
}

void Checker::CheckButton(size_t button) {
    const Button& one = l_buttons[button];
    const float side = std::min(one.m_touchArea.width, one.m_touchArea.height);
    if (side < MinButton(one.m_collider->Object()) - 0.5f)
        Report(one, fmt::format("is smaller than a finger: {:.0f}", side));
    if (!Contains(m_window, one.m_area)) Report(one, "leaves the window");
    // Large objects without pictures, such as the planet, may be behind other buttons.
    const auto hasPicture = [](const Button& some) {
        return some.m_collider->Object().GetInChildren<PictureWidget>() != nullptr;
    };
    if (!hasPicture(one)) return;
    if (const auto blocker = FindBlocker(one)) Report(one, "can't be pressed for " + *blocker);
    for (size_t i = button + 1; i < l_buttons.size(); ++i) {
        const SceneObject &mine = one.m_drawable->Object(), &other = l_buttons[i].m_drawable->Object();
        if (!hasPicture(l_buttons[i]) || IsDescendant(mine, other) || IsDescendant(other, mine)) continue;
        if (Overlap(one.m_area, l_buttons[i].m_area))
            Report(one, "lies over " + Name(l_buttons[i].m_drawable->Object()));
    }
}

// Cells are diamond-shaped, so a plate may overlap the corners of their bounding box.
bool CoversCell(const Rect& area, const SceneObject& cell, const SceneObject& screens) {
    constexpr Vec2 HALF{80, 40};
    const Vec2 middle = screens.PointToLocal(cell.PointToWorld(Vec2{}));
    const Vec2 reach = Vec2(screens.PointToLocal(cell.PointToWorld(HALF))) - middle;
    const Vec2 nearest{std::clamp(middle.x, area.x, area.Right()), std::clamp(middle.y, area.y, area.Top())};
    return std::abs(nearest.x - middle.x) / (reach.x - TOLERANCE) +
               std::abs(nearest.y - middle.y) / (reach.y - TOLERANCE) <
           1;
}

// It is the largest thing on its screen: at least half as wide as the window, or as high windows are wide.
void Checker::CheckBoardSize(const TileViewController& board) {
    const auto x = [&](int column, int row) {
        return m_screens->PointToLocal(board.trans_tile(column, row)->Position()).x;
    };
    const int last = board.size_x - 1;
    const float width = std::abs(x(last, 0) - x(0, last)) * static_cast<float>(board.size_x) / static_cast<float>(last);
    const float share = width / std::min(m_window.width, m_window.height);
    if (share < 0.5f) l_faults.push_back({"Board", fmt::format("is small: {:.0f} % of the window", 100 * share)});
}

void Checker::CheckBoard() {
    const TileViewController* board =
        ViewController::Instance ? ViewController::Instance->tileView_self.Get() : nullptr;
    const auto isVeil = [this](const Element& cover) { return Contains(cover.m_area, m_window); };
    if (!board || !board->go_parent || !board->go_parent->IsActiveInHierarchy() ||
        std::ranges::any_of(l_covers, isVeil))
        return;
    CheckBoardSize(*board);
    for (const Element& picture : l_pictures) {
        const auto isCovered = [&](int cell) {
            const SceneObject* anchor = board->trans_tile(cell % board->size_x, cell / board->size_x);
            return anchor && CoversCell(picture.m_area, *anchor, *m_screens);
        };
        if (std::ranges::any_of(std::views::iota(0, board->size_x * board->size_y), isCovered))
            Report(picture, "covers a cell of the board");
    }
}

// How many times larger than it was drawn a picture is shown in a Full HD window. Of a plate, its corners count,
// because its centre is plain.
float Enlargement(const SpriteWidget& picture) {
    constexpr float PIXELS_PER_WORLD_UNIT = 540;  // the window is two units high
    const SceneObject& object = picture.Object();
    const Vec2 drawn = picture.GetSprite()->Size(), shown{picture.Area().width, picture.Area().height};
    const bool isWhole = picture.Style() == SpriteStyle::Simple;
    const float unitsPerPixel = isWhole ? std::max(shown.x / drawn.x, shown.y / drawn.y) : picture.PixelSize();
    return (object.PointToWorld(Vec2{1, 0}) - object.PointToWorld(Vec2{})).Length() * unitsPerPixel *
           PIXELS_PER_WORLD_UNIT;
}

// Includes what surrounds the board.
void Checker::CheckSharpness() {
    constexpr float MAX_ENLARGEMENT = 2.5f, MIN_VISIBLE_ALPHA = 0.2f;
    constexpr std::array WITHOUT_EDGES = {"fx_disc", "fx_cone",         "glow",
                                          "mist",    "northern_lights", "white"};  // light and plain colours
    for (SpriteWidget* picture : Scenes::FindAll<SpriteWidget>()) {
        const std::string& name = picture->SpriteName();
        if (!picture->IsActiveAndEnabled() || !picture->GetSprite() || picture->FinalAlpha() < MIN_VISIBLE_ALPHA ||
            std::ranges::find(WITHOUT_EDGES, name) != WITHOUT_EDGES.end())
            continue;
        const float enlargement = Enlargement(*picture);
        if (enlargement > MAX_ENLARGEMENT)
            Report({picture, {}}, fmt::format("shows {} {:.1f} times as large as it was drawn", name, enlargement));
    }
}

// Each half of a list must show something, however far it is scrolled, and its last row must be in the window.
void Checker::CheckList(ScrollView& list) {
    constexpr float MAX_EMPTY_SHARE = 0.6f;  // of its height
    const Panel* panel = list.GetPanel();
    if (!panel || !panel->Clips() || !list.CanMoveVertically()) return;
    list.InvalidateBounds();  // as a touch does
    const Rect content = list.Bounds();
    const Vec4 region = panel->FinalClipRegion();  // centre and size
    if (content.height <= region.w) return;
    const float below = m_window.y - ToScreenUnits(panel->Object(), panel->Area()).y;
    if (below > TOLERANCE)
        l_faults.push_back({Name(list.Object()), fmt::format("ends {:.0f} below the window", below)});
    for (const bool isLeft : {true, false}) {
        std::vector<Vec2> filled{{content.y, content.y}, {content.Top(), content.Top()}};  // lower and upper edges
        for (const Widget* widget : panel->Object().GetAllInChildren<Widget>()) {
            const Vec2 low = panel->Object().PointToLocal(widget->WorldCorners()[0]);
            const Vec2 high = panel->Object().PointToLocal(widget->WorldCorners()[2]);
            const bool isThere = isLeft ? low.x < region.x - TOLERANCE : high.x > region.x + TOLERANCE;
            if (isThere && widget->IsActiveAndEnabled()) filled.push_back({low.y, high.y});
        }
        std::ranges::sort(filled, {}, &Vec2::x);
        float top = content.y, gap = 0;
        for (const Vec2& one : filled) {
            gap = std::max(gap, one.x - top);
            top = std::max(top, one.y);
        }
        if (gap > MAX_EMPTY_SHARE * region.w)
            l_faults.push_back({Name(list.Object()), fmt::format("has an empty {} half when scrolled: {:.0f} of {:.0f}",
                                                                 isLeft ? "left" : "right", gap, region.w)});
    }
}

}  // namespace

std::vector<Fault> FindFaults() { return Checker().Check(); }

}  // namespace ScreenCheck
