#include "engine/input/SystemKeyboard.h"

#include "engine/input/Input.h"
#include "engine/platform/SdlVersion.h"

#include <SDL.h>

#include <array>

namespace {

// --- the typed character

bool b_isTextInput = false;
Uint32 u_characterEvent = 0;  // follows the event of its key; `code` is the character

bool HasCharacter(SDL_Keycode code) {
    const bool isOnPad = code >= SDLK_KP_DIVIDE && code <= SDLK_KP_PERIOD;
    return isOnPad || (code >= SDLK_SPACE && !(code & SDLK_SCANCODE_MASK));
}

void SwitchTextInput(bool on) {
    if (on)
        SDL_StartTextInput();
    else
        SDL_StopTextInput();
}

// Text input is off outside text fields, because an input method would take the game's keys. SDL asks the input method
// first, then reports the key, then its character. So this switches text input on for the character alone.
void RequestCharacter(bool on) {
    if (!b_isTextInput) SDL_EventState(SDL_TEXTINPUT, on ? SDL_ENABLE : SDL_DISABLE);
}

// SDL 3 only reports characters if text input was on before the key. So it is on while Shift is held; without it, the
// key's code is its character.
void FollowShift(const SDL_KeyboardEvent& event) {
    const bool isShift = event.keysym.sym == SDLK_LSHIFT || event.keysym.sym == SDLK_RSHIFT;
    if (isShift && !b_isTextInput) SwitchTextInput(event.state == SDL_PRESSED);
}

int SDLCALL ReadCharacter(void* /*data*/, SDL_Event* event) {
    static const bool isSdl3 = IsSdl3();
    const bool isKey = event->type == SDL_KEYDOWN || event->type == SDL_KEYUP;
    if (isKey && isSdl3)
        FollowShift(event->key);
    else if (isKey)
        RequestCharacter(event->type == SDL_KEYDOWN && HasCharacter(event->key.keysym.sym));
    if (event->type != SDL_TEXTINPUT) return 0;
    // An event of its own, because switching text input off removes the waiting ones.
    SDL_Event character{};
    character.type = u_characterEvent;
    if (std::string_view(event->text.text).size() == 1) character.user.code = event->text.text[0];  // ASCII
    SDL_PeepEvents(&character, 1, SDL_ADDEVENT, 0, 0);
    if (!isSdl3) RequestCharacter(false);
    return 0;
}

// Returns the character that a key has typed; 0: none in ASCII.
char TakeCharacter() {
    SDL_Event next;
    const bool isNext = u_characterEvent != 0 &&
                        SDL_PeepEvents(&next, 1, SDL_PEEKEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT) > 0 &&
                        next.type == u_characterEvent;
    if (!isNext) return '\0';
    SDL_PeepEvents(&next, 1, SDL_GETEVENT, u_characterEvent, u_characterEvent);
    return static_cast<char>(next.user.code);
}

// --- keys

Key Offset(Key first, int distance) { return static_cast<Key>(static_cast<int>(first) + distance); }

Key KeyByCharacter(char typed) {
    if (typed >= 'a' && typed <= 'z') return Offset(Key::A, typed - 'a');
    if (typed >= 'A' && typed <= 'Z') return Offset(Key::A, typed - 'A');
    if (typed >= '0' && typed <= '9') return Offset(Key::Digit0, typed - '0');
    return typed == '+' ? Key::Plus : Key::None;
}

Key KeyByKeycode(SDL_Keycode code) {
    switch (code) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK: return Key::Escape;
        case SDLK_TAB: return Key::Tab;
        case SDLK_SPACE: return Key::Space;
        case SDLK_BACKSPACE: return Key::Backspace;
        case SDLK_DELETE: return Key::Delete;
        case SDLK_HOME: return Key::Home;
        case SDLK_END: return Key::End;
        case SDLK_PAGEUP: return Key::PageUp;
        case SDLK_PAGEDOWN: return Key::PageDown;
        case SDLK_UP: return Key::Up;
        case SDLK_DOWN: return Key::Down;
        case SDLK_LEFT: return Key::Left;
        case SDLK_RIGHT: return Key::Right;
        case SDLK_KP_PLUS: return Key::Plus;
        case SDLK_MINUS:
        case SDLK_KP_MINUS: return Key::Minus;
        case SDLK_EQUALS:
        case SDLK_KP_EQUALS: return Key::Equals;
        case SDLK_LSHIFT:
        case SDLK_RSHIFT: return Key::Shift;
        case SDLK_LCTRL:
        case SDLK_RCTRL: return Key::Control;
        case SDLK_LALT:
        case SDLK_RALT: return Key::Alt;
        default: return code > 0 && code < SDLK_DELETE ? KeyByCharacter(static_cast<char>(code)) : Key::None;
    }
}

