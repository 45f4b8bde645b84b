#pragma once

#include "game/records/ScoreTable.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

class Grid;
class Label;
class ScrollView;
class TileView;
class Widget;

// One player in the list.
class LeaderboardRow : public Component {
public:
    Ref<Label> lbl_rank, lbl_name, lbl_score;
    Ref<SceneObject> go_own;  // what makes the player's own row shine

    void Show(const ScoreTable::Row& row);
    void Bind(Binder& binder) override;
};

// One of the three plots above it: the better the place, the higher its landmark.
class LeaderboardPlot : public Component {
public:
    Ref<TileView> tile;
    Ref<SceneObject> go_house, go_name;
    Ref<Label> lbl_name, lbl_score;
    int i_level = 1;
    float f_scale = 0.5f;  // of its pictures

    void Show(const ScoreTable::Row* row);  // none: the plot is free
    void Bind(Binder& binder) override;
};

// Who plays best on this server. Also the voice of SocialController: asks for it, and tells it when a game has ended.
class LeaderboardComponent : public GenericMenuViewComponent {
public:
    Ref<GenericMenuViewBtn> btn_close, btn_again;
    std::vector<Ref<LeaderboardPlot>> l_plots;  // by place
    Ref<LeaderboardRow> template_row, own;      // own: at the foot, while his row is out of sight
    Ref<Grid> grid;
    Ref<ScrollView> list;
    Ref<Widget> foot;
    Ref<SceneObject> go_loading, go_silent, go_alone;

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
    void KeepOwnRowInSight();
    bool IsOwnRowInSight() const;

    std::vector<Ref<LeaderboardRow>> l_rows;
    std::optional<ScoreTable> m_arrived;  // before the sheet had opened
    int i_ownIndex = -1;                  // in the list; its length: farther down; -1: none
    int i_load = 0;                       // answers to earlier questions are late
};
