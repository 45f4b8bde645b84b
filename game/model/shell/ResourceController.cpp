/*
 * Answers requests for pictures, texts and table entries by theme, character, edition or bundle.
 * OnCreate() updates the tables from a JSON resource, and OnFirstFrame() may read a newer video
 * list from the app configuration. Theme getters find an entry with GetThemeEntry() and then take
 * a sprite from it, in most cases through a SpriteList that looks up its sprites on first use.
 * Character getters combine a table entry with a skin number and load the picture through a cache
 * of weak pointers. Table entries are returned as pointers into the lists, so they become invalid
 * when a list is changed.
 */
#include "game/model/shell/ResourceController.h"

#include "engine/base/Random.h"
#include "engine/data/Binder.h"
#include "engine/data/Format.h"
#include "engine/data/Json.h"
#include "engine/data/Resources.h"
#include "engine/data/Settings.h"
#include "engine/data/Texts.h"
#include "game/model/player/AppConfigController.h"
#include "game/records/Countries.h"
#include "game/rules/GameUtilsBase.h"

REGISTER_COMPONENT(ResourceController);

namespace {

constexpr const char* TABLES_PATH = "config/resourceTables";
constexpr std::string_view PREFABS_FOLDER = "SpritePrefabs/";

// Finds a sprite by a path such as "SpritePrefabs/US/tile_building_05" or by its atlas. Sprites are never deleted, so
// the pointer doesn't own anything.
std::shared_ptr<const void> FindSprite(std::string_view path) {
    // "SpritePrefabs/US/tile_building_05" becomes "theme_US/tile_building_05". Other paths are
    // passed on unchanged.
    const std::string inAtlas = path.starts_with(PREFABS_FOLDER)
                                    ? fmt::format("theme_{}", path.substr(PREFABS_FOLDER.size()))
                                    : std::string(path);
    // This constructor of shared_ptr stores the pointer with an empty owner, so nothing is counted
    // or deleted. If the sprite is null, the result also tests as null.
    return {std::shared_ptr<void>(), Atlas::FindSprite(inAtlas)};
}
// Initialising this variable registers the finder as a side effect; the comma operator then
// supplies the value true.
[[maybe_unused]] const bool b_isKnown = (Resources::RegisterFinder(typeid(Sprite), FindSprite), true);

std::string_view ThemeOrDefault(std::string_view theme) { return theme.empty() ? "US" : theme; }

TexturePtr PictureOf(const std::string& atlas) {
    // An empty name skips the search. An empty name and an unknown atlas both give the white
    // picture, so callers needn't check for null here.
    const Atlas* found = atlas.empty() ? nullptr : Atlas::Find(atlas);
    return found ? found->GetTexture() : Texture::White();
}

}  // namespace

// --- life cycle

void ResourceController::OnCreate() {
    Instance = this;
    const auto tables = Resources::Load<std::string>(TABLES_PATH);
    // Without the resource, the lists keep the values they already had.
    if (tables) Json::Update(*tables, *this);
    s_us_url = Settings::Text("store.address");
}

// A newer list of videos may have been published.
void ResourceController::OnFirstFrame() {
    const std::optional<std::string> videos = AppConfigController::GetInstance()->getCustomData("ytDemo");
    // Without published data, the list from the tables stays in use.
    if (videos) Json::Read(*videos, l_ytEntries);
}

void ResourceController::OnDestroy() {
    // Only lists whose sprites were looked up have something to release, so themes whose buildings
    // were never requested are skipped.
    for (const ThemeEntry& theme : l_themes) theme.l_building.ReleasePictures();
}

void ResourceController::Bind(Binder& binder) {
    Component::Bind(binder);
    FIELD(l_themes);
    FIELD(l_chars);
    FIELD(l_ytEntries);
    FIELD(l_bundle);
    FIELD(tex_US);
    FIELD(tex_UK);
    // A sprite list is stored as a single path under its own name, so it is bound through
    // SpriteList::Bind(), which takes that name.
    l_spr_flaskA.Bind("l_spr_flaskA", binder);
    l_spr_flaskB.Bind("l_spr_flaskB", binder);
    l_spr_flaskC.Bind("l_spr_flaskC", binder);
    l_spr_rocket.Bind("l_spr_rocket", binder);
    l_spr_rocket_big.Bind("l_spr_rocket_big", binder);
    L_spr_LevelMode.Bind("L_spr_LevelMode", binder);
    L_spr_LevelMode_IceBlock.Bind("L_spr_LevelMode_IceBlock", binder);
}

// Searches the list in order and compares the field chosen by the member pointer. With the entries
// "US" and "UK", the key "FR" gives the entry "US". The replacement is logged in development
// builds only, so elsewhere a wrong key shows up just as the first entry's pictures.
template <class Entry, class Key>
const Entry* ResourceController::GetDicValue(const std::vector<Entry>& entries, const Key& key, Key Entry::* keyOf) {
    if (!Ensure(!entries.empty(), "dic count is 0")) return nullptr;
    const auto found = std::ranges::find(entries, key, keyOf);
    if (found != entries.end()) return &*found;
    if (Build::IsDevelopment()) Log::Error("no key:{},use:{}", key, entries.front().*keyOf);
    return &entries.front();
}

