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

// One language of the list, under its own name.
class SettingsLanguageBtn : public Component {
public:
    Ref<SpriteWidget> spr;
    Ref<Label> lbl;
    Ref<GenericMenuViewBtn> btn;
    std::string lang;  // a column of the table of texts
    std::function<void()> a_callback;

    void Init(std::string _lang, const std::string& _lbl, std::function<void()> _a_callback);
    void UpdateElements(bool _b_active);  // in force: marked, and deaf to fingers

    void Bind(Binder& binder) override;
};

// All languages that the game speaks.
class SettingsLanguageComponent : public GenericMenuViewComponent {
public:
    Ref<SettingsLanguageBtn> btn_template;  // switched off; one copy for each language
    Ref<Grid> grid;
    Ref<Panel> panel;  // clips the grid, and scrolls it
    Ref<GenericMenuViewBtn> btn_close;

    void UpdateElements();

    void OnBeginShow() override;
    void TakeKeys(bool back, bool enter) override;
    void Bind(Binder& binder) override;

private:
    void Add(const std::string& language);
    void Select(const std::string& language);

    std::map<std::string, Ref<SettingsLanguageBtn>> d_btns;
};
