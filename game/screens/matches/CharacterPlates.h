#pragma once

#include "engine/widgets/Pictures.h"
#include "game/records/CharData.h"
#include "game/records/PriceData.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

class GenericMenuViewBtn;
class Label;
class ParticleSystem;
class ProgressBar;
class UITweener;

// UI elements shared by the character screen and the skin screen.
namespace CharacterPlates {

using Hearts = std::vector<Ref<SpriteWidget>>;
using Bursts = std::vector<Ref<ParticleSystem>>;

// Sets the sound and the action of a button. While a server request is pending, a press only shows the waiting
// indicator again.
void Bind(const Ref<GenericMenuViewBtn>& button, const char* sound, std::function<void()> action);

// Shows a price in gems or match coins; for other price types the amount is hidden.
struct PriceTag {
    Ref<SceneObject> go_coin, go_mpCoin;
    Ref<Label> lbl_coin, lbl_mpCoin;
    Ref<Label> lbl_word;  // above the amount; without one in the middle
    PriceData m_shownPrice;
    void Show(const PriceData& price);
    // Call it before buying: the player pays the price that they saw. Returns false after showing a changed price.
    bool ConfirmShownPrice(const PriceData& price);
};

// Shows the character's level and experience. Characters that the player doesn't own show level 1 without experience.
void ShowLevel(std::string_view cID, const Ref<Label>& level, const Ref<ProgressBar>& experience);

// Shows one full heart per remaining energy. With `celebrates`, newly filled hearts play their burst effect.
void ShowHearts(int energy, const Hearts& hearts, const Bursts& bursts, bool celebrates);
void ShowRecharge(const CharData& character, const Ref<Label>& label);  // time until the next heart, such as "04:12"
void Burst(const Bursts& bursts, size_t heart);

}  // namespace CharacterPlates

// Button that starts a rewarded video; greyed out while no video is available.
class VideoButton : public Component {
public:
    std::string s_plate = "button_small_white";  // background sprite while a video is available
    Ref<Label> lbl;                              // its colour changes with the background, to stay readable

    void OnFrame() override;
    void Bind(Binder& binder) override;
};

// The plinth below a character: more ornate with each level, with the ground of the character's country.
class Plinth : public TextureWidget {
public:
    void Show(std::string_view cID, float afterSeconds = 0);
    void OnFrame() override;

private:
    TexturePtr m_nextTexture;
    float f_untilChange = 0;
};
