#include "game/screens/matches/MPComponent_Result_Char.h"

#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/PlayerData.h"
#include "game/model/sound/AudioSet.h"
#include "game/screens/matches/MatchPlaza.h"
#include "game/screens/matches/PlayerLook.h"
#include "game/ui/NeedsVideos.h"

REGISTER_COMPONENT(MPComponent_Result_Char);

namespace {

constexpr const char* COUNT_GAINS = "result_char";

Tween CountUp(const Ref<Label>& label, float from, float to) {
    return Tween::Float(from, to, 1,
                        [label](float value) {
                            if (label) label->SetText("+" + Format::Number(static_cast<int>(value), "N0"));
                        })
        .SetEase(Ease::Linear);
}

Tween Fill(const Ref<ProgressBar>& bar, float from, float to, double seconds, Ease ease) {
    return Tween::Float(from, to, seconds,
                        [bar](float value) {
                            if (bar) bar->SetValue(value);
                        })
        .SetEase(ease);
}

}  // namespace

void MPComponent_Result_Char::Bind(Binder& binder) {
    MPScreen::Bind(binder);
    FIELD(lbl_coin_gain);
    FIELD(lbl_exp_gain);
    FIELD(sld_exp_gain_base);
    FIELD(sld_exp_gain_mul);
    FIELD(sld_exp_gain_fw);
    FIELD(sld_exp_gain_ad);
    FIELD(gain);
    FIELD(grid_parts);
    FIELD(go_part_mul);
    FIELD(go_part_fw);
    FIELD(lbl_part_org);
    FIELD(lbl_part_mul);
    FIELD(lbl_part_fw);
    FIELD(tex_char);
    FIELD(sld_char_exp);
    FIELD(lbl_char_lvl);
    FIELD(lbl_char_exp);
    FIELD(go_ad);
    FIELD(btn_ad);
    FIELD(go_next);
    FIELD(btn_replay);
    FIELD(btn_home);
}

float MPComponent_Result_Char::Fraction(int level, float experience) const {
    const GameSettings& settings = GameSettings::Instance();
    const float needed = settings.GetCharExpForLvlUp(m_data.s_cID, level);
    return level >= settings.GetCharMaxLvl(m_data.s_cID) || needed <= 0 ? 1 : experience / needed;
}

void MPComponent_Result_Char::ShowCharacter(int level, float experience) {
    const GameSettings& settings = GameSettings::Instance();
    lbl_char_lvl->SetText(Format::Text(Texts::Get("level_x"), level));
    const bool isHighest = level >= settings.GetCharMaxLvl(m_data.s_cID);
    const float needed = settings.GetCharExpForLvlUp(m_data.s_cID, level);
    lbl_char_exp->SetText(isHighest ? "" : Format::Text("{0:N0} / {1:N0}", experience, needed));
}

Tween MPComponent_Result_Char::RaiseCharacter(int fromLevel, float from, int toLevel, float to) {
    const float low = Fraction(fromLevel, from), high = Fraction(toLevel, to);
    const float start = fromLevel == toLevel ? from : 0;
    return Tween::Float(0, 1, 1,
                        [this, low, high, toLevel, start, to](float way) {
                            sld_char_exp->SetValue(std::lerp(low, high, way));
                            ShowCharacter(toLevel, std::lerp(start, to, way));
                        })
        .SetEase(Ease::Linear);
}

void MPComponent_Result_Char::Init(const ResultData& data) {
    m_data = data;
    m_animating = true;
    b_isDoubled = false;
    Timelines::Kill(COUNT_GAINS);
    lbl_coin_gain->SetText("+0");
    lbl_exp_gain->SetText("+0");
    for (const auto& bar : {sld_exp_gain_base, sld_exp_gain_mul, sld_exp_gain_fw, sld_exp_gain_ad}) bar->SetValue(0);
    go_part_mul->SetActive(data.f_charExp_gain_mul > 0);
    go_part_fw->SetActive(data.f_charExp_gain_fw > 0);
    const auto sum = [](int experience) { return "+" + Format::Number(experience, "N0"); };
    const int place = static_cast<int>(data.f_charExp_gain_org), win = static_cast<int>(data.f_charExp_gain_fw);
    lbl_part_org->SetText(sum(place));
    lbl_part_mul->SetText(sum(static_cast<int>(data.f_charExp_gain_ad) - place - win));  // all three add up
    lbl_part_fw->SetText(sum(win));
    const bool hasBonus = data.f_charExp_gain_mul > 0 || data.f_charExp_gain_fw > 0;
    grid_parts->Object().SetActive(hasBonus);  // otherwise it would only repeat the sum
    grid_parts->MarkForReposition();
    gain->SetLocalPosition({0, hasBonus ? 142.0f : 72.0f, 0});
    PlayerLook::ShowIcon(*tex_char, data.s_cID, data.s_sID);
    sld_char_exp->SetValue(Fraction(data.i_orgCharLvl, data.f_orgCharExp));
    ShowCharacter(data.i_orgCharLvl, data.f_orgCharExp);

    const auto unlessAnimating = [this](std::function<void()> action) {
        return [this, action = std::move(action)] {
            if (!m_animating) action();
        };
    };
    Set(btn_replay, CONFIRM_SOUND, unlessAnimating([] { OnReplay(); }));
    Set(btn_home, CANCEL_SOUND, unlessAnimating([] { OnHome(); }));
    Set(btn_ad, CONFIRM_SOUND, unlessAnimating([this] {
            if (!b_isDoubled) OnWatchAds();
        }));
    go_ad->SetActive(false);
    go_next->SetActive(false);
    Rewind("charAddExp");
    m_keys.Refill({btn_ad, btn_home}, KeyboardMatrix::Both());
    m_keys.Add(btn_replay, KeyboardMatrix::Both().SetPriority(1));
}

