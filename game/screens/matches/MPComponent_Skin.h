#pragma once

#include "game/match/rooms/MPType.h"
#include "game/screens/matches/CharacterPlates.h"
#include "game/screens/matches/MPComponent_Skin_Btn.h"
#include "game/ui/GenericMenuViewComponent.h"

class Grid;
class LivingFigure;
class Panel;

// Skin selection, the last screen before a match. Skins that the player doesn't own can be previewed; UIController_MP
// then keeps the last owned skin for the match.
class MPComponent_Skin : public GenericMenuViewComponent {
public:
    static inline Ref<MPComponent_Skin> Instance;

    Ref<LivingFigure> tex_char;
    Ref<Plinth> plinth;
    Ref<Label> lbl_char, lbl_char_lv;
    Ref<SceneObject> go_char_lv;
    Ref<ProgressBar> sld_char_exp;
    Ref<MPComponent_Skin_Btn> prefab_char_btn;
    Ref<Grid> grid_char_btn;
    Ref<Panel> panel_char_btn;

    // Only one of these is shown: start the match, buy the character, or refill its energy for a video.
    Ref<SceneObject> go_next, go_char_unlock, go_char_energy;
    Ref<GenericMenuViewBtn> btn_next, btn_char_unlock, btn_char_energy_refill, btn_back;
    Ref<Label> lbl_next;
    CharacterPlates::PriceTag price_unlock;

    Ref<SceneObject> go_char_energy_left, go_hearts;
    CharacterPlates::Hearts l_char_energy_left;
    Ref<Label> lbl_char_energy_left;
    Ref<ParticleSystem> ps_unlock_char, ps_unlock_skin;
    CharacterPlates::Bursts ps_refill;

    Ref<UITweenerAnimation> twn_tut;  // animation sets "Tutorial_1", "Tutorial_End"
    Ref<GenericMenuViewBtn> btn_tut;

    void Init(MPType type, const std::string& cID, const std::string& sID);
    void UnlockedSkin(const std::string& cID, const std::string& sID);
    void WatchedAd() { RefreshPanel(); }
    void UnlockedChar();
    void CharRefilledEnergyByAd();
    void RefuseSkin();  // shows that the previewed skin has to be bought first

    // --- for the debug pages
    void CharRefilledEnergyByAd_Test();
    void d_unlockedSkin() { UnlockedSkin(m_cID, m_sID); }
    void d_refill() { CharRefilledEnergyByAd(); }
    void d_unlockedChar() { UnlockedChar(); }

    void Tutorial_Start();  // shown only once
    void Tutorial_Click();

    void addListeners() override;
    void removeListeners() override;
    void OnBeginShowStartTweens() override;
    void OnFinishShow() override;
    void HandleKeys(bool back, bool enter) override;
    void OnBack() override;
    void OnCreate() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void SkinSelected(const std::string& sID);
    void InitImage();
    void InitPanel();
    void InitBtns();
    void UpdateNextButton();
    void HighlightSkins(bool lifted);
    void FinishTutorial();
    bool IsObtainable(const std::string& sID) const;
    void RefreshPanel();
    void FillKeyboardMenu();
    void ShowName();
    void ShowEnergy();
    MPComponent_Skin_Btn* PreviewedButton() const;

    std::string m_cID, m_sID;
    MPType m_type = MPType::Public;
    std::vector<Ref<MPComponent_Skin_Btn>> m_btns;
    bool b_initPS = false;  // true once the hearts have been shown; only later refills play the burst effect
    int i_tut = 0;          // 1: the tutorial is running
    float f_tut = 0;        // seconds since the tutorial began
};
