#pragma once

#include "game/records/ScoreTable.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

class CountryLandscape;
class Grid;
class Label;
class ScrollView;
class TileView;
class Widget;

// One player in the list.
class LeaderboardRow : public Component {
public:
    Ref<Label> lbl_rank, lbl_name, lbl_score;
    Ref<SceneObject> go_own;  // highlights the player's own row

    void Show(const ScoreTable::Row& row);
    void Bind(Binder& binder) override;

private:
    void MakeRoomForRank();
};

// One of the three podium places above the list: the better the place, the higher the building.
class LeaderboardPodium : public Component {
public:
    Ref<TileView> tile;
    Ref<SceneObject> go_house, go_name;
    Ref<Label> lbl_name, lbl_score;
    int i_level = 1;
    float f_scale = 0.5f;  // scale of its pictures

    void Show(const ScoreTable::Row* row);  // nullptr: the place is free
    void Bind(Binder& binder) override;
};

// The best scores on this server. Also handles the requests of SocialController: opens the score table and reports
// finished games.
class LeaderboardComponent : public GenericMenuViewComponent {
public:
    Ref<GenericMenuViewBtn> btn_close, btn_again;
    std::vector<Ref<LeaderboardPodium>> l_plots;  // first to third
    Ref<LeaderboardRow> template_row, own;        // own: shown in the footer while the player's row is not visible
    Ref<Grid> grid;
    Ref<ScrollView> list;
    Ref<Widget> foot;
    Ref<SceneObject> go_loading, go_silent, go_alone;
    Ref<SceneObject> go_few;          // fills the space below a few players
    Ref<CountryLandscape> landscape;  // behind the podium

    void Fill(const ScoreTable& table);

    void addListeners() override;
    void OnBeginShow() override;
    void OnFinishShow() override;
    void OnFrame() override;
    void OnCreate() override;
    void Bind(Binder& binder) override;

private:
    void Open();
    void AskToJoin(const std::string& host, const std::function<void(bool)>& answer);
    void Load();
    void Clear(const SceneObject* shown);
    void ShowOwnRowInFooter();
    bool IsOwnRowInSight() const;

    std::vector<Ref<LeaderboardRow>> l_rows;
    std::optional<ScoreTable> m_pendingTable;  // received before the opening animation had finished
    int i_ownIndex = -1;                       // index in the list; equal to its length: further down; -1: none
    int i_requestNumber = 0;                   // identifies the latest request; answers to older ones are ignored
};
