#include "game/screens/matches/CharacterPlates.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/GameSettings.h"
#include "game/model/player/GameUtils.h"
#include "game/model/player/PlayerData.h"
#include "game/model/shell/ResourceController.h"
#include "game/model/shell/TimeController.h"
#include "game/model/shell/Utils.h"
#include "game/records/PriceData.h"
#include "game/screens/matches/UIController_MP.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/UITweener.h"

REGISTER_COMPONENT(Plinth);
REGISTER_COMPONENT(VideoButton);

namespace {
constexpr const char *FULL_HEART_SPRITE = "icon_heart_full", *EMPTY_HEART_SPRITE = "icon_heart_empty";

const Colour DISABLED_COLOUR = Colour::Hex(0x8A95AB);  // label colour while the button is disabled

void ShowAmount(const Ref<SceneObject>& group, const Ref<Label>& label, bool isShown, int amount) {
    if (group) group->SetActive(isShown);
    if (label && isShown) label->SetText(Format::Number(amount, "N0"));
}
}  // namespace

void CharacterPlates::Bind(const Ref<GenericMenuViewBtn>& button, const char* sound, std::function<void()> action) {
    if (!button) return;
    button->s_sfx = sound;
    button->SetCallback([action = std::move(action)] {
        if (UIController_MP::Instance && UIController_MP::Instance->IsRequesting()) return;
        action();
    });
}

bool CharacterPlates::PriceTag::ConfirmShownPrice(const PriceData& price) {
    const bool isCurrent = price == m_shownPrice;
    if (!isCurrent) Show(price);
    return isCurrent;
}

void CharacterPlates::PriceTag::Show(const PriceData& price) {
    m_shownPrice = price;
    ShowAmount(go_coin, lbl_coin, price.type == PriceType::Coin, price.i_coin);
    ShowAmount(go_mpCoin, lbl_mpCoin, price.type == PriceType::MPCoin, price.i_mpCoin);
    constexpr float ABOVE_AMOUNT_Y = 18, MIDDLE_Y = 3;
    const bool hasAmount = price.type == PriceType::Coin || price.type == PriceType::MPCoin;
    if (lbl_word) lbl_word->Object().SetLocalPosition({0, hasAmount ? ABOVE_AMOUNT_Y : MIDDLE_Y});
}

void CharacterPlates::ShowLevel(std::string_view cID, const Ref<Label>& level, const Ref<ProgressBar>& experience) {
    const CharData* character = GameUtils::IsCharOwned(cID) ? PlayerData::Instance().GetCharData(cID) : nullptr;
    if (level) level->SetText(Format::Number(character ? character->i_lvl : 1, "N0"));
    if (!experience) return;
    if (!character) return experience->SetValue(0);
    const GameSettings& settings = GameSettings::Instance();
    const float needed = settings.GetCharExpForLvlUp(cID, character->i_lvl);
    const bool isFull = character->i_lvl >= settings.GetCharMaxLvl(cID) || needed <= 0;
    experience->SetValue(isFull ? 1 : character->f_exp / needed);
}

void CharacterPlates::ShowHearts(int energy, const Hearts& hearts, const Bursts& bursts, bool celebrates) {
    for (size_t i = 0; i < hearts.size(); ++i) {
        if (!hearts[i]) continue;
        const bool isFull = static_cast<int>(i) < energy;
        const bool hasFilled = isFull && hearts[i]->SpriteName() == EMPTY_HEART_SPRITE;
        if (hasFilled && celebrates && hearts[i]->Object().IsActiveInHierarchy()) {
            Burst(bursts, i);
            for (UITweener* hop : hearts[i]->Object().GetAll<UITweener>()) {
                hop->ResetToBeginning();
                hop->PlayForward();
            }
        }
        hearts[i]->SetSpriteName(isFull ? FULL_HEART_SPRITE : EMPTY_HEART_SPRITE);
    }
}

void CharacterPlates::Burst(const Bursts& bursts, size_t heart) {
    if (heart < bursts.size() && bursts[heart]) bursts[heart]->Play();
}

void CharacterPlates::ShowRecharge(const CharData& character, const Ref<Label>& label) {
    if (!label) return;
    constexpr double MAX_SECONDS = 1e9;
    const double left = std::clamp(character.d_energyRefresh - TimeController::d_currentTime(), 0.0, MAX_SECONDS);
    label->SetText(Tarvik::Utils::SecondsToString(static_cast<float>(left)));
}

void VideoButton::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(s_plate);
    FIELD(lbl);
}

void VideoButton::OnFrame() {
    const bool isReady = AdsController::CanShowIncentivizedAd();
    if (auto* button = Object().Get<TouchListener>()) button->SetPressable(isReady);
    if (SpriteWidget* sprite = Object().Get<SpriteWidget>())
        sprite->SetSpriteName(isReady ? s_plate : "button_small_off");
    if (lbl) lbl->SetColour(isReady ? Colour() : DISABLED_COLOUR);
}

void Plinth::Show(std::string_view cID, float afterSeconds) {
    constexpr int FINEST_LEVEL = 3;
    const CharData* character = PlayerData::Instance().GetCharData(cID);
    const int level = std::clamp(character ? character->i_lvl : 1, 1, FINEST_LEVEL);
    const char* ground = GameSettings::Instance().GetThemeFromCharID(cID) == "RU" ? "snow" : "grass";
    m_nextTexture = ResourceController::Instance->GetCharPicture(fmt::format("plinth_{}_{}", ground, level));
    f_untilChange = afterSeconds;
}

void Plinth::OnFrame() {
    if (!m_nextTexture) return;
    f_untilChange -= Clock::UnscaledFrameTime();
    if (f_untilChange > 0 || !m_nextTexture->IsRead()) return;
    SetTexture(m_nextTexture);
    UseNaturalSize();
    m_nextTexture = nullptr;
}
