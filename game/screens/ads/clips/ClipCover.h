#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Cover.h"

#include <functional>
#include <memory>

class Button;
class Camera;
class ClipScene;
class Curtain;
class Label;
class ScaleWithResolution;
class SoundSource;
class SpriteWidget;
class UiCamera;
class WorldPictures;
class WorldStage;
struct WorldInfo;

// A little film over the whole window, while the game below rests as if it were minimised.
//
//   ShowWorld(*FindWorld("tidewater_tram"), [] { Forget(); });
//
// Here for its own sake: nothing is earned or counted, and a touch of its close button ends it. What is given
// runs once, when the curtain has closed and just before the game goes on. One film at a time: while another
// one shows it runs at once.
void ShowWorld(const WorldInfo& world, std::function<void()> closed);

// A film, and what it tells while it shows; each may be missing.
struct ClipFilm {
    const WorldInfo* m_world = nullptr;  // none: it ends at once, unseen (for developers)
    bool b_isForReward = false;
    bool b_isBrokenOff = false;  // an unseen one: no reward

    std::function<void()> m_onOpened, m_onTouched, m_onEarned, m_onClosed;
    std::function<void()> m_onFrame;      // below the curtain too
    std::function<bool()> m_isSettled;    // until then the curtain stays shut
    std::function<void()> m_onSettleNow;  // the program ends: nothing can wait
    std::function<void()> m_onOver;       // last of all, then the game goes on
};

// The curtain, the film, and what lies around it: how long until the reward, the way out, and a question for
// those who take it too early. Time, touches, keys and sounds are its own.
class ClipCover : public Cover {
public:
    static bool Show(ClipFilm film);  // from the next frame on; false while another one shows

    double Second() const { return d_second; }
    bool IsEarned() const { return b_isEarned; }

    void OnCoverFrame() override;
    void OnCoverQuit() override;
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

private:
    // The curtain closes over the game, opens on the film, closes again, waits, and opens on the game.
    enum class Phase { Covering, Opening, Playing, Finished, Closing, Shut, Uncovering };

    void Begin();
    void SkipFilm();
    void OpenFilm();
    void CloseFilm();
    void Enter(Phase phase);
    void StepCurtain();
    void StepFilm(double step);
    void TakeInput();
    void TouchFilm(Vec2 at);
    void PressClose();
    void Ask(bool isAsking);
    void Earn();
    void Leave();
    void TellClosed();
    void End();
    void ShowAround();

    ClipFilm m_film;
    std::shared_ptr<WorldPictures> m_pictures;  // of the film
    Phase m_phase = Phase::Covering;
    float f_phaseSeconds = 0;
    double d_second = 0;  // of the film
    bool b_hasBegun = false, b_isAsking = false, b_isTouched = false, b_isEarned = false, b_isClosedTold = false;

    Ref<SceneObject> go_view, go_film, go_around, go_pill, go_question;
    Ref<Camera> m_camera;
    Ref<UiCamera> m_hands;
    Ref<ScaleWithResolution> m_fit;
    Ref<Curtain> m_curtain;
    Ref<WorldStage> m_stage;
    Ref<ClipScene> m_scene;
    Ref<SoundSource> m_tune, m_touches;
    Ref<Label> lbl_pill;
    Ref<SpriteWidget> spr_ring, spr_close, spr_sign;
    Ref<Button> btn_close, btn_stay, btn_stop;
};
