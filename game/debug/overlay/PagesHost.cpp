/*
 * Builds a table of pages and lists each in the debug panel with a getter and a setter for its
 * open state. The table is registered during static initialisation, long before the scene with the
 * pages exists, so its entries do nothing until both instances are there. SetOpen() is the path by
 * which the panel opens and closes a page, and OnFrame() updates the open ones that need it. The
 * other methods fill pages with copies of templates or of objects in the current scene.
 */
#include "game/debug/overlay/PagesHost.h"

#include "engine/base/Clock.h"
#include "engine/data/Binder.h"
#include "engine/platform/DebugGui.h"
#include "engine/widgets/ScrollView.h"
#include "game/debug/overlay/Sheet.h"
#include "game/debug/panels/DebugPages.h"
#include "game/model/player/GameSettings.h"
#include "game/model/themes/ThemeController.h"

REGISTER_COMPONENT(PagesHost);

namespace {

using Overlay = DebugTestUIController;

// Resolves the member pointer against the instance at the time of the call, because the table is
// built before an instance exists. The instance must be set by then.
template <class Page>
Page& GetPage(Page Overlay::* page) {
    return (*Overlay::Instance).*page;
}
template <class Page>
Page& GetPage(Page PagesHost::* page) {
    return (*PagesHost::Instance).*page;
}

// A page: how to find, open and close it.
struct PageOfOverlay {
    const char* s_name;
    // Plain function pointers, so the lambdas stored here can't capture. They find their page
    // through template arguments or the instances.
    Ref<SceneObject>& (*m_root)();
    void (*m_open)();
    void (*m_close)();
};

// PAGE and ROOT are template arguments because lambdas without a capture can still use them. For
// example, "Shop" finds its root as p_shop.go_parent and opens with p_shop.Open(), since no other
// function is given.
template <auto PAGE, auto ROOT>
constexpr PageOfOverlay Page(const char* name, void (*open)() = [] { GetPage(PAGE).Open(); }) {
    return {name, []() -> Ref<SceneObject>& { return GetPage(PAGE).*ROOT; }, open, [] { GetPage(PAGE).Close(); }};
}

// A page without functions of its own.
template <auto ROOT>
constexpr PageOfOverlay PlainPage(const char* name) {
    // The function for closing is empty, because SetOpen() hides the root afterwards anyway.
    return {name, []() -> Ref<SceneObject>& { return GetPage(ROOT); }, [] { GetPage(ROOT)->SetActive(true); }, [] {}};
}

// Serves for opening and for closing, which works because SetOpen() skips calls that wouldn't
// change the state. The functions below don't check the instances either; SetOpen() has done so.
void ToggleSettings() { Overlay::Instance->ToggleDebug(); }
void OpenGallery() { PagesHost::Instance->OpenGallery(); }
void OpenMatchPage() { PagesHost::Instance->OpenMatchPage(); }
// The number of arguments picks the overload: five give the yes button, the four of
// OpenVideoPopup() the film button. The empty action makes a button close the popup.
void OpenGemPopup() { PagesHost::Instance->popup_gem.Open("Go on?", 250, "Yes", "No", {}); }
void OpenVideoPopup() { PagesHost::Instance->popup_gem.Open("Go on?", 250, "No", {}); }
void OpenYesNoPopup() { PagesHost::Instance->popup.Open("Go on?", "Yes", "No", {}); }
void OpenNoticePopup() { PagesHost::Instance->popup.Open("That's how it is.", "OK"); }
void OpenUFOPopup() { PagesHost::Instance->popup_ufo.Open(250, 3, {}, {}); }

// Entries with the same popup share its root, so "Gems" and "Gems for a film" both read as open
// while either is shown.
const PageOfOverlay PAGES[] = {
    {"Settings", []() -> Ref<SceneObject>& { return Overlay::Instance->p_settings.parent; }, ToggleSettings,
     ToggleSettings},
    Page<&PagesHost::p_title, &StartPage::parent>("Title"),
    Page<&Overlay::p_start, &StartPage_MP::parent>("Title of matches"),
    Page<&Overlay::p_power, &PowerPage::go_parent>("Tools of a game"),
    Page<&Overlay::p_continue, &ContinuePage::parent>("Continue"),
    Page<&Overlay::p_gameOver, &GameOverPage::parent>("Game over"),
    Page<&Overlay::p_result, &ResultPage::go_parent>("Result"),
    Page<&Overlay::p_shop, &ShopPage::go_parent>("Shop"),
    Page<&Overlay::p_ufo, &UfoPage::go_parent>("Saucer"),
    {"Wheel", []() -> Ref<SceneObject>& { return GetPage(&PagesHost::go_wheel); },
     [] { PagesHost::Instance->OpenWheel(true); }, [] { PagesHost::Instance->OpenWheel(false); }},
    Page<&Overlay::p_galleryGroup, &GalleryPageGroup::go_parent>("Gallery"),
    Page<&PagesHost::p_gallery, &GalleryPage::go_parent>("Gallery strip", OpenGallery),
    Page<&Overlay::p_mp, &MPPage::parent>("Matches", OpenMatchPage),
    Page<&PagesHost::popup_gem, &GemPopup::parent>("Gems", OpenGemPopup),
    Page<&PagesHost::popup_gem, &GemPopup::parent>("Gems for a film", OpenVideoPopup),
    Page<&PagesHost::popup, &Popup::parent>("Question", OpenYesNoPopup),
    Page<&PagesHost::popup, &Popup::parent>("Message", OpenNoticePopup),
    Page<&PagesHost::popup_ufo, &UFOGemPopup::parent>("Gems of the saucer", OpenUFOPopup),
    PlainPage<&PagesHost::go_fps>("Frame times"),
    PlainPage<&PagesHost::go_startup>("Start-up times"),
};

bool IsLoaded() { return PagesHost::Instance && Overlay::Instance; }
// Asks the root object instead of a stored flag, so a page that was hidden by other code also
// reads as closed.
bool IsOpen(const PageOfOverlay& page) { return IsLoaded() && page.m_root() && page.m_root()->IsActiveSelf(); }

void SetOpen(const PageOfOverlay& page, bool open) {
    // Leaves early if the state is already right. ToggleSettings() depends on this, as a second
    // call would reverse the first.
    if (!IsLoaded() || !page.m_root() || IsOpen(page) == open) return;
    if (open) Overlay::Instance->RefreshReferences();
    (open ? page.m_open : page.m_close)();
    if (!open) return Sheet::Show(page.m_root(), false);  // one of them would stay visible
    // An object named "Close" gets the same path as the switch in the panel. The captured
    // reference stays valid, because page is an element of the static table.
    const SceneObject* cross = page.m_root()->Find("Close");
    if (auto* button = cross ? cross->Get<UIButtonColors>() : nullptr)
        button->SetCallback([&page] { SetOpen(page, false); });
}

// The scene is loaded when a page is first opened, and stays.
void ShowOverlay(bool open) {
    constexpr const char* SCENE = "Debug";
    // Hiding needs no action while the scene isn't loaded.
    if (PagesHost::Instance)
        Sheet::Show(PagesHost::Instance->go_root, open);
    else if (open)
        Scenes::Load(SCENE, LoadMode::Added);
}

// Must stay below PAGES, because objects in a source file are initialised in the order of their
// definition. The callbacks keep references to the elements of the table, so it must not become a
// temporary or a container that grows.
const bool b_isListed = [] {
    for (const PageOfOverlay& page : PAGES) {
        DebugPages::Add(
            {"Game", page.s_name, [&page] { return IsOpen(page); }, [&page](bool on) { SetOpen(page, on); }});
    }
    DebugGui::OnSwitched.Add(&ShowOverlay);
    return true;
}();

}  // namespace

