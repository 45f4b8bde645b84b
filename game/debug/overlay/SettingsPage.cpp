/*
 * Turns a table of switches into buttons that change debug flags, scene objects and the clock, and
 * adds rows with sliders for tuning values. Init() wires the buttons and, for matches, adds the
 * rows for opponents. A press flips a flag in opts, applies it and rewrites the caption. Where
 * other code can change the state as well, the flag is read back when the buttons are wired.
 * RefreshReferences() finds the objects of the current scene and applies those switches again that
 * depend on them.
 */
#include "game/debug/overlay/SettingsPage.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Scenes.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/UiRoot.h"
#include "game/app/FrameRateController.h"
#include "game/board/InputController.h"
#include "game/board/TileView.h"
#include "game/board/effects/EffectsController.h"
#include "game/model/ads/AdsController.h"
#include "game/model/player/PlayerData.h"
#include "game/model/sound/AudioSet.h"
#include "game/rules/tuning/DebugSettings.h"
#include "game/screens/economy/UfoController.h"
#include "game/screens/root/UIController.h"
#include "game/session/GameController.h"
#include "game/themes/EnvironmentController_Base.h"
#include "game/themes/SkyPlate.h"
#include "game/ui/TweenValue.h"

namespace {

using Opts = SettingsPage::SettingsOptBtns;
using Objects = std::vector<Ref<SceneObject>>;

// The captions in the table and in SettingsPage::Show() repeat both values as text, so they must
// be changed together.
constexpr float FINE_STEP = 0.02f, COARSE_STEP = 0.1f;

// The table calls this as ::Show, because the page has a member of the same name that would hide
// it.
void Show(const Ref<SceneObject>& object, bool on) {
    if (object) object->SetActive(on);
}
void ShowAll(const Objects& objects, bool on) {
    for (const Ref<SceneObject>& object : objects) Show(object, on);
}

void SetScoreOff(bool off) {
    // Without a session nothing is set. The switch is applied again on a refresh, so it also
    // reaches a session that appears later.
    if (GameController* session = GameController::Instance) session->gc_score.d_disable = off;
}

// Disables drawing and input of the screens. The director of the screens stays active, because the game may end
// meanwhile.
void SetHidden(const Ref<SceneObject>& object, bool hides) {
    constexpr Vec2 OFFSCREEN_CENTRE{-100'000, 0};
    if (!object) return;
    // Clips to a tiny region far outside the screen instead of deactivating the object, so its
    // components keep running. Switching back only turns the clipping off; a panel that was added
    // here stays.
    Panel& frame = object->GetOrAdd<Panel>();
    frame.SetClipRegion(OFFSCREEN_CENTRE, {1, 1});
    frame.SetClips(hides);
}

// Only objects that are active: the page doesn't change what the game has hidden itself.
template <class T>
void Collect(Objects& objects) {
    // Drop empty references first, since objects of an earlier country may be gone.
    std::erase_if(objects, [](const Ref<SceneObject>& object) { return !object; });
    for (T* found : Scenes::FindAll<T>(true)) {
        SceneObject* object = &found->Object();
        // The list may already be filled when a refresh collects again. An object that was hidden
        // here and shown again by the game is active but known, and must not be added twice.
        const bool isKnown = std::ranges::any_of(objects, [&](const auto& known) { return known.Get() == object; });
        if (object->IsActiveSelf() && !isKnown) objects.emplace_back(object);
    }
}

}  // namespace

// --- the switches

struct SettingsPage::Toggle {
    // Pointers to members instead of addresses, so that one static table serves the options of any
    // page.
    Ref<UIButtonColors> Opts::* m_button;
    bool Opts::* m_flag;
    // s_on is the caption for a flag that is true, even where true means switched off. With b_sky
    // set, the sky is hidden and the button reads "off".
    const char *s_caption, *s_on, *s_off;  // for a flag that is true or false
    void (*m_apply)(Opts& opts, bool flag);
    // Null where the flag in opts is itself the only record. Then it keeps its value when the
    // buttons are wired again.
    bool (*m_isOn)() = nullptr;       // the actual state, if other code can change it
    bool b_dependsOnCountry = false;  // must be applied again after a change of country
};

const std::vector<SettingsPage::Toggle>& SettingsPage::Toggles() {
    // Static, because the callbacks of the buttons keep references to the elements.
    static const std::vector<Toggle> toggles{
        {&Opts::btn_anim, &Opts::b_anim, "anim obj:\n", "on", "off", [](Opts& o, bool on) { ::Show(o.go_anim, on); }},
        {&Opts::btn_dot, &Opts::b_dot, "tweener obj:\n", "on", "off", [](Opts& o, bool on) { ::Show(o.go_dot, on); }},
        {&Opts::btn_particle, &Opts::b_particle, "particles:\n", "off", "on",
         [](Opts& o, bool off) {
             // Collect before hiding, as only active objects are taken.
             if (off) Collect<ParticleSystem>(o.l_particle);
             ShowAll(o.l_particle, !off);
             // Forget the objects only after they are shown again. The next time starts with
             // whatever is active then.
             if (!off) o.l_particle.clear();
         },
         nullptr, true},
        {&Opts::btn_sky, &Opts::b_sky, "sky:\n", "off", "on",
         [](Opts& o, bool off) {
             // Works like the particles: exactly the plates hidden here come back. A substitute
             // object is shown in the meantime.
             if (off) Collect<SkyPlate>(o.l_sky);
             ShowAll(o.l_sky, !off);
             if (!off) o.l_sky.clear();
             ::Show(o.go_sky_off, off);
         },
         nullptr, true},
        {&Opts::btn_score, &Opts::b_score, "score:\n", "off", "on", [](Opts&, bool off) { SetScoreOff(off); }, nullptr,
         true},
        {&Opts::btn_sfx, &Opts::b_sfx, "sfx:\n", "off", "on", [](Opts&, bool off) { AudioSet::d_disableSFX = off; },
         [] { return AudioSet::d_disableSFX; }},
        {&Opts::btn_gem, &Opts::b_gem, "gem:\n", "off", "on",
         [](Opts&, bool off) { EffectsController::d_disableGem = off; },
         [] { return EffectsController::d_disableGem; }},
        {&Opts::btn_save, &Opts::b_save, "save:\n", "off", "on",
         [](Opts&, bool off) { PlayerData::d_disableSave = GC::GC_Save::d_disable = off; },
         [] { return PlayerData::d_disableSave; }},
        {&Opts::btn_timestep, &Opts::b_timestep, "timestep:\n", "0.02", "0.1",
         [](Opts&, bool fine) { Clock::FIXED_STEP = fine ? FINE_STEP : COARSE_STEP; }},
        {&Opts::btn_input_ai, &Opts::b_input_ai, "AI input:\n", "on", "off",
         [](Opts&, bool on) { InputController::d_autoInput_ai = on; }, [] { return InputController::d_autoInput_ai; }},
        {&Opts::btn_input_random, &Opts::b_input_rand, "Random input:\n", "on", "off",
         [](Opts&, bool on) { InputController::d_autoInput_random = on; },
         [] { return InputController::d_autoInput_random; }},
        {&Opts::btn_input_detect, &Opts::b_input_detect, "input detection:\n", "off", "on",
         [](Opts&, bool off) { InputController::d_disableDetection = off; },
         [] { return InputController::d_disableDetection; }},
        {&Opts::btn_UI, &Opts::b_UI, "UI:\n", "off", "on",
         [](Opts& o, bool off) {
             // Found on first use and searched for again only when the reference is empty.
             // SetHidden() accepts a search without a result.
             if (!o.go_globalUI) o.go_globalUI = Scenes::FindByTag("GlobalUI");
             for (const Ref<SceneObject>& root : o.l_UI) SetHidden(root, off);
             SetHidden(o.go_globalUI, off);
         },
         nullptr, true},
        {&Opts::btn_tile, &Opts::b_tile, "Tile update:\n", "off", "on",
         [](Opts&, bool off) { TileView::d_disableUpdate = off; }, [] { return TileView::d_disableUpdate; }},
        {&Opts::btn_banner, &Opts::b_banner, "Ads:\n", "off", "on",
         [](Opts&, bool off) {
             AdsController::HideBanner();
             AdsController::d_disable = off;
         },
         [] { return AdsController::d_disable; }},
        {&Opts::btn_ufo, &Opts::b_ufo, "Ufo:\n", "off", "on", [](Opts&, bool off) { UfoController::d_disable = off; },
         [] { return UfoController::d_disable; }},
        {&Opts::btn_gc, &Opts::b_gc, "GC:\n", "frequent", "non-frequent",
         [](Opts&, bool on) { FrameRateController::d_frequentGCroutine = on; },
         [] { return FrameRateController::d_frequentGCroutine; }},
        {&Opts::btn_stat, &Opts::b_stat, "Stat:\n", "on", "off", [](Opts& o, bool on) { ::Show(o.go_stat, on); }},
    };
    return toggles;
}

void SettingsPage::Press(const Toggle& toggle) {
    bool& flag = opts.*toggle.m_flag;
    // Flip before applying, since m_apply gets the new value and the caption is read from the
    // flag.
    flag = !flag;
    toggle.m_apply(opts, flag);
    Show(toggle);
}

void SettingsPage::Show(const Toggle& toggle) const {
    const Ref<UIButtonColors>& button = opts.*toggle.m_button;
    // Buttons and their labels are optional; without a label there is nothing to write.
    Label* label = button ? button->Object().GetInChildren<Label>(true) : nullptr;
    if (!label) return;
    const bool isSet = opts.*toggle.m_flag;
    // For the timestep this text is replaced by one taken from the clock. Before the first press
    // the flag may be false although the clock was never set to 0.1, and the caption must not
    // claim that. Comparing for equality works, because a press stores this very constant.
    std::string state = isSet ? toggle.s_on : toggle.s_off;
    // Unchanged: the game uses its own frame rate.
    if (toggle.m_flag == &Opts::b_timestep) state = Clock::FIXED_STEP == COARSE_STEP ? "0.1" : "0.02";
    label->SetText(toggle.s_caption + state);
}

void SettingsPage::WireToggles() {
    // This one button stands for the whole set: a page without it has no switches, and the reset
    // button isn't wired either.
    if (!opts.btn_anim) return;
    for (const Toggle& toggle : Toggles()) {
        // Read the actual state before the caption is written. Wiring applies nothing, so opening
        // the page doesn't change the game.
        if (toggle.m_isOn) opts.*toggle.m_flag = toggle.m_isOn();
        if (const Ref<UIButtonColors>& button = opts.*toggle.m_button)
            button->SetCallback([this, &toggle] { Press(toggle); });
        Show(toggle);
    }
    if (!opts.btn_reset) return;
    opts.btn_reset->SetCallback([] {
        GameController* session = GameController::Instance;
        if (!session) return;
        // A session in any other state is reset. In the start state the title is opened anew
        // instead.
        if (session->m_state != GameState::Start) return session->Reset(true);
        if (UIController* screens = UIController::Instance) screens->Title_New();
    });
}

void SettingsPage::RefreshReferences() {
    // Built anew each time, so that no root of an earlier scene stays in the list.
    opts.l_UI.clear();
    const UIController* screens = UIController::Instance;
    if (const UiRoot* root = screens ? screens->Object().GetInParents<UiRoot>() : nullptr)
        opts.l_UI.emplace_back(&root->Object());
    EnvironmentController_Base* place = EnvironmentController_Base::Instance;
    // Kept for the time button, and empty while there is no environment.
    sky = place ? place->sky : nullptr;
    // Must come after l_UI is filled, because the UI switch goes through that list. Only set flags
    // are applied: new objects arrive in their normal state, so a flag that is false needs
    // nothing.
    for (const Toggle& toggle : Toggles()) {
        if (toggle.b_dependsOnCountry && opts.*toggle.m_flag) toggle.m_apply(opts, true);
    }
}

// --- the four actions

void SettingsPage::WireActions() {
    if (btn_gameover) {
        btn_gameover->SetCallback([] {
            if (GameController* session = GameController::Instance) session->d_gameover();
        });
    }
    if (btn_ufo) {
        btn_ufo->SetCallback([] {
            // Lets the whole waiting time count as elapsed, instead of calling the saucer
            // directly.
            if (UfoController* saucer = UfoController::Instance) saucer->f_elasped = saucer->f_currentInterval;
        });
    }
    if (btn_time) {
        btn_time->SetCallback([this] {
            // Reads the sky through the page, because RefreshReferences() may have replaced it.
            // Each press adds a tenth to the factor, such as from 0.3 to 0.4.
            if (sky && sky->twn) sky->twn->SetTweenFactor(sky->twn->tweenFactor() + 0.1f);
        });
    }
    if (btn_weather) {
        btn_weather->SetCallback([] {
            if (EnvironmentController_Base* place = EnvironmentController_Base::Instance) place->NextSeason();
        });
    }
}

// --- rows

SceneObject* SettingsPage::AddRow(const Ref<SceneObject>& pattern) {
    // Null if the pattern or the grid is missing; the callers then skip the row.
    if (!pattern || !grid) return nullptr;
    SceneObject& row = pattern->Copy(&grid->Object(), false, true);
    // Only marks the grid, so that it isn't laid out here for each row.
    grid->MarkForReposition();
    return &row;
}

void SettingsPage::AddLabel(const std::string& text) {
    SceneObject* row = AddRow(item_label);
    if (Label* label = row ? row->GetInChildren<Label>() : nullptr) label->SetText(text);
}

DebugUISliderItem* SettingsPage::AddSettingsItem(const std::string& name, float from, float to,
                                                 DebugUISliderItem::Getter getter, DebugUISliderItem::Setter setter,
                                                 int decPlace) {
    SceneObject* row = AddRow(item);
    auto* slider = row ? row->Get<DebugUISliderItem>() : nullptr;
    // The getter and setter are moved into the slider and live on there, so whatever they capture
    // by reference must outlive the row.
    if (slider) slider->Init(name, std::move(getter), std::move(setter), from, to, decPlace);
    // Null if no row was made or the pattern has no slider.
    return slider;
}

void SettingsPage::AddOpponentSettings() {
    constexpr int MAX_OPPONENTS = 3, LAST_CHARACTER = 7;
    // The rows keep references to fields of this shared object, not to copies, so a slider shows
    // and changes the real values.
    DebugSettings& tuning = DebugSettings::Instance();
    // Invalid text must not break the host of a match.
    const auto whole = [this](const std::string& name, int& value, int from, int to) {
        AddSettingsItem(
            name, float(from), float(to), [&value] { return float(value); },
            [&value, from, to](float wanted) {
                // Clamp first, because converting a float outside the range of int is undefined.
                // For a range from -1 to 7, an input of 2.6 gives 3 and one of 50 gives 7.
                value = int(std::nearbyint(std::clamp(wanted, float(from), float(to))));
                // Saved with each change, as the page has no separate step for saving.
                DebugSettings::Save();
            },
            0);
    };
    whole("Max No. of AIs", tuning.i_maxAI, 0, MAX_OPPONENTS);
    // Not made with whole(), which would round the seconds to whole numbers.
    AddSettingsItem(
        "AI response interval", 0.1f, 2, [&tuning] { return tuning.f_AIResponseTime; },
        [&tuning](float seconds) {
            tuning.f_AIResponseTime = seconds;
            DebugSettings::Save();
        },
        1);
    AddEmpty();
    AddLabel("AI Characters: -1 = Random, 0 = Hathren, 1 = Quiller, 2 = Mirelle, 3 = Renkin");
    // The lower limit of -1 allows the random choice named in the label above.
    whole("AI 0 Character", tuning.i_AI_0, -1, LAST_CHARACTER);
    whole("AI 1 Character", tuning.i_AI_1, -1, LAST_CHARACTER);
    whole("AI 2 Character", tuning.i_AI_2, -1, LAST_CHARACTER);
    AddEmpty();
}

void SettingsPage::Init(DebugTestUIController* /*controller*/) {
    WireToggles();
    // The exchange returns the old value, so only the first call with b_mp adds the rows. Later
    // calls would otherwise append them to the grid again. Without b_mp the flag isn't touched.
    if (b_mp && !std::exchange(b_hasOpponentSettings, true)) AddOpponentSettings();
    WireActions();
}

// --- fields

void Opts::Bind(Binder& binder) {
    FIELD(btn_anim);
    FIELD(btn_dot);
    FIELD(btn_particle);
    FIELD(btn_sky);
    FIELD(btn_score);
    FIELD(btn_sfx);
    FIELD(btn_gem);
    FIELD(btn_save);
    FIELD(btn_timestep);
    FIELD(btn_input_ai);
    FIELD(btn_input_random);
    FIELD(btn_input_detect);
    FIELD(btn_UI);
    FIELD(btn_tile);
    FIELD(btn_banner);
    FIELD(btn_reset);
    FIELD(btn_ufo);
    FIELD(btn_gc);
    FIELD(btn_stat);
    FIELD(go_anim);
    FIELD(go_dot);
    // The lists are filled by the switches and by RefreshReferences(), so they are bound as
    // read-only.
    FIELD(l_particle, {.readOnly = true});
    FIELD(l_sky, {.readOnly = true});
    FIELD(go_sky_off);
    FIELD(l_UI, {.readOnly = true});
    FIELD(go_stat);
    FIELD(b_anim);
    FIELD(b_dot);
    FIELD(b_particle);
    FIELD(b_sky);
    FIELD(b_score);
    FIELD(b_sfx);
    FIELD(b_gem);
    FIELD(b_save);
    FIELD(b_timestep);
    FIELD(b_input_ai);
    FIELD(b_input_rand);
    FIELD(b_input_detect);
    FIELD(b_UI);
    FIELD(b_tile);
    FIELD(b_banner);
    FIELD(b_ufo);
    FIELD(b_gc);
    FIELD(b_stat);
}

void SettingsPage::Bind(Binder& binder) {
    FIELD(b_mp);
    FIELD(parent);
    FIELD(grid);
    FIELD(item);
    FIELD(item_empty);
    FIELD(item_label);
    // Only a starting value: RefreshReferences() overwrites it with the sky of the current
    // environment.
    FIELD(sky);
    FIELD(btn_gameover);
    FIELD(btn_ufo);
    FIELD(btn_time);
    FIELD(btn_weather);
    FIELD(opts);
}
