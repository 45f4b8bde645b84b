#pragma once

#include "game/older/screens/ScoreLineViews.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <map>
#include <memory>

struct GhostData;
struct PlayerState;
namespace GC {
class GC_Multiplayer;
}

// Shown above a match: all players on a line, by their scores within a range of 5,000 points.
//
// Only the ranking updates the scores: while b_ranking is set they follow the boards, and the rows on the right move to
// their ranks. Matches have no score, so a board counts as much as its buildings.
class MpComponent : public GenericMenuViewComponent {
public:
    struct Player {
        std::string ID, name;
        int score = 0;
        int rank = 0;  // 1 is first
        bool self = false;
        int level = 0;  // level of the best building
        Colour color;
        // Higher scores first; ties keep their order.
        int CompareTo(const Player& other) const;
    };
    using Entry = std::shared_ptr<Player>;

    bool b_ranking = false;

    Ref<DebugMPView> scoreViewSelf;
    std::vector<Ref<DebugMPView>> l_scoreViewsOthers;
    int i_pool_scoreViews = 0;  // number of views in use
    std::map<std::string, Ref<DebugMPView>> d_scoreViews;
    Ref<SceneObject> trans_from_line, trans_to_line, trans_from_tag, trans_to_tag;
    Ref<Label> lbl_from_score, lbl_to_score;
    Vec2 v2_range_score;
    Ref<Label> lbl_countdown;
    std::vector<Ref<StatusView_mp>> l_statusView;  // the local player first, as in the other lists
    std::map<std::string, Ref<StatusView_mp>> d_statusViews;
    std::map<std::string, Ref<ScoreView_mp>> d_scoreView;    // used by the ranking
    std::map<std::string, Ref<StatusView_mp>> d_statusView;  // used by the ranking
    std::map<std::string, Entry> d_players;
    std::vector<Entry> l_players;              // by rank
    std::vector<Ref<SceneObject>> trans_rank;  // positions of the rows
    std::vector<Ref<ScoreView_mp>> l_scoreView;

    void Init();
    void AddSelfViewEntry(const std::string& id, const PlayerState& player);
    void AddViewEntry(const std::string& id, const PlayerState& player);

    // --- the ranking
    void SetRanking(bool on);
    void _OnSync_MP();
    void old_Init();
    void old_Update();
    void old_OnProcessData(const std::string& id, const GhostData& data);

    void addListeners() override;
    void removeListeners() override;
    void OnBeginShow() override;
    void OnBeginHide() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    static GC::GC_Multiplayer& Match();
    Player& FindOrAddPlayer(const std::string& id);
    static void Refresh(Player& entry, const PlayerState& player);
    void _OnProcessData(std::string id, const GhostData& data);
    void _OnUsedPower(GC::GC_Power::Type type);
    void ShowCountdown();
    void AddNewPlayers();
    bool UpdatePlayers();
    void UpdateRanks();
    void ShowScoreRange();
    void UpdateScoreLine();
    void AddToRanking(const std::string& id, const std::string& name, size_t row);
    void ReadBoards();

    Vec3 v3_line;  // last position of the line
};
