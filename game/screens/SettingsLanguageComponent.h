#pragma once

#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <functional>
#include <map>
#include <string>

class Grid;
class Label;
class Panel;
class SpriteWidget;

// One language in the list, in its own spelling.
class SettingsLanguageBtn : public Component {
public:
    Ref<SpriteWidget> spr;
    Ref<Label> lbl;
    Ref<GenericMenuViewBtn> btn;
    std::string lang;  // column of the text table
    std::function<void()> a_callback;

    void Init(std::string _lang, const std::string& _lbl, std::function<void()> _a_callback);
    void UpdateElements(bool _b_active);  // the current language is marked and can't be pressed

    void Bind(Binder& binder) override;
};

// The list of all languages.
class SettingsLanguageComponent : public GenericMenuViewComponent {
public:
    Ref<SettingsLanguageBtn> btn_template;  // inactive; copied for each language
    Ref<Grid> grid;
    Ref<Panel> panel;  // clips and scrolls the grid
    Ref<GenericMenuViewBtn> btn_close;

    void UpdateElements();

    void OnBeginShow() override;
    void HandleKeys(bool back, bool enter) override;
    void Bind(Binder& binder) override;

private:
    void Add(const std::string& language);
    void Select(const std::string& language);

    std::map<std::string, Ref<SettingsLanguageBtn>> d_btns;
};
