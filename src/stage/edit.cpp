/*
 * A box for one line of text, with a cursor, a hint and optional dots or pictures in place of
 * letters. While it is open it listens to typing, composing, keys and touches; close() takes all
 * four listeners off again. Typing and deleting change a decoded copy of the text, which put()
 * stores, shows and tells of. The cursor is an index in letters, not bytes, and draw() works out
 * from it how far a long line has to move.
 */
#include "stage/edit.h"

#include <SDL2/SDL.h>

#include "stage/fingers.h"
#include "stage/scene.h"

namespace stage {

namespace {
constexpr float edge = 12;  // between the box and its line
constexpr float slack = 3;  // of the line on either side, for the cursor
Weak<Edit> typing;          // the box that was opened last
}  // namespace

Edit::Edit()
    : line_(make<Node>()),
      label_(make<Label>("", 26.f, Color{77, 42, 16, 255})),
      hint_label_(make<Label>("", 26.f, Color{136, 110, 82, 255})),
      cursor_(make<Panel>(Color{77, 42, 16, 255})) {
  line_->setClipping(true);
  label_->setAlign(Align::left);
  cursor_->setVisible(false);
  // clone() finds the parts by these names.
  line_->setName("line");
  label_->setName("text");
  hint_label_->setName("hint");
  cursor_->setName("cursor");
  add(line_);
  for (const Ref<Node>& part : {Ref<Node>(hint_label_), Ref<Node>(label_), Ref<Node>(cursor_)}) line_->add(part);
  onTouch([this](Node&, const Touch& touch) {
    if (touch.phase != Touch::ended) return;
    if (!open_) return open();  // a first tap means the whole, so he writes on behind it; the next one means a letter
    const float x = label_->toLocal(touch.at).x;
    const size_t count = shown().size();
    // Stops at the first letter whose middle isn't left of the touch. With letters 10 wide, a
    // touch at 14 passes the middle at 5 but not the one at 15, so the cursor goes behind the
    // first letter.
    for (at_ = 0; at_ < count && (width(at_) + width(at_ + 1)) / 2 < x;) ++at_;
  });
}

std::u32string Edit::shown() const {
  auto letters = decode(text_);
  // One dot for each letter, so that at_ means the same place in the dots and in the text.
  if (password_) letters.assign(letters.size(), U'•');
  return letters;
}
float Edit::width(size_t letters) const {
  const auto first = shown().substr(0, letters);
  return pictures_ ? measure(runs(first)).w : measure(encode(first), label_->font()).w;
}
std::vector<Run> Edit::runs(std::u32string_view letters) const {
  std::vector<Run> made;
  for (const char32_t letter : letters) {
    const Frame picture = pictures_(letter);
    // A picture has a run to itself, and text after it starts a new one: "ab", a picture and "c"
    // make three runs.
    if (picture || made.empty() || made.back().picture) made.push_back({.color = label_->textColor(), .size = label_->font(), .picture = picture});
    if (!picture) made.back().text += encode({&letter, 1});
  }
  return made;
}

void Edit::show() {
  auto letters = shown();
  // Text still being composed is shown at the cursor but isn't part of text_.
  letters.insert(std::min(at_, letters.size()), decode(composing_));
  pictures_ ? label_->setRuns(runs(letters)) : label_->setText(encode(letters));
  hint_label_->setVisible(letters.empty() && !open_);
  hint_label_->setText(hint_);
}

void Edit::tell(Event event) {
  const Ref<Node> keep(this);
  if (const auto listener = event_) guarded("edit", listener, *this, event);
}

void Edit::setText(std::string_view text) {
  // Text set from here isn't told as `changed`; put() does that for typing and deleting.
  text_ = text;
  at_ = decode(text_).size();
  show();
}
void Edit::setHint(std::string_view text) {
  hint_ = text;
  show();
}
void Edit::setPictures(std::function<Frame(char32_t)> of) {
  pictures_ = std::move(of);
  show();
}
void Edit::setPassword(bool on) {
  password_ = on;
  show();
}

void Edit::open() {
  if (const auto other = typing.lock(); other && !open_ && onStage()) other->close();  // its listener may open or remove this one
  if (open_ || !onStage()) return;
  open_ = true;
  typing = Weak<Edit>(this);
  at_ = decode(text_).size();
  show();
  typed_ = typed.add([this](const std::string& text) { type(text); });
  composed_ = composed.add([this](const std::string& text) {
    composing_ = text;
    show();
  });
  keys_ = typedKeys.add([this](int code) { key(code); });
  touches_ = touches.add([this](const Touch& touch) {
    if (touch.phase == Touch::began && touchedAt(touch.at) != this) close();
  });
  const Rect place = worldBox();
  const float k = view().scale;
  // SDL counts from the top: with a view 600 high, a scale of 2 and the box's top at 500, y is
  // 200.
  const SDL_Rect rect{int(place.x * k), int((view().size.h - place.top()) * k), int(place.w * k), int(place.h * k)};
  SDL_SetTextInputRect(&rect);
  SDL_StartTextInput();
  // Written as stage::show because the plain name would find Edit::show().
  cursor_->run(stage::show().then(wait(0.5f)).then(hide()).then(wait(0.4f)).forever());
  tell(opened);
}

void Edit::close() {
  if (!open_) return;
  // Cleared first, so that a second close() from a listener returns at once. `closed` is told
  // last, when the box can be opened again.
  open_ = false;
  typed.remove(typed_);
  composed.remove(composed_);
  typedKeys.remove(keys_);
  touches.remove(touches_);
  SDL_StopTextInput();
  composing_.clear();
  cursor_->stop();
  cursor_->setVisible(false);
  show();
  tell(closed);
}

void Edit::put(std::u32string letters) {
  text_ = encode(letters);
  show();
  tell(changed);
}

void Edit::type(std::string_view text) {
  composing_.clear();
  auto letters = decode(text_);
  const size_t before = letters.size();
  at_ = std::min(at_, before);
  for (const char32_t letter : decode(text)) {
    // Control characters are left out, line breaks among them, so pasted lines run together. A
    // refused letter is skipped, while a full box ends the loop; a most_ of 0 sets no limit.
    if (letter < 32 || letter == 127 || (allowed_ && !allowed_(letter))) continue;
    if (most_ && letters.size() >= most_) break;
    letters.insert(at_++, 1, letter);
  }
  // Letters are only added above, so an equal length means that nothing was taken.
  if (letters.size() != before)
    put(std::move(letters));
  else
    show();
}

void Edit::key(int code) {
  auto letters = decode(text_);
  at_ = std::min(at_, letters.size());
  switch (code) {
    case SDLK_BACKSPACE:
      if (!composing_.empty() || at_ == 0) return;  // the input method takes it
      letters.erase(--at_, 1);
      return put(std::move(letters));
    case SDLK_DELETE:
      if (at_ == letters.size()) return;
      letters.erase(at_, 1);
      return put(std::move(letters));
    // The comparison counts as 0 or 1, which stops the cursor at either end. Nothing has to be
    // shown anew, as draw() reads at_ itself.
    case SDLK_LEFT: at_ -= at_ > 0; break;
    case SDLK_RIGHT: at_ += at_ < letters.size(); break;
    case SDLK_HOME: at_ = 0; break;
    case SDLK_END: at_ = letters.size(); break;
    case SDLK_RETURN:
    case SDLK_KP_ENTER: {
      // tell() holds the box only until it returns, and close() still needs it if the listener let
      // go of it.
      const Ref<Node> keep(this);
      tell(confirmed);
      return close();
    }
    case SDLK_ESCAPE: return close();
    case SDLK_PASTE:
      if (char* text = SDL_GetClipboardText()) {
        type(text);
        SDL_free(text);
      }
      break;
    default: break;
  }
}

// Short lines stand as the label is aligned; a long one moves so that the cursor is seen.
void Edit::draw(Canvas&) {
  const float room = size().w - 2 * edge, middle = size().h / 2;
  line_->setSize({room + 2 * slack, size().h});
  line_->setPosition(centre());
  // The left end of a text in line_: with a room of 100 and a width of 40, aligned to the middle,
  // it is 3 + 60 * 0.5 = 33.
  const auto start = [&](float width) {
    return slack + std::max(0.f, room - width) * (label_->align() == Align::left ? 0 : label_->align() == Align::middle ? 0.5f : 1);
  };
  hint_label_->setFont(label_->font());
  hint_label_->setPosition(start(hint_label_->size().w) + hint_label_->size().w / 2, middle);
  // A closed box counts its cursor as 0, so a long text shows its beginning.
  const float all = label_->size().w, cursor = open_ ? width(at_) + (composing_.empty() ? 0 : measure(composing_, label_->font()).w) : 0;
  // With a room of 100, a text of 160 and the cursor at 130, the text moves left by 30, which puts
  // the cursor at the right end of the room.
  const float x = start(all) - std::clamp(cursor - room, 0.f, std::max(0.f, all - room));
  label_->setPosition(x + all / 2, middle);
  cursor_->setSize({2.5f, label_->font() * 1.1f});
  cursor_->setPosition((text_.empty() && composing_.empty() ? start(0) : x + cursor) + 1, middle);
}

Ref<Node> Edit::clone() const {
  auto made = make<Edit>();
  copyTo(*made);
  // The line comes first, as the other parts are looked up through it.
  made->line_ = made->child<Node>("line");
  made->label_ = made->line_->child<Label>("text");
  made->hint_label_ = made->line_->child<Label>("hint");
  made->cursor_ = made->line_->child<Panel>("cursor");
  // The box being copied may be open with its cursor blinking, but nobody has opened the copy.
  made->cursor_->setVisible(false);
  made->text_ = text_;
  made->hint_ = hint_;
  made->password_ = password_;
  made->most_ = most_;
  made->allowed_ = allowed_;
  made->pictures_ = pictures_;
  made->show();
  return made;
}

}  // namespace stage
