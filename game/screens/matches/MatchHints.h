#pragma once

#include "engine/scene/Component.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"

#include <string>
#include <vector>

struct CreateEvent;
struct NetMessage_SKILL;

// Explains a match to new players: one sentence at a time, each only once, when its subject appears for the first time.
// If another sentence is visible at that moment, the next occasion explains it.
// When the player's first building of level 7 is taken away, it names the trick that does this, before anything else.
class MatchHints : public Component {
public:
    Ref<SceneObject> go_hint;  // the panel with text and picture
    Ref<Label> lbl_text;
    // The pictures. One of them is shown beside the text.
    Ref<SceneObject> go_time, go_stone, go_bomb, go_player;
    Ref<TextureWidget> tex_player;  // the player who has used the skill
    Ref<SceneObject> go_trick;      // the panel with the player's own trick
    Ref<Label> lbl_trickName, lbl_trickText;
    Ref<TextureWidget> tex_trick;

    // Returns true only the first time, also after a restart.
    static bool MarkShown(const std::string& hint);

    void OnCreate() override;
    void OnEnable() override { HideAll(); }
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void _OnCreate(const CreateEvent& event);
    void _OnBeginSkill(std::string uID, std::string cID);
    void _OnUseSkill(std::string uID, std::string skill, int level, std::vector<int> players);
    void _OnReceiveSkill(std::string uID, const NetMessage_SKILL& message);
    void ExplainSkill(const std::string& uID);
    static bool IsOwnGameRunning();
    static bool IsCovered();
    bool CanShowHint() const;
    void HideAll();
    void Explain(const char* hint, const Ref<SceneObject>& picture);
    void Show(const std::string& text, const Ref<SceneObject>& picture);

    float f_secondsLeft = 0;       // seconds until the sentence disappears; stops while the trick covers it
    float f_trickSecondsLeft = 0;  // seconds until the player's own trick disappears
};
