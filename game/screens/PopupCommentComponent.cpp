#include "game/screens/PopupCommentComponent.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Texts.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/TextField.h"
#include "game/model/sound/AudioSet.h"

REGISTER_COMPONENT(PopupCommentComponent);

void PopupCommentComponent::Bind(Binder& binder) {
    DialogComponent::Bind(binder);
    FIELD(toggle_gameplay);
    FIELD(toggle_control);
    FIELD(toggle_sound);
    FIELD(toggle_art);
    FIELD(toggle_ui);
    FIELD(toggle_others);
    FIELD(input_comment);
    FIELD(btn_yes);
    FIELD(btn_no);
}

void PopupCommentComponent::OnCreate() {
    DialogComponent::OnCreate();
    Instance = this;
}

void PopupCommentComponent::Init(std::function<void(const Form&)> _yes, std::function<void()> _no) {
    const auto send = [this, yes = std::move(_yes)] {
        if (AcceptsPress() && yes) yes(Read());
    };
    const auto cancel = [this, no = std::move(_no)] {
        if (AcceptsPress() && no) no();
    };
    btn_yes->SetCallback(send);
    btn_no->SetCallback(cancel);
    for (Toggle* toggle : {toggle_gameplay.Get(), toggle_control.Get(), toggle_sound.Get(), toggle_art.Get(),
                           toggle_ui.Get(), toggle_others.Get()}) {
        toggle->onChange.Set([] { AudioSet::playSFX("sfx_genericBtn"); });
    }
    input_comment->SetPlaceholder(Texts::Get("how_improve"));
    SetKeyActions(send, cancel);
    m_keys.Add(btn_yes, KeyboardMatrix::Horizontal());
}

PopupCommentComponent::Form PopupCommentComponent::Read() const {
    const std::string& comment = input_comment->Text();
    return {.b_gameplay = toggle_gameplay->Value(),
            .b_control = toggle_control->Value(),
            .b_sound = toggle_sound->Value(),
            .b_art = toggle_art->Value(),
            .b_ui = toggle_ui->Value(),
            .b_others = toggle_others->Value(),
            .s_comment = comment == Texts::Get("how_improve") ? "" : comment};
}

bool PopupCommentComponent::AcceptsPress() const {
    constexpr float GUARD_SECONDS = 0.3f;
    return _timer >= GUARD_SECONDS;
}

void PopupCommentComponent::OnFinishShow() {
    DialogComponent::OnFinishShow();
    _timer = 0;
}

void PopupCommentComponent::OnLateFrame() {
    if (isShowing() && menuViewController->CanClick()) _timer += Clock::UnscaledFrameTime();
}
