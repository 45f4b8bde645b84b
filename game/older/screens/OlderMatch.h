#pragma once

#include "game/older/screens/RewardWheelComponent.h"

#include <optional>

class UIController;
enum class UIView;

// Brings the earlier screens of matches to the screens of the running game, and opens them. When another scene
// takes over they follow it; with this object they go.
class OlderMatch : public Component {
public:
    static inline Ref<OlderMatch> Instance;

    // --- what developers press
    void d_start();
    void d_search();
    void d_chars();
    void d_result();     // by the places as they stand in the match
    void d_scoreLine();  // over the match, or away
    void d_ranking();    // whether it follows the scores
    void d_patterns();
    void d_wheel();             // one of six tools
    void d_wheelOf(int index);  // that one; 6: no reward, on a wheel that has such a part
    void d_arms(int count);     // so many turn over a board that stands still, each to a tool of its own

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void Follow();
    void Leave();
    void Open(UIView view, bool needsMatches = true);
    void Show(UIView view);
    bool HasMatches() const;
    void ShowWheel(const std::vector<float>& chances, const std::vector<int>& targets, bool turnsBoard = true);

    Ref<UIController> m_home;  // whose screens they are among
    Ref<SceneObject> m_screens;
    std::optional<UIView> m_wanted;  // once the scene of matches is there
};
