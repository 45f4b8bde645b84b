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

// What the screens of characters and of their clothes show alike.
namespace CharacterPlates {

using Hearts = std::vector<Ref<SpriteWidget>>;
using Bursts = std::vector<Ref<ParticleSystem>>;

// A button of these screens. While the server is asked for something it only brings the waiting ring back.
void Bind(const Ref<GenericMenuViewBtn>& button, const char* sound, std::function<void()> action);

// Gems, or the coins of matches; other kinds show no amount.
struct PriceTag {
    Ref<SceneObject> go_coin, go_mpCoin;
    Ref<Label> lbl_coin, lbl_mpCoin;
    Ref<Label> lbl_word;  // above the amount; without one in the middle
    PriceData m_shown;
    void Show(const PriceData& price);
    // Call it before buying: the player pays the price that they saw. Returns false after showing a changed price.
    bool IsCurrent(const PriceData& price);
};

// Level and experience; of a character that isn't owned, the first level and nothing.
void ShowLevel(std::string_view cID, const Ref<Label>& level, const Ref<ProgressBar>& experience);

// Full ones up to the energy that is left. One that has just filled bursts, if `celebrates`.
void ShowHearts(int energy, const Hearts& hearts, const Bursts& bursts, bool celebrates);
void ShowRecharge(const CharData& character, const Ref<Label>& label);  // "04:12" until the next heart
void Burst(const Bursts& bursts, size_t heart);

}  // namespace CharacterPlates

// A button that shows a video: pale while there is none.
class VideoPlate : public Component {
public:
    std::string s_plate = "button_small_white";  // while there is one
    Ref<Label> lbl;                              // its word, which must be read on both

    void OnFrame() override;
    void Bind(Binder& binder) override;
};

// What a character stands on: finer with each level, in the ground of his country.
class Plinth : public TextureWidget {
public:
    void Show(std::string_view cID, float afterSeconds = 0);
    void OnFrame() override;

private:
    TexturePtr m_next;
    float f_wait = 0;
};
