#pragma once

#include "game/screens/share/Postcard.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <filesystem>

class Label;

// Shows what is being shared, either the postcard that has just been saved or a text, with buttons to copy it or to
// show the file.
class ShareComponent : public GenericMenuViewComponent {
public:
    static inline Ref<ShareComponent> Instance;

    Ref<Postcard> card;
    Ref<SceneObject> go_card, go_words;  // only one of them is shown
    Ref<Label> lbl_words, lbl_copy;
    Ref<GenericMenuViewBtn> btn_show, btn_copy, btn_close;

    void ShowPostcard(const Postcard::Facts& facts, std::filesystem::path file, std::string words);
    void ShowText(std::string words);

    void OnCreate() override;
    void OnBeginShow() override;
    void OnFinishHide() override;
    void OnFrame() override;
    void Bind(Binder& binder) override;

private:
    void Open(bool isCard);
    void Copy();
    void DropOnCard(SceneObject& thing, float since) const;

    std::filesystem::path m_file;
    std::string s_words;
    float f_sinceCardShown = 0;  // seconds since the card began to appear
    bool b_hasMarkLanded = false;
    double d_copiedUntil = 0;  // until then the button confirms the copy (real time); 0: normal label
};
