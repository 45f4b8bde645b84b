#pragma once

#include "game/screens/matches/CharacterPlates.h"
#include "game/screens/matches/MPComponent_Char_Btn.h"
#include "game/screens/matches/MPComponent_Char_Skill_List.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <string>
#include <vector>

class Grid;
class LivingFigure;
class LocalizedLabel;

// Character selection for the next match, with level, experience and skills of each character. Paid actions are
// requested from UIController_MP, which calls back on success.
//
// The first visit starts a tutorial about the skills (MPComponent_CharLesson.cpp).
class MPComponent_Char : public GenericMenuViewComponent {
public:
    static inline Ref<MPComponent_Char> Instance;

    Ref<LivingFigure> tex_char;
    Ref<Plinth> plinth;
    Ref<Label> lbl_char_name, lbl_char_lvl;
    Ref<ProgressBar> sld_char_exp;
    Ref<SceneObject> go_char_lvl_up, go_char_unlock;
    CharacterPlates::PriceTag price_lvl_up, price_unlock;
    Ref<GenericMenuViewBtn> btn_char_lvlUp, btn_char_unlock, btn_char_energy_refill;
    std::vector<Ref<MPComponent_Char_Skill_List>> l_skill;  // skill lists of the characters "c1", "c2" and so on

    Ref<SceneObject> go_char_energy, go_char_energy_full, go_char_energy_used, go_char_energy_empty;
    CharacterPlates::Hearts l_energy_full, l_energy_used;
    Ref<Label> lbl_char_energy_used_recharge, lbl_char_energy_empty_recharge;

    Ref<MPComponent_Char_Btn> prefab_char_btn;
    Ref<Grid> grid_char_btn_US, grid_char_btn_RU, grid_char_btn_UK;
    Ref<GenericMenuViewBtn> btn_next, btn_back;
    Ref<GenericMenuViewBtn> btn_tut;  // the dark overlay of the tutorial
    Ref<ParticleSystem> ps_lvl, ps_unlock;
    CharacterPlates::Bursts ps_refill_big, ps_refill;  // for l_energy_full and l_energy_used

    void Init(const std::string& cID);  // sets the initial selection; call it before opening the view
    void CharLvledUp();
    void CharUnlocked();
    void CharRefilledEnergyByAd();
    const std::string& SelectedCharID() const { return m_s_currentCharID; }

    // --- for the debug pages
    void FinishShow() { OnFinishShow(); }
    void CharRefilledEnergyByAd_Test();

    void addListeners() override;
    void removeListeners() override;
    void OnBeginShow() override;
    void OnFinishShow() override;
    void HandleKeys(bool back, bool enter) override;
    void OnBack() override;
    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void CharSelected(const std::string& cID);
    void InitInfo(const std::string& cID);
    void InitSkills(const std::string& cID);
    void InitPanel();
    void FillGrid(const char* game, const Ref<Grid>& grid);
    void RefreshPanel();
    void FillKeyboardMenu();
    void ShowName();
    void ShowEnergy();
    void Celebrate(const char* sound, const char* set, const Ref<ParticleSystem>& burst);

    std::string m_s_currentCharID;
    std::vector<Ref<MPComponent_Char_Btn>> m_l_btns;
    bool b_initPS = false;  // true once the hearts have been shown; only later refills play the burst effect

    // --- tutorial
    Ref<UITweenerAnimation> twn_tut;  // animation sets "Tutorial_1", "Tutorial_2", "Tutorial_End"
    Ref<SceneObject> p_tut;           // a panel above the dark overlay
    Ref<SceneObject> go_tut;          // the skills; moved into p_tut during the tutorial
    int i_tut = 0;                    // current step; 0: not running, 1: "touch to read", 2: "or watch"
    float f_tut_timer = 0;            // seconds since the step began

    bool IsFirstVisit() const;
    void PrepareTutorial();
    void BeginTutorial(bool plays);
    void ClickedTutorial();
    void FinishTutorial();
    void HighlightSkills(bool lifted);
    void Tutorial_ShowInfo(int skill);
    void Tutorial_HideInfo(int skill);
    void Tutorial_ShowDemo(int skill);
};
