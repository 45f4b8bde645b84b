#include "game/ui/Counter.h"

#include "engine/data/Binder.h"
#include "engine/data/Texts.h"
#include "game/ui/TweenLabel.h"
#include "game/ui/TweenUtils.h"

REGISTER_COMPONENT(Counter);

void Counter::Bind(Binder& binder) {
    Component::Bind(binder);
    binder.Field("record", m_kind);
    binder.Field("before", s_prefixKey);
    binder.Field("shown", i_shownNumber, {.readOnly = true});
}

void Counter::OnCreate() {
    m_tween = Object().Get<TweenLabel>();
    Texts::OnLanguageChanged.Add(this, &Counter::RefreshText);
    RefreshText();
}

void Counter::OnEnable() {
    l_all.push_back(this);
    i_landings = Delivery::Landings(m_kind);
    Show(Delivery::ArrivedAmount(m_kind), false);
}

void Counter::OnDisable() { std::erase(l_all, this); }

void Counter::OnLateFrame() {
    const int arrived = Delivery::ArrivedAmount(m_kind);
    if (arrived != i_shownNumber) Show(arrived, true);
    const int landings = Delivery::Landings(m_kind);
    if (std::exchange(i_landings, landings) != landings) OnLanded();
}

bool Counter::ShowNow() {
    const int arrived = Delivery::ArrivedAmount(m_kind);
    if (arrived == i_shownNumber && !(m_tween && m_tween->IsEnabled())) return false;
    Show(arrived, false);
    return true;
}

// A number that drops to zero, such as the score of a new game, is shown at once.
void Counter::Show(int number, bool counts) {
    i_shownNumber = number;
    Draw(number, counts && number != 0);
    OnShown(number);
}

void Counter::Draw(int number, bool counts) {
    if (!m_tween) return;
    if (!counts) return m_tween->SetNumber(number);
    m_tween->from = m_tween->Number();
    m_tween->to = number;
    Tarvik::Utils::ResetAndPlay(*m_tween, true);
}

void Counter::RefreshText() {
    if (m_tween && !s_prefixKey.empty()) m_tween->s_format = Texts::Get(s_prefixKey) + " {0}";
    Draw(i_shownNumber, false);
}

// --- for tests

bool Counter::IsMoving() const { return (m_tween && m_tween->IsEnabled()) || Delivery::IsUnderWay(m_kind); }

std::string Counter::DisplayedText() const {
    const auto* label = Object().Get<Label>();
    return label ? label->Text() : "";
}

std::string Counter::FormatNumber(int number) const { return m_tween ? m_tween->FormatNumber(number) : ""; }
