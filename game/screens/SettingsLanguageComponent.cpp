#include "game/screens/SettingsLanguageComponent.h"

#include "engine/data/Binder.h"
#include "engine/data/Texts.h"
#include "engine/input/Input.h"
#include "engine/widgets/Collider.h"
#include "engine/widgets/Grid.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Pictures.h"
#include "engine/widgets/ScrollView.h"
#include "game/model/shell/LocalizationController.h"
#include "game/model/shell/TransformExtensions.h"
#include "game/model/shell/Utils.h"
#include "game/screens/root/UIController.h"
#include "game/ui/WidgetUtils.h"

REGISTER_COMPONENT(SettingsLanguageBtn);
REGISTER_COMPONENT(SettingsLanguageComponent);

// --- one language

void SettingsLanguageBtn::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(spr);
    FIELD(lbl);
    FIELD(btn);
    FIELD(lang);
}

void SettingsLanguageBtn::Init(std::string _lang, const std::string& _lbl, std::function<void()> _a_callback) {
    lang = std::move(_lang);
    lbl->SetText(_lbl);
    a_callback = std::move(_a_callback);
    btn->SetCallback(a_callback);
}

void SettingsLanguageBtn::UpdateElements(bool _b_active) {
    spr->SetSpriteName(_b_active ? "btn_gen_3_1_enable" : "btn_gen_3_2_enable");
    lbl->SetColour(_b_active ? Colour::Hex(0xFFFFFF) : Colour::Hex(0x2B3A5C));
    btn->Object().Get<Collider>()->SetEnabled(!_b_active);
}

// --- the list

void SettingsLanguageComponent::Bind(Binder& binder) {
    GenericMenuViewComponent::Bind(binder);
    FIELD(btn_template);
    FIELD(grid);
    FIELD(panel);
    FIELD(btn_close);
}

void SettingsLanguageComponent::OnBeginShow() {
    GenericMenuViewComponent::OnBeginShow();
    TransformExtensions::RemoveAllChild(grid->Object());
    btn_template->Object().SetActive(false);
    d_btns.clear();
    m_keys.Clear();
    for (const std::string& language : Texts::Languages()) Add(language);
    UpdateElements();
    grid->Reposition();
    btn_close->SetCallback([] { UIController::Instance->Back(); });
    Tarvik::Utils::ResetScroll(*panel);
    const auto chosen = std::ranges::find(Texts::Languages(), Texts::Language()) - Texts::Languages().begin();
    Tarvik::Utils::CenterGridItemWithPanel(*grid, static_cast<int>(chosen), *panel->Object().Get<ScrollView>(), true);
}

void SettingsLanguageComponent::Add(const std::string& language) {
    auto& button = Tarvik::Utils::InstantiateTo(grid->Object(), *btn_template, true);
    button.Init(language, Tarvik::Utils::LangToLabel(language), [this, language] { Select(language); });
    d_btns[language] = &button;
    m_keys.Add(button.btn, KeyboardMatrix::Vertical());
}

void SettingsLanguageComponent::Select(const std::string& language) {
    if (LocalizationController::Instance) LocalizationController::Instance->SetCurrentLanguage(language, true);
    UpdateElements();
    UIController::Instance->Back();
}

void SettingsLanguageComponent::UpdateElements() {
    for (const auto& [language, button] : d_btns) {
        if (button) button->UpdateElements(language == Texts::Language());
    }
}

// --- keys

// Scrolls to the selected language.
void SettingsLanguageComponent::HandleKeys(bool back, bool enter) {
    const bool hadFocus = m_keys.i_selected != -1;
    GenericMenuViewComponent::HandleKeys(back, enter);
    const bool moves = Input::WentDown(Key::Up) || Input::WentDown(Key::Down);
    if (!hadFocus || !moves || m_keys.i_selected == -1) return;
    Tarvik::Utils::CenterGridItemWithPanel(*grid, m_keys.i_selected, *panel->Object().Get<ScrollView>(), false);
}
