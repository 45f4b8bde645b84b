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
class FilmPictures;
class FilmPlayer;
struct FilmInfo;

// Shows a short film over the whole window, while the game is paused as if it were minimised.
//
//   ShowFilm(*FindFilmInfo("tidewater_tram"), [] { Forget(); });
//
// There is no reward and nothing is counted; the close button ends the film. `closed` is called once, after the curtain
// has closed and just before the game resumes. If another film is already showing, it is called immediately.
void ShowFilm(const FilmInfo& info, std::function<void()> closed);

// A film and its callbacks, all of which are optional.
struct ClipFilm {
    const FilmInfo* m_info = nullptr;  // null: ends immediately without being shown (for debugging)
    bool b_isForReward = false;
    bool b_isBrokenOff = false;  // only without m_info: ends without a reward

    std::function<void()> m_onOpened, m_onTouched, m_onEarned, m_onClosed;
    std::function<void()> m_onFrame;      // also called while the curtain is closed
    std::function<bool()> m_isSettled;    // the curtain stays closed until this returns true
    std::function<void()> m_onSettleNow;  // the program is exiting: finish immediately
    std::function<void()> m_onOver;       // called last, just before the game resumes
};

// The overlay that shows a film: curtain, countdown to the reward, close button, and a confirmation for closing before
// the reward. It has its own clock, input and sound.
class ClipCover : public Cover {
public:
    static bool Show(ClipFilm film);  // starts in the next frame; returns false while another film is showing

    double Second() const { return d_second; }
    bool IsEarned() const { return b_isEarned; }
    bool IsTouched() const { return b_isTouched; }  // at least once

    void OnCoverFrame() override;
    void OnCoverQuit() override;
    void OnFieldsChanged() override;
    void Bind(Binder& binder) override;

private:
    // The curtain closes over the game, opens to the film, closes again, waits, and opens to the game.
    enum class Phase { Covering, Opening, Playing, Finished, Closing, Shut, Uncovering };

    void Begin();
    void SkipFilm();
    void OpenFilm();
    void CloseFilm();
    void Enter(Phase phase);
    void StepCurtain();
    void StepFilm(double step);
    void HandleInput();
    void TouchFilm(Vec2 at);
    void PressClose();
    void ShowQuestion(bool isAsking);
    void Earn();
    void Leave();
    void NotifyClosed();
    void End();
    void UpdateControls();

    ClipFilm m_film;
    std::shared_ptr<FilmPictures> m_pictures;
    Phase m_phase = Phase::Covering;
    float f_phaseSeconds = 0;
    double d_second = 0;  // position in the film
    bool b_hasBegun = false, b_isAsking = false, b_isTouched = false, b_isEarned = false, b_isCloseReported = false;

    Ref<SceneObject> go_view, go_film, go_controls, go_pill, go_question;
    Ref<Camera> m_camera;
    Ref<UiCamera> m_uiCamera;
    Ref<ScaleWithResolution> m_fit;
    Ref<Curtain> m_curtain;
    Ref<FilmPlayer> m_filmPlayer;
    Ref<ClipScene> m_scene;
    Ref<SoundSource> m_tune, m_touchSounds;
    Ref<Label> lbl_pill;
    Ref<SpriteWidget> spr_ring, spr_close, spr_sign;
    Ref<Button> btn_close, btn_stay, btn_stop;
};
