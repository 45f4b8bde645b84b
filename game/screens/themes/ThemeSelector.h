#pragma once

#include "engine/widgets/Grid.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"
#include "game/records/Countries.h"
#include "game/screens/themes/CountryLandscape.h"
#include "game/screens/themes/ThemeComponent_Btn.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <string>
#include <vector>

// Base class of the theme selections: a row of theme cards, with buttons for the card in the centre. The derived class,
// ThemeComponent2 or the simpler ThemeComponent, decides what the buttons offer.
//
// Sources: ThemeSelector.cpp (opening, centre card), ...Row (scrolling and dragging).
class ThemeSelector : public GenericMenuViewComponent {
public:
    // In the order of the cards: all themes, followed by one that is only announced.
    const std::vector<std::string> l_themes = [] {
        std::vector<std::string> themes = Country::Codes();
        themes.emplace_back("JP");
        return themes;
    }();
    int i_index = 0;  // index of the centre card
    bool b_free = false;
    Ref<ThemeComponent_Btn> btnset;

    virtual void BoughtTheme();

    // --- row of cards (ThemeSelectorRow.cpp)
    void Next() { Step(1); }
    void Prev() { Step(-1); }
    virtual void Animate(int i, bool immediate);

    void addListeners() override;
    void OnBeginShow() override;
    void OnBeginHide() override;
    void OnLateFrame() override;
    void Bind(Binder& binder) override;

protected:
    virtual void InitButtons(const std::string& theme) = 0;  // calls one of btnset's Init functions
    virtual bool HasDescription(const std::string& /*theme*/) const { return true; }
    virtual void UpdateBtnSet();
    static bool Exists(const std::string& theme);
    static void MoveTo(const Ref<SceneObject>& object, const Ref<SceneObject>& place);

    void Open(bool free, int index);
    void UpdateBotParent();
    void CenterNearestItem();
    int NearestTo(float place) const;
    float Middle() const;  // centre of the visible part of the row
    virtual void PlaceCards();
    void PlaceCards(const Grid& row, float ahead) const;

    Ref<Panel> panel;
    Ref<ScrollView> scroll;
    Ref<Grid> grid;
    Ref<CountryLandscape> landscape;    // optional
    bool _b_shouldReset_foward = true;  // the next step restarts the fade

private:
    void Step(int way);
    void StepAnimated();
    void CentreCard(bool immediate);
    void BeginDrag();
    void EndDrag();

    Ref<Label> lbl_title;
    Ref<SceneObject> go_free;
    Ref<SceneObject> trans_parent_bot, pos_parent_bot, pos_parent_bot_bought_all;
    Ref<SceneObject> trans_buildings, pos_buildings, pos_buildings_bought_all;

    float f_dragStart_offset = 0;
    double f_dragStart_time = 0;
};
