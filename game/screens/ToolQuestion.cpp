#include "game/screens/ToolQuestion.h"

#include "engine/data/Binder.h"
#include "engine/widgets/Panel.h"
#include "game/screens/DebugTestUIPowerBtn.h"
#include "game/screens/GameComponent.h"
#include "game/screens/PopupComponent.h"
#include "game/screens/root/PopupManager.h"
#include "game/screens/root/UIController.h"
#include "game/ui/WhenWide.h"

REGISTER_COMPONENT(ToolQuestion);

namespace {

Vec2 SizeOf(const Widget& widget) { return {static_cast<float>(widget.Width()), static_cast<float>(widget.Height())}; }

}  // namespace

void ToolQuestion::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(popup);
    FIELD(plate);
    FIELD(text);
    FIELD(l_buttons);
    FIELD(l_tools);
}

void ToolQuestion::OnCreate() {
    Instance = this;
    m_defaultArrangement = {.v2_plate = SizeOf(*plate),
                            .v2_text = SizeOf(*text),
                            .f_textY = text->Object().LocalPosition().y,
                            .f_buttonsY = l_buttons[0]->LocalPosition().y};
    Listen(PopupComponent::OnFilled, &ToolQuestion::End);
    Listen(PopupManager::OnAskForTool, &ToolQuestion::Begin);
}

void ToolQuestion::Begin(std::function<void()> resume) {
    a_resume = std::move(resume);
    b_isOpen = true;
    b_wasShown = false;
    popup->s_anim_open = "openBeside";  // without the veil
    popup->s_anim_close = "closeBeside";
    if (HasTools()) OfferTools();
    Place();
}

void ToolQuestion::OfferTools() {
    for (size_t i = 0; i < l_tools.size(); ++i) {
        l_tools[i]->Object().SetActive(true);
        l_tools[i]->SetCallback([this, i] { PressTool(i); });
        popup->m_keys.Add(l_tools[i]);
    }
}

bool ToolQuestion::IsAsking() const { return b_isOpen && popup->isShowing(); }

void ToolQuestion::End() {
    if (!std::exchange(b_isOpen, false)) return;
    popup->s_anim_open = "open";
    popup->s_anim_close = "close";
    for (const auto& tool : l_tools) tool->Object().SetActive(false);
    Arrange(m_defaultArrangement);
    plate->Object().SetLocalPosition({});
    // The answer follows in the same popup, which is already open, but without its veil.
    if (popup->isShowing()) popup->anim->Play(popup->s_anim_open);
}

void ToolQuestion::Arrange(const Arrangement& to) {
    plate->SetSize(Maths::ToInt(to.v2_plate.x), Maths::ToInt(to.v2_plate.y));
    text->SetSize(Maths::ToInt(to.v2_text.x), Maths::ToInt(to.v2_text.y));
    text->Object().SetLocalPosition({0, to.f_textY, 0});
    text->Object().SetLocalScale(to.f_scale);
    for (const Ref<SceneObject>& row : l_buttons) {
        row->SetLocalPosition({0, to.f_buttonsY, 0});
        row->SetLocalScale(to.f_scale);
    }
}

// Above the row of tools or in its place; in wide windows below their column.
void ToolQuestion::Place() {
    constexpr float GAP = 8, TEXT_MARGINS = 90;
    const GameComponent* game = GameComponent::Instance;
    if (!game) return;
    const bool isWide = WhenWide::IsWide(game->Object());
    // The popup enlarges its plate in wide windows, but not yet in nearly square ones. In tall ones, the question is as
    // large as the tools below it.
    const float scale = (isWide ? 1 : game->Object().LocalScale().x) / plate->Object().Parent()->LocalScale().x;
    const Vec2 size = isWide ? Vec2{525, 200} : Vec2{HasTools() ? 700.0f : 560, 204};
    Arrange({size * scale, {size.x - TEXT_MARGINS, 78}, 49 * scale, -45 * scale, scale});
    const SceneObject& parent = *plate->Object().Parent();
    const Vec2 half = SizeOf(*plate) / 2;
    const Rect screen = Panel::Of(parent)->Area();
    Vec3 place{screen.Right() - half.x - GAP, screen.y + half.y + GAP, 0};
    if (!isWide) place.x = 0;
    const DebugTestUIPowerBtn* tool = game->Tools()[0];
    if (!isWide && HasTools() && tool) {
        const float top = static_cast<float>(tool->spr->Height()) / 2;
        place.y = parent.PointToLocal(tool->Object().PointToWorld({0, top, 0})).y + GAP + half.y;
    }
    plate->Object().SetLocalPosition(place);
    PlaceTools();
}

void ToolQuestion::PlaceTools() {
    const auto tools = GameComponent::Instance->Tools();
    for (size_t i = 0; i < std::min(l_tools.size(), tools.size()); ++i) {
        if (!tools[i]) continue;
        SceneObject& tool = l_tools[i]->Object();
        tool.SetPosition(tools[i]->Object().Position());
        tool.SetLocalScale(tools[i]->Object().Scale().x / tool.Parent()->Scale().x);
    }
}

void ToolQuestion::OnLateFrame() {
    if (!b_isOpen) return;
    if (popup->isShowing()) {
        b_wasShown = true;
        Place();
        HandleKeys();
    } else if (b_wasShown && popup->hasFinishedHiding()) {
        End();
    }
}

void ToolQuestion::HandleKeys() {
    if (!HasTools()) return;
    UIController* screens = UIController::Instance;
    const std::optional<size_t> tool = GameComponent::PressedToolKey();
    if (tool && screens->currentViewEnum() == UIView::Popup && screens->CanClick()) PressTool(*tool);
}

void ToolQuestion::PressTool(size_t tool) {
    const DebugTestUIPowerBtn* button = GameComponent::Instance ? GameComponent::Instance->Tools()[tool] : nullptr;
    if (!button || !button->CanPress()) return;
    const std::function<void()> use = button->btn->a_callback;
    const std::function<void()> resume = a_resume;
    resume();
    use();
}
