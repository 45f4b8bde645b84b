#include "game/screens/matches/MPComponent_Result_Lvl.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/motion/Timeline.h"
#include "game/model/player/GameSettings.h"
#include "game/model/sound/AudioSet.h"

REGISTER_COMPONENT(MPComponent_Result_Lvl);

namespace {

constexpr const char* COUNT_LEVEL = "result_lvl";

}  // namespace

void MPComponent_Result_Lvl::Bind(Binder& binder) {
    MPScreen::Bind(binder);
    FIELD(lbl_lvl);
    FIELD(sld_exp);
    FIELD(lbl_mul_coin);
    FIELD(go_mul_coin_up);
    FIELD(lbl_mul_coin_up);
    FIELD(lbl_mul_charExp);
    FIELD(go_mul_charExp_up);
    FIELD(lbl_mul_charExp_up);
    FIELD(go_next);
    FIELD(btn_next);
    FIELD(ps_lvl);
    FIELD(go_new_lvl);
}

void MPComponent_Result_Lvl::Init(const ResultData& data) {
    const GameSettings& settings = GameSettings::Instance();
    m_data = data;
    m_animating = true;
    Timelines::Kill(COUNT_LEVEL);
    lbl_lvl->SetText(Format::Number(data.i_orgLvl, "N0"));
    sld_exp->SetValue(LevelProgress(data.i_orgLvl, data.f_orgExp));
    go_mul_coin_up->SetActive(false);
    go_mul_charExp_up->SetActive(false);
    lbl_mul_coin->SetText(Bonus(settings.GetMPCoinMultiplier(data.i_orgLvl)));
    lbl_mul_charExp->SetText(Bonus(settings.GetMPCharExpMultiplier(data.i_orgLvl)));
    go_next->SetActive(false);
    if (go_new_lvl) go_new_lvl->SetActive(false);
    Rewind("levelup");
    Set(btn_next, CONFIRM_SOUND, [this] {
        if (!m_animating) OnNext();
    });
    m_keys.Refill({btn_next}, KeyboardMatrix::Horizontal());
}

void MPComponent_Result_Lvl::OnBeginShow() {
    MPScreen::OnBeginShow();
    AudioSet::playSFX("mp_change_result_page_1");
}

void MPComponent_Result_Lvl::OnFinishShow() {
    constexpr double PAUSE_SECONDS = 0.3, FILL_SECONDS = 0.5;
    MPScreen::OnFinishShow();
    Sequence count = Sequence::Make().SetId(COUNT_LEVEL).SetTarget(this).SetUnscaled().AppendInterval(PAUSE_SECONDS);
    const bool hasRisen = m_data.i_orgLvl < m_data.i_curLvl;
    if (hasRisen || m_data.f_curExp != m_data.f_orgExp) {
        const float to = hasRisen ? 1 : LevelProgress(m_data.i_curLvl, m_data.f_curExp);
        count.Append(Tween::Float(sld_exp->Value(), to, FILL_SECONDS, [this](float value) {
                         sld_exp->SetValue(value);
                     }).SetEase(Ease::CubicOut));
        count.InsertCallback(0.2, [] { AudioSet::playSFX("mp_exp"); });
    }
    if (hasRisen) {
        // The badge rotates; the number changes while it is edge-on.
        const double edge = static_cast<double>(anim->Duration("levelup")) / 4;
        count.AppendCallback([this] { ShowNewLevel(); }).AppendInterval(edge).AppendCallback([this] {
            lbl_lvl->SetText(std::to_string(m_data.i_curLvl));
        });
        count.AppendInterval(1 - edge).AppendCallback([this] { sld_exp->SetValue(0); });
    }
    count.AppendCallback([this] {
        go_next->SetActive(true);
        Play("nextBtn");
        m_animating = false;
    });
}

void MPComponent_Result_Lvl::FinishMotion() { Timelines::Complete(COUNT_LEVEL); }

void MPComponent_Result_Lvl::ShowNewLevel() {
    const GameSettings& settings = GameSettings::Instance();
    const auto raise = [](const Ref<SceneObject>& object, const Ref<Label>& label, float before, float after) {
        object->SetActive(before != after);
        label->SetText(Bonus(after));
    };
    raise(go_mul_coin_up, lbl_mul_coin_up, settings.GetMPCoinMultiplier(m_data.i_orgLvl),
          settings.GetMPCoinMultiplier(m_data.i_curLvl));
    raise(go_mul_charExp_up, lbl_mul_charExp_up, settings.GetMPCharExpMultiplier(m_data.i_orgLvl),
          settings.GetMPCharExpMultiplier(m_data.i_curLvl));
    AudioSet::playSFX("mp_lvl_up");
    if (ps_lvl) ps_lvl->Play();
    if (go_new_lvl) go_new_lvl->SetActive(true);
    Play("levelup");
}
