#pragma once

#include "game/screens/share/Postcard.h"
#include "game/ui/GenericMenuViewBtn.h"
#include "game/ui/GenericMenuViewComponent.h"

#include <filesystem>

class Label;

// What was shared: the postcard that was just written, or words alone. From here the player takes them along.
class ShareComponent : public GenericMenuViewComponent {
public:
    static inline Ref<ShareComponent> Instance;

    Ref<Postcard> card;
    Ref<SceneObject> go_card, go_words;  // the one or the other
    Ref<Label> lbl_words, lbl_copy;
    Ref<GenericMenuViewBtn> btn_show, btn_copy, btn_close;

    void ShowPostcard(const Postcard::Facts& facts, std::filesystem::path file, std::string words);
    void ShowWords(std::string words);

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
    float f_seconds = 0;  // since the card began to come
    bool b_isStruck = false;
    double d_copiedUntil = 0;  // real time; 0: the button says what it does
};
