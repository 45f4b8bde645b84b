#include "game/screens/share/ShareComponent.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Texts.h"
#include "engine/platform/Desktop.h"
#include "engine/widgets/Label.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/root/UIController.h"

REGISTER_COMPONENT(ShareComponent);

namespace {

constexpr float STAMP_FALL_TIME = 0.4f, MARK_FALL_TIME = 0.6f,
                FALL_SECONDS = 0.1f;  // seconds; the card has arrived after 0.35
constexpr double COPIED_SECONDS = 1.5;

}  // namespace

void ShareComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(card);
    FIELD(go_card);
    FIELD(go_words);
    FIELD(lbl_words);
    FIELD(lbl_copy);
    FIELD(btn_show);
    FIELD(btn_copy);
    FIELD(btn_close);
}

void ShareComponent::OnCreate() {
    Instance = this;
    GenericMenuViewComponent::OnCreate();
    btn_show->SetCallback([this] { Desktop::ShowFile(m_file); });
    btn_copy->SetCallback([this] { Copy(); });
    btn_close->SetCallback([this] { OnBack(); });
}

void ShareComponent::ShowPostcard(const Postcard::Facts& facts, std::filesystem::path file, std::string words) {
    m_file = std::move(file);
    s_words = std::move(words);
    card->Fill(facts);
    Open(true);
}

void ShareComponent::ShowText(std::string words) {
    s_words = std::move(words);
    lbl_words->SetText(s_words);
    Open(false);
}

void ShareComponent::Open(bool isCard) {
    go_card->SetActive(isCard);
    go_words->SetActive(!isCard);
    btn_show->Object().SetActive(isCard);
    // Below the card, or on the panel with the text.
    btn_copy->Object().Parent()->SetLocalPosition({0, isCard ? -356.0f : -172.0f});
    btn_copy->Object().SetLocalPosition({isCard ? 145.0f : 0, 0});
    btn_close->Object().SetLocalPosition(isCard ? Vec2{250, 820} : Vec2{248, 380});
    UIController::Instance->AddViewOnTop(UIView::Share);
}

void ShareComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    f_sinceCardShown = 0;
    b_hasMarkLanded = false;
    d_copiedUntil = 0;
    lbl_copy->SetText(Texts::Get("share_copy_words"));
    card->go_stamp->SetActive(false);
    card->go_mark->SetActive(false);
    if (btn_show->Object().IsActiveSelf())
        m_keys.Refill({btn_show, btn_copy, btn_close}, KeyboardMatrix::Horizontal());
    else
        m_keys.Refill({btn_copy, btn_close}, KeyboardMatrix::Horizontal());
}

// Releases the picture of the town to free its memory.
void ShareComponent::OnFinishHide() {
    GenericMenuViewComponent::OnFinishHide();
    card->ReleasePicture();
}

void ShareComponent::Copy() {
    Desktop::CopyText(s_words);
    lbl_copy->SetText(Texts::Get("share_copied"));
    d_copiedUntil = Clock::RealTime() + COPIED_SECONDS;
}

void ShareComponent::OnFrame() {
    GenericMenuViewComponent::OnFrame();
    if (!isShowing()) return;
    if (d_copiedUntil > 0 && Clock::RealTime() >= d_copiedUntil) {
        d_copiedUntil = 0;
        lbl_copy->SetText(Texts::Get("share_copy_words"));
    }
    if (!go_card->IsActiveSelf() || !hasStartedShowing() || f_sinceCardShown > 1) return;
    f_sinceCardShown += Clock::UnscaledFrameTime();
    DropOnCard(*card->go_stamp, f_sinceCardShown - STAMP_FALL_TIME);
    DropOnCard(*card->go_mark, f_sinceCardShown - MARK_FALL_TIME);
    if (b_hasMarkLanded || f_sinceCardShown < MARK_FALL_TIME + FALL_SECONDS) return;
    b_hasMarkLanded = true;
    AudioSet::playSFX("postmark");
}

void ShareComponent::DropOnCard(SceneObject& thing, float since) const {
    constexpr float EXTRA_START_SCALE = 0.7f;
    if (since < 0) return;
    const float left = 1 - Maths::Clamp01(since / FALL_SECONDS);
    thing.SetActive(true);
    thing.SetLocalScale(1 + EXTRA_START_SCALE * left * left);
}