// --- themes

const ThemeEntry* ResourceController::GetThemeEntry(std::string_view theme) const {
    return GetDicValue(l_themes, std::string(theme), &ThemeEntry::s_ID);
}

const Sprite* ResourceController::GetTileSprite(std::string_view theme, int lvl) const {
    // Handled before the list is used, because GetListItem() would turn level 0 into the picture
    // of level 1 and log an error.
    if (lvl < 1) return GetTileBaseSprite(theme);
    const ThemeEntry* entry = GetThemeEntry(ThemeOrDefault(theme));
    // Level 1 is index 0. If a theme has three tiles, level 5 asks for index 4 and gets index 2,
    // the last tile.
    return entry ? GetListItem(entry->l_tile.Get(), lvl - 1) : nullptr;
}

const Sprite* ResourceController::GetTileBaseSprite(std::string_view theme) const {
    const ThemeEntry* entry = GetThemeEntry(ThemeOrDefault(theme));
    if (!entry) return nullptr;
    // A random number is drawn only if the theme has a second picture. Repeated calls may then
    // give different pictures, so a caller that needs a stable cell must keep the result.
    const bool isSecond = !entry->tile_empty2.empty() && Random::Effects().Value() >= 0.5f;
    return Find(isSecond ? entry->tile_empty2 : entry->tile_empty);
}

const Sprite* ResourceController::GetBuildingSprite(std::string_view theme, int lvl) const {
    const ThemeEntry* entry = GetThemeEntry(ThemeOrDefault(theme));
    // There is no special case for an empty cell here: level 0 becomes index -1, which gives the
    // first building and a log line.
    return entry ? GetListItem(entry->l_building.Get(), lvl - 1) : nullptr;
}

const Sprite* ResourceController::GetBuildingLightSprite(std::string_view theme, int lvl) const {
    const ThemeEntry* entry = GetThemeEntry(ThemeOrDefault(theme));
    return entry ? GetListItem(entry->l_light.Get(), lvl - 1) : nullptr;
}

const Sprite* ResourceController::GetSilhouetteSprite(std::string_view theme, int lvl) const {
    const ThemeEntry* entry = GetThemeEntry(ThemeOrDefault(theme));
    return entry ? GetListItem(entry->l_silhouette.Get(), lvl - 1) : nullptr;
}

std::string ResourceController::GetThemeText(std::string_view theme, std::string_view end) {
    // "HK" has the key part "qx", so its description is looked up as "theme_qx_desc". Other themes
    // get their key part from Country::KeyOf().
    return Texts::Get(fmt::format("theme_{}{}", theme == "HK" ? "qx" : Country::KeyOf(theme), end));
}

std::string ResourceController::GetFlagName(std::string_view theme) { return "themeflag_" + Country::KeyOf(theme); }

std::string ResourceController::GetBuildingText(std::string_view kind, std::string_view theme, int lvl) {
    const std::string key = fmt::format("building_{}_{}_{}", kind, lvl, Country::KeyOf(theme));
    // A missing text is a normal result here, so the key is tested first and the caller gets an
    // empty string.
    return Texts::Has(key) ? Texts::Get(key) : std::string();
}

const Sprite* ResourceController::GetStarSprite(std::string_view theme) const {
    const ThemeEntry* entry = GetThemeEntry(ThemeOrDefault(theme));
    return entry ? Find(entry->spr_star) : nullptr;
}

const Sprite* ResourceController::GetMapShadow(std::string_view theme) const {
    const ThemeEntry* entry = GetThemeEntry(ThemeOrDefault(theme));
    return entry ? Find(entry->spr_shadow) : nullptr;
}

const Sprite* ResourceController::GetStoneSprite(std::string_view theme, int belong) const {
    constexpr int NOBODYS_INDEX = 4;
    const ThemeEntry* entry = GetThemeEntry(theme);
    // Owners 1 to 4 use the indices 0 to 3, and the stone without owner follows at index 4. Owner
    // 3 therefore gets index 2.
    return entry ? GetListItem(entry->l_spr_stone.Get(), belong == -1 ? NOBODYS_INDEX : belong - 1) : nullptr;
}

const Sprite* ResourceController::GetBombSprite(std::string_view theme, int bID) const {
    const ThemeEntry* entry = GetThemeEntry(theme);
    // The converted number is treated as counting from 1, so 1 is subtracted for the list.
    return entry ? GetListItem(entry->l_spr_bomb.Get(), GameUtilsBase::Bomb2Index(bID) - 1) : nullptr;
}

const Sprite* ResourceController::GetIndicatorHighlight(std::string_view theme, int index) const {
    const ThemeEntry* entry = GetThemeEntry(theme);
    // The index is passed on unchanged, so it counts from 0, unlike levels and owners.
    return entry ? GetListItem(entry->l_spr_indicator_highlight.Get(), index) : nullptr;
}

