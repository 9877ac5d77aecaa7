/*
 * Dresses a ready layout as a question: it hides the picture and the price parts of the second
 * button, starts the speaker's figure, and fills in title, text and both answers.
 */
#include "app/component/question.h"

#include "app/component/even_lines.h"
#include "app/component/rich_text.h"
#include "app/component/tone.h"
#include "app/helper/armature.h"

using namespace stage;

void showQuestion(Node& window, const Question& question) {
  const auto text = [&](std::string_view name, std::string_view words) { setRich(*window.child<Label>(name), words); };
  const auto yes = window.child<Button>("btn2");
  window.child("bg/img")->setVisible(false);
  for (const char* priced : {"name", "strip", "text1"}) yes->child(priced)->setVisible(false);
  helper::armature::createHalf(question.who, *window.child("bg/who"))->play(0);
  // Must come before the caption below: setRich() reads font, colour and outline from the label as
  // they are at that moment.
  yes->label().setFont(32);
  setTone(*yes, question.tone);
  text("title", question.title);
  setEven(*window.child<Label>("bg/text"), question.text);
  text("btn1/name", question.no);
  setRich(yes->label(), question.yes);
}