void PagesHost::OnCreate() {
    Instance = this;
    Sheet::Show(go_root, DebugGui::IsOpen());  // the pages may have been closed while the scene was loading
    FillPreview();
}

void PagesHost::OnFrame() {
    if (!go_root || !go_root->IsActiveSelf() || !Overlay::Instance) return;
    Overlay& overlay = *Overlay::Instance;
    if (p_title.b_open) p_title.Update();
    if (p_gallery.b_open) p_gallery.Update();
    if (overlay.p_power.b_open) overlay.p_power.Update();
    // A plain page has no b_open, so the object itself is asked. Unscaled time keeps the
    // measurement independent of a slowed or paused game.
    if (go_fps && go_fps->IsActiveSelf()) overlay.p_fps.Update(Clock::UnscaledFrameTime());
}

// --- buildings

void PagesHost::FillPreview() {
    // Called once, from OnCreate(), so the buttons are wired only if the overlay already has its
    // instance by then.
    if (!Overlay::Instance) return;
    GalleryPageGroup& group = Overlay::Instance->p_galleryGroup;
    Sheet::Wire(group.preview.btn_close, [&group] { group.Close(); });
    for (size_t i = 0; i < group.preview.l_btns.size(); ++i) {
        // The index is captured by value, as the loop variable is gone when the click comes. Index
        // 4 opens level 5.
        Sheet::Wire(group.preview.l_btns[i], [&group, i] { group.detail.Open(&group, int(i) + 1); });
    }
}

