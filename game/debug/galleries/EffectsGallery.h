#pragma once

#include "game/model/player/GameSettings.h"
#include "game/ui/GenericMenuViewControllerEnum.h"

#include <string>
#include <vector>

class FlightsPage;
class Label;
class TileViewController_Ghost;

// The scene "effects": a full board, three small ones and everything that can happen on them. It raises
// the same events as a game or a match, so what is seen here is what players see.
//   call Effects.Play bomb              the list stands in EffectsGallery.cpp
//   call Effects.Play Heart             flying rewards, on a page of their own
//   call Effects.Raise "OnFlaskA p3 0 0 p1"
class EffectsGallery : public UIViews {
public:
    void Play(std::string name);    // on the chosen board, once or on many cells
    void Raise(std::string event);  // an event of a match with its arguments

    void ShowPage(std::string name);  // "Flights", "Renderers"; empty: the boards

    // --- switches, each to its next value
    void NextSeat();  // whose board
    void ToggleMany();
    void ToggleSpeed();
    void ToggleQuality();
    void NextSky() { SetSky((i_sky + 1) % 9); }
    void SetSky(int moment);  // 0 to 8

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void FillBoards();
    void FillSmall(TileViewController_Ghost& board, const std::string& player);
    void SitDown();  // four players, one at each board
    void PlayAt(const std::string& name, int x, int y);
    void Tell();

    GameSettings m_settings;
    std::vector<Ref<TileViewController_Ghost>> l_boards;  // of seats 2 to 4
    Ref<SceneObject> m_counter;                           // where gems fly
    Ref<SceneObject> m_pages;                             // they cover the boards
    Ref<FlightsPage> m_flights;
    Ref<Label> lb_state;
    int i_seat = 0, i_sky = 1;
    bool b_many = false, b_slow = false;
};
