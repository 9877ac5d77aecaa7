// The everyday kinds of nodes: panel, sprite, label, button. Lists, bars, edit boxes, figures have headers of their own.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "stage/canvas.h"
#include "stage/node.h"
#include "stage/text.h"

namespace stage {

// A plain rectangle of one colour; with no colour it only holds others, clips them or takes touches.
class Panel : public Node {
 public:
  explicit Panel(Color fill = {0, 0, 0, 0}) : fill_(fill) {}
  void setFill(Color fill) { fill_ = fill; }
  Color fill() const { return fill_; }
  Ref<Node> clone() const override;

 protected:
  void draw(Canvas&) override;

 private:
  Color fill_;
};

// A picture: a frame of a sheet ("#ui/star") or a file. With a cap it fills the size it is given, as a nine-slice; without one it
// keeps its proportions, and stands in the middle of it.
class Sprite : public Node {
 public:
  Sprite() = default;
  explicit Sprite(std::string_view picture) { setPicture(picture); }
  explicit Sprite(const Frame& frame) { setFrame(frame); }
  void setPicture(std::string_view name);  // "" shows nothing
  void setFrame(const Frame& frame);
  void setSize(Size) override;  // stays, whatever it shows later; until then it is as large as its picture
  const std::string& picture() const { return name_; }
  const Frame& frame() const { return frame_; }
  void setGrey(bool on);
  bool isGrey() const { return grey_; }
  Ref<Node> clone() const override;

 protected:
  void draw(Canvas&) override;

 private:
  Frame shown_, frame_;
  std::string name_;
  bool grey_ = false, sized_ = false;
};

// Text. Without a size of its own it is as large as its text; with one it wraps into the width, or, on one line, shrinks to fit.
class Label : public Node {
 public:
  Label() = default;
  explicit Label(std::string_view text, float size = 24, Color color = {255, 255, 255, 255});
  void setText(std::string_view text);  // the same text again costs nothing
  void setRuns(std::vector<Run> runs, float width = 0);
  const std::string& text() const { return look_.text; }
  void setFont(float size);
  float font() const { return look_.size; }
  void setTextColor(Color color);
  Color textColor() const { return look_.color; }
  void setOutline(Outline outline);
  Outline outline() const { return look_.outline; }
  void setInk(std::optional<Color> ink);  // while there is one, all letters have it, and no outline
  void setShadow(Point away, Color color);
  void setAlign(Align across, Align up = Align::middle);
  Align align() const { return across_; }
  void setSize(Size) override;  // fixes the box
  void fitText();               // gives the box back to the text
  void setLines(int most);      // 1: shrinks instead of wrapping; 0: as many as it takes
  bool fixed() const { return fixed_; }
  const Text& laid() const;      // where everything stands, measured before it is drawn
  float written() const;         // the size of its letters: smaller than the font's where the box is too small
  int runAt(Point local) const;  // the id of the run there, or 0
  Ref<Node> clone() const override;

 protected:
  void draw(Canvas&) override;

 private:
  struct Drawn {  // all that its letters' corners and colours depend on
    Matrix place;
    Shade shade;
    float low, scale;  // of the canvas
    bool operator==(const Drawn&) const = default;
  };
  void changed();
  void draw(Canvas&, const Text&) const;
  Point corner() const;
  Run look_;  // with the text, also that of all runs
  std::vector<Run> runs_;
  mutable Text laid_;
  mutable float shrink_ = 1, written_ = 0;
  mutable bool stale_ = true;
  mutable Drawn drawn_{};
  Canvas::Record record_;
  Align across_ = Align::middle, up_ = Align::middle;
  bool fixed_ = false;
  float wrap_ = 0;
  int lines_ = 0;
  std::optional<Color> ink_;
  Point shadow_;
  Color shadow_color_{0, 0, 0, 0};
};

// A picture to press, with a title. What a press looks and sounds like is up to the listener.
class Button : public Node {
 public:
  Button();
  explicit Button(std::string_view picture, std::string_view title = "");
  void setPicture(std::string_view normal, std::string_view pressed = "", std::string_view off = "");
  void setTitle(std::string_view title);
  const std::string& title() const { return title_->text(); }
  Label& label() { return *title_; }
  Sprite& face() { return *face_; }
  void setEnabled(bool on);  // off: grey, and takes no touches
  bool enabled() const { return enabled_; }
  void setGrey(bool on);  // not now, but a tap may tell why
  bool isGrey() const { return grey_ || !enabled_ || (!off_.empty() && normal_ == off_); }
  void setPressed(bool on);  // also for a tab or a tick that is on
  bool pressed() const { return pressed_; }
  void setPressedTitle(Color color);  // of the title then, without an outline
  void setSize(Size) override;
  Ref<Node> clone() const override;

 protected:
  bool hit(Point local) const override { return reach().holds(local); }
  Rect reach() const override;  // a small picture takes touches from 72 points around
  void attached() override { ink(); }

 private:
  void show();
  void ink();  // the letters of a grey one
  Ref<Sprite> face_;
  Ref<Label> title_;
  std::string normal_, pressed_picture_, off_;
  bool enabled_ = true, pressed_ = false, grey_ = false;
  struct Look {
    Color color;
    Outline outline;
  };
  std::optional<Look> normal_title_;  // while the pressed one shows
  std::optional<Color> pressed_title_;
};

// A picture that is as wide as its text needs: ribbons, bubbles, tags.
class Plaque : public Sprite {
 public:
  explicit Plaque(std::string_view picture = "", std::string_view text = "");
  void setText(std::string_view text) {
    label_->setText(text);
    fit();
  }
  Label& label() { return *label_; }
  void setRoom(Size around);  // left and right, above and below together; 0: the text doesn't change that side
  void setSize(Size least) override;
  Ref<Node> clone() const override;

 protected:
  void draw(Canvas&) override;

 private:
  void fit();
  Ref<Label> label_;
  Size least_, seen_, around_{40, 0};
};

}  // namespace stage
