#pragma once

#include "game/older/screens/RewardWheelComponent.h"

#include <optional>

class UIController;
enum class UIView;

// Adds the earlier match screens to the running game and opens them. They move along when another scene is loaded, and
// are removed with this object.
class OlderMatch : public Component {
public:
    static inline Ref<OlderMatch> Instance;

    // --- commands for developers
    void d_start();
    void d_search();
    void d_chars();
    void d_result();     // uses the current places
    void d_scoreLine();  // shows or hides the line with the players
    void d_ranking();    // switches the ranking by score
    void d_patterns();
    void d_wheel();             // one of six tools
    void d_wheelOf(int index);  // a given tool; 6: no reward, on a wheel with such a segment
    void d_arms(int count);     // several arms above a fixed board, each ending at its own tool

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;
    void Bind(Binder& binder) override;

private:
    void Follow();
    void Leave();
    void Open(UIView view, bool needsMatches = true);
    void Show(UIView view);
    bool HasMatchScreens() const;
    void ShowWheel(const std::vector<float>& chances, const std::vector<int>& targets, bool turnsBoard = true);

    Ref<UIController> m_home;  // the director that the screens were added to
    Ref<SceneObject> m_screens;
    std::optional<UIView> m_wanted;  // opened when the match scene is loaded
};