// The key's place on an American keyboard, for letters that the layout doesn't have, and digits that need Shift there.
Key KeyByPlace(SDL_Scancode place) {
    const bool isLetter = place >= SDL_SCANCODE_A && place <= SDL_SCANCODE_Z;
    const bool isDigit = place >= SDL_SCANCODE_1 && place <= SDL_SCANCODE_9;
    if (!isLetter && !isDigit) return place == SDL_SCANCODE_0 ? Key::Digit0 : Key::None;
    const char character = isLetter ? static_cast<char>('a' + (place - SDL_SCANCODE_A))
                                    : static_cast<char>('1' + (place - SDL_SCANCODE_1));
    const bool isElsewhere = SDL_GetScancodeFromKey(character) != SDL_SCANCODE_UNKNOWN;
    return isElsewhere ? Key::None : KeyByCharacter(character);
}

// The number pad without NumLock, from 1 to 9, 0 and the decimal point.
constexpr std::array PAD_KEYS{Key::End,  Key::Down, Key::PageDown, Key::Left, Key::None,  Key::Right,
                              Key::Home, Key::Up,   Key::PageUp,   Key::None, Key::Delete};

Key KeyOf(const SDL_Keysym& pressed, char typed) {
    if (const Key key = KeyByCharacter(typed); key != Key::None) return key;
    if (pressed.sym >= SDLK_KP_1 && pressed.sym <= SDLK_KP_PERIOD) {
        const int index = pressed.sym - SDLK_KP_1;
        if (!(pressed.mod & KMOD_NUM)) return PAD_KEYS[static_cast<size_t>(index)];
        return pressed.sym == SDLK_KP_PERIOD ? Key::None : Offset(Key::Digit0, (index + 1) % 10);
    }
    const Key key = KeyByKeycode(pressed.sym);
    return key == Key::None ? KeyByPlace(pressed.scancode) : key;
}

// What each key was when it went down: its character may be another one when it is released.
std::array<Key, SDL_NUM_SCANCODES> l_pressed{};

// --- shortcuts

bool IsPaste(const SDL_Keysym& pressed, Key key) {
    return (key == Key::V && (pressed.mod & KMOD_CTRL) && !(pressed.mod & KMOD_SHIFT)) ||
           (pressed.sym == SDLK_INSERT && (pressed.mod & KMOD_SHIFT));
}

// Players mean another program by Ctrl+H or Alt+1. Developer pages use Ctrl+Shift.
bool IsForeignShortcut(const SDL_Keysym& pressed, Key key) {
    const bool isOwn = (pressed.mod & KMOD_CTRL) && (pressed.mod & KMOD_SHIFT);
    return key >= Key::Digit0 && key <= Key::Z && (pressed.mod & (KMOD_CTRL | KMOD_ALT | KMOD_GUI)) && !isOwn;
}

// As one line: a line break would press Enter.
void Paste() {
    char* copied = SDL_GetClipboardText();
    std::string text = copied ? copied : "";
    SDL_free(copied);
    std::ranges::replace_if(text, [](char letter) { return static_cast<unsigned char>(letter) < ' '; }, ' ');
    Input::Type(text);
}

}  // namespace

void SystemKeyboard::Start() {
    SDL_SetHint("SDL_KEYCODE_OPTIONS", "latin_letters");  // otherwise SDL 3 takes the Czech "+" for "1"
    if (u_characterEvent == 0) u_characterEvent = SDL_RegisterEvents(1);
    SDL_DelEventWatch(ReadCharacter, nullptr);  // of an earlier start
    SDL_AddEventWatch(ReadCharacter, nullptr);
}

void SystemKeyboard::SetTextInput(bool on) {
    b_isTextInput = on;
    if (SDL_WasInit(SDL_INIT_VIDEO)) SwitchTextInput(on);
}

bool SystemKeyboard::IsTextInput() { return b_isTextInput; }

void SystemKeyboard::Handle(const SDL_KeyboardEvent& event) {
    const SDL_Keycode code = event.keysym.sym;
    const bool isDown = event.state == SDL_PRESSED;
    const char typed = isDown ? TakeCharacter() : '\0';
    if (code == SDLK_RETURN || code == SDLK_KP_ENTER) {
        // While an input method is composing, it handles Enter itself.
        if (isDown && !event.repeat && Input::Composition().empty()) Input::Type("\n");
        return;
    }
    if (code == SDLK_BACKSPACE && isDown && Input::Composition().empty()) Input::Type("\b");
    if (event.repeat) return;
    Key& pressed = l_pressed[event.keysym.scancode];
    if (!isDown) return Input::Press(std::exchange(pressed, Key::None), false);
    const Key key = KeyOf(event.keysym, typed);
    if (Input::HasTextFocus() && IsPaste(event.keysym, key)) return Paste();
    if (IsForeignShortcut(event.keysym, key)) return;
    Input::Press(pressed = key, true);
}