void MPComponent_Result_Char::OnBeginShow() {
    MPScreen::OnBeginShow();
    AudioSet::playSFX("mp_change_result_page_2");
}

void MPComponent_Result_Char::OnFinishShow() {
    MPScreen::OnFinishShow();
    const float base = m_data.f_charExp_gain_org, bonus = base + m_data.f_charExp_gain_mul;
    const float total = m_data.f_charExp_gain_ad;
    Sequence count = Sequence::Make().SetId(COUNT_GAINS).SetTarget(this).SetUnscaled();
    count.Append(CountUp(lbl_coin_gain, 0, static_cast<float>(m_data.i_coin_gain_ad)));
    count.Insert(0, CountUp(lbl_exp_gain, 0, total));
    const auto fill = [&](const Ref<ProgressBar>& bar, float part) {
        if (total <= 0) return;  // the bars stay empty
        count.Insert(0, Fill(bar, 0, part / (2 * total), static_cast<double>(part / total), Ease::CubicOut));
    };
    fill(sld_exp_gain_base, base);
    fill(sld_exp_gain_mul, bonus);
    if (m_data.f_charExp_gain_fw > 0) fill(sld_exp_gain_fw, bonus + m_data.f_charExp_gain_fw);
    AudioSet::playSFX("mp_char_reward_a");

    if (m_data.f_curCharExp != m_data.f_orgCharExp) {
        count.AppendInterval(0.2).AppendCallback([this] { Play("charAddExp"); });
        count.AppendInterval(static_cast<double>(anim->Duration("charAddExp")));
        count.AppendCallback([] {
            AudioSet::playSFX("mp_char_reward_b");
            if (MatchPlaza::Instance) MatchPlaza::Instance->Hop(0);  // the character is proud of it
        });
        count.Append(
            RaiseCharacter(m_data.i_orgCharLvl, m_data.f_orgCharExp, m_data.i_curCharLvl, m_data.f_curCharExp));
    }
    count.AppendCallback([this] { ShowNext(); });
}

void MPComponent_Result_Char::FinishMotion() { Timelines::Complete(COUNT_GAINS); }

// The video is offered beside the next steps: declining it takes no tap.
void MPComponent_Result_Char::ShowNext() {
    m_animating = false;
    go_next->SetActive(true);
    Play("nextBtn");
    if (!NeedsVideos::AreVideosAvailable()) return;
    go_ad->SetActive(true);
    Play("adsBtnOpen");
    AudioSet::playSFX("mp_double_btn");
}

// Only animates the change: the player's data has already been updated, so the player may leave meanwhile.
void MPComponent_Result_Char::WatchedAds(const ResultData& /*data*/) {
    b_isDoubled = true;
    const float coins = static_cast<float>(m_data.i_coin_gain_ad), total = m_data.f_charExp_gain_ad;
    Sequence count = Sequence::Make().SetId(COUNT_GAINS).SetTarget(this).SetUnscaled();
    count.Append(CountUp(lbl_coin_gain, coins, coins * 2));
    count.Insert(0, CountUp(lbl_exp_gain, total, total * 2));
    if (total > 0) count.Insert(0, Fill(sld_exp_gain_ad, 0.5f, 1, 1, Ease::CubicOut));
    AudioSet::playSFX("mp_char_reward_double_a");

    const CharData* character = PlayerData::Instance().GetCharData(m_data.s_cID);
    if (character && character->f_exp != m_data.f_curCharExp) {
        Play("resetcharExp");
        count.AppendInterval(0.2).AppendCallback([this] {
            Play("charAddExp");
            AudioSet::playSFX("mp_char_reward_double_b");
        });
        count.Append(RaiseCharacter(m_data.i_curCharLvl, m_data.f_curCharExp, character->i_lvl, character->f_exp));
    }
    anim->Play("adsBtnClose", true, [this] { go_ad->SetActive(!b_isDoubled); });
}
