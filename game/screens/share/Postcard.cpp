#include "game/screens/share/Postcard.h"

#include "engine/data/Binder.h"
#include "engine/data/DateTime.h"
#include "engine/data/Format.h"
#include "engine/data/Texts.h"
#include "engine/draw/Atlas.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Pictures.h"
#include "game/records/Countries.h"

REGISTER_COMPONENT(Postcard);

namespace {

const Sprite* TallestBuilding(const std::string& theme) {
    constexpr int MAX_LEVEL = 16;
    const Sprite* tallest = nullptr;
    for (int level = 1; level <= MAX_LEVEL; ++level) {
        const Sprite* building = Atlas::FindSprite(fmt::format("theme_{}/tile_building_{:02}", theme, level));
        if (building && (!tallest || building->h > tallest->h)) tallest = building;
    }
    return tallest;
}

std::string Day(double unixSeconds) {
    const DateTime day = DateTime::Local(unixSeconds);
    return fmt::format("{}-{:02}-{:02}", day.i_year, day.i_month, day.i_day);
}

}  // namespace

void Postcard::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(tex_town);
    FIELD(lbl_country);
    FIELD(lbl_score);
    FIELD(lbl_date);
    FIELD(lbl_level);
    FIELD(spr_landmark);
    FIELD(spr_sky);
    FIELD(go_record);
    FIELD(go_name);
    FIELD(go_stamp);
    FIELD(go_mark);
    FIELD(l_ink);
}

void Postcard::Fill(const Facts& facts) {
    const Country* known = Country::Find(facts.s_theme);
    const Country& country = known ? *known : COUNTRIES.front();
    tex_town->SetTexture(facts.m_town);
    lbl_country->SetText(Texts::Get("postcard_" + Country::KeyOf(country.code)));
    const auto letters = std::make_shared<Material>("letters");
    letters->SetTexture("land", facts.m_town);
    letters->SetVector("part", {0.5f, 0.72f, 0.96f, 0.34f});  // the part of the picture around the horizon
    lbl_country->SetSharedMaterial(letters);
    lbl_score->SetText(Format::Number(facts.i_score, "N0"));
    lbl_date->SetText(Day(facts.d_date));
    lbl_level->SetText(std::to_string(facts.i_level));
    spr_landmark->SetSprite(TallestBuilding(facts.s_theme));
    spr_sky->SetColour(Colour::Hex(country.postStamp));
    go_record->SetActive(facts.b_isRecord);
    go_name->SetActive(!facts.b_isRecord);
    const Colour ink = facts.b_isNight ? Colour::Hex(0xFFFFFF) : Colour::Hex(0x26345A);
    for (const auto& part : l_ink) part->SetColour(ink.WithAlpha(0.85f));
}

void Postcard::ReleasePicture() {
    tex_town->SetTexture(nullptr);
    lbl_country->SetSharedMaterial(nullptr);
}