void PagesHost::OpenGallery() {
    Sheet::Open(p_gallery.go_parent, p_gallery.b_open);
    if (!p_gallery.grid || !building) return;
    // Starts behind the children that are already there, so opening again adds only what is
    // missing. With 3 children and 10 levels it copies the building for levels 4 to 10, and with
    // 10 children for none.
    for (int level = p_gallery.grid->Object().ChildCount() + 1; level <= GameSettings::Instance().i_levels; ++level) {
        SceneObject& one = building->Copy(&p_gallery.grid->Object(), false, true);
        if (auto* tile = one.GetInChildren<TileView>()) tile->ShowPicture(ThemeController::s_theme, level, 240);
    }
    p_gallery.grid->Reposition();
    Sheet::Wire(p_gallery.btn_left, [this] { ScrollGallery(-1); });
    Sheet::Wire(p_gallery.btn_right, [this] { ScrollGallery(1); });
}

void PagesHost::ScrollGallery(int step) {
    auto* list = p_gallery.panel ? p_gallery.panel->Object().Get<ScrollView>() : nullptr;
    if (!list) return;
    // Adding 0.5 before the cast rounds to the nearest cell. With cells 200 wide and an offset of
    // 450, 2.25 + 0.5 gives 2, so a step of 1 centres on item 3. The grid isn't tested here,
    // because OpenGallery() wires the buttons only when it exists.
    const int now = int(p_gallery.panel->ClipOffset().x / p_gallery.grid->f_cellWidth + 0.5f);
    if (const SceneObject* next = p_gallery.grid->Item(now + step)) list->CentreOn(next->Position(), false);
}

// --- wheel and matches

// Uses the wheel of the saucer in the current scene.
void PagesHost::OpenWheel(bool open) {
    Sheet::Show(go_wheel, open);
    WheelPage& page = Overlay::Instance->p_wheel;
    // The old copy goes on opening as well as on closing, so at most one wheel hangs in the page.
    if (page.wheel) page.wheel->Object().Destroy();
    page.wheel = nullptr;
    const WheelController* found = open ? Scenes::FindFirst<WheelController>(true) : nullptr;
    if (!found || !go_wheel) return;
    // Works on a copy, so that a spin here doesn't start the wheel of the game.
    page.wheel = found->Object().Copy(go_wheel, false, true).Get<WheelController>();
    page.wheel->Object().SetLocalScale(1.2f);
    // The five chances of 0.2 add up to 1. The wheel is prepared now for display and again before
    // each spin.
    const auto prepare = [&page] {
        constexpr float PRIZE_CHANCE = 0.2f;
        page.wheel->Init(
            {UFOReward::gem_500, UFOReward::Upgrade, UFOReward::Renew, UFOReward::Remove, UFOReward::Rewind},
            {PRIZE_CHANCE, PRIZE_CHANCE, PRIZE_CHANCE, PRIZE_CHANCE, PRIZE_CHANCE}, 0);
    };
    prepare();
    Sheet::Wire(page.btn, [&page, prepare] {
        // Closing the page clears the pointer, while the callback may remain on the button.
        if (!page.wheel) return;
        prepare();
        // OnDone is read at the click, so an action set after the page was opened still counts.
        page.wheel->OnFinish = page.OnDone;
        page.wheel->StartWheel();
    });
}

void PagesHost::OpenMatchPage() {
    MPPage& page = Overlay::Instance->p_mp;
    page.Open();
    // MPPage::Open() doesn't wire the button for joining, so a page opened without this method
    // doesn't get it from there.
    Sheet::Wire(page.btn_join, [&page] { page.OnStartMultiplayer(); });
}

void PagesHost::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(go_root);
    FIELD(p_title);
    FIELD(p_gallery);
    FIELD(popup_gem);
    FIELD(popup);
    FIELD(popup_ufo);
    FIELD(go_fps);
    FIELD(go_wheel);
    FIELD(go_startup);
    FIELD(building);
}