const Sprite* ResourceController::GetIndicatorTag(std::string_view theme, int index) const {
    const ThemeEntry* entry = GetThemeEntry(theme);
    return entry ? GetListItem(entry->l_spr_indicator_tag.Get(), index) : nullptr;
}

Colour ResourceController::GetGemTrailColor(std::string_view theme) const {
    const ThemeEntry* entry = GetThemeEntry(theme);
    return entry ? entry->color_gem_trail : Colour();
}

const Sprite* ResourceController::GetBuildingLightSpriteLevelMode() const {
    // The light has no table entry of its own. It is taken by name from the atlas of the first
    // level sprite, so an empty list leaves no atlas to search.
    const std::vector<const Sprite*>& sprites = L_spr_LevelMode.Get();
    return sprites.empty() ? nullptr : sprites.front()->m_atlas->Get("tile_buildingLight_roadblockLight");
}

// --- characters

TexturePtr ResourceController::FindCharPicture(std::string_view id, std::string_view sID, Skins skins) const {
    // Must come first: GetDicValue() returns null for an empty list, and its result is
    // dereferenced below.
    if (l_chars.empty()) return Texture::White();
    // Skips the leading letter, so "c12" gives 12. The minimum keeps substr() in range for an
    // empty id. Text without a number gives 0, and if no entry has that number, the first
    // character is used.
    const int number = Parse::Int(id.substr(std::min<size_t>(id.size(), 1))).value_or(0);
    // The skin "s1_2" becomes index 1 and selects the second name in the list chosen by the member
    // pointer.
    return GetCharPicture(GetListItem(GetDicValue(l_chars, number, &CharEntry::i_ID)->*skins, ConvertSID2Index(sID)));
}

TexturePtr ResourceController::GetCharPicture(const std::string& name) const {
    // The index operator adds an empty entry for a new name. For such an entry, or one whose
    // picture has been freed, lock() returns null and the picture is loaded from its file.
    if (TexturePtr shown = d_charPictures[name].lock()) return shown;
    const std::string path = "characters/" + name;
    const auto file = Resources::FindFile(path + ".png");
    const TexturePtr picture = file ? Texture::FromFile(path, file->string(), {.f_pixelsPerUnit = 2}) : nullptr;
    if (!Ensure(picture, "resources: no picture '{}'", path)) return Texture::White();
    // Only a weak pointer is stored, so the picture is freed with its last user. A failed load
    // isn't remembered, and the next request searches for the file again.
    d_charPictures[name] = picture;
    return picture;
}

TexturePtr ResourceController::GetCharBasicImage(std::string_view id, std::string_view sID) const {
    return FindCharPicture(id, sID, &CharEntry::l_basic);
}
TexturePtr ResourceController::GetCharSkinImage(std::string_view id, std::string_view sID) const {
    return FindCharPicture(id, sID, &CharEntry::l_full);
}
TexturePtr ResourceController::GetCharIcon(std::string_view id, std::string_view sID) const {
    return FindCharPicture(id, sID, &CharEntry::l_small);
}
TexturePtr ResourceController::GetCharCircleIcon(std::string_view id, std::string_view sID) const {
    return FindCharPicture(id, sID, &CharEntry::l_circle);
}

int ResourceController::ConvertSID2Index(std::string_view sid) {
    if (sid.empty()) return 0;
    const bool isDigit = sid.back() >= '0' && sid.back() <= '9';
    // "s1_2" ends in '2' and gives 1. A final '0' gives -1, which GetListItem() changes to 0 with
    // a log line.
    return Ensure(isDigit, "wrong sid:{},use 0", sid) ? sid.back() - '1' : 0;
}

std::string ResourceController::GetCharName(std::string_view id, std::string_view sID) const {
    const int number = Parse::Int(id.substr(std::min<size_t>(id.size(), 1))).value_or(0);
    const std::string_view skin = sID.empty() ? "1" : sID.substr(sID.size() - 1);
    // "c2" without a skin gives the key "char_us_2_skin_1", and "c7" with "s7_2" gives
    // "char_ru_7_skin_2". Numbers below 5 use "us", the others "ru".
    return Texts::Get(
        fmt::format("char_{}_{}_skin_{}", number < 5 ? "us" : "ru", id.substr(id.empty() ? 0 : id.size() - 1), skin));
}

// --- editions, videos, bundles

TexturePtr ResourceController::GetGameIcon(std::string_view id) const {
    // Each id other than "VeldariaUK" gets the US icon.
    return PictureOf(id == "VeldariaUK" ? tex_UK : tex_US);
}

std::string ResourceController::GetYTID(std::string_view cID, int index) const {
    for (const YTEntry& video : l_ytEntries) {
        if (video.s_cID == cID && video.i_index == index) return video.s_ytID;
    }
    return {};
}

const IAPBundleEntry* ResourceController::GetBundle(std::string_view ID) const {
    // Unlike GetDicValue(), this doesn't fall back to the first entry, so the caller must check
    // for null.
    const auto found = std::ranges::find(l_bundle, ID, &IAPBundleEntry::ID);
    return found == l_bundle.end() ? nullptr : &*found;
}
