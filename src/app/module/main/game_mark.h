// The review of a finished game: four critics, one after another, then the card with its grade.
#pragma once

#include <array>
#include <functional>

#include "app/system/popup_layer.h"
#include "proto/develop.pb.h"

class GameMark final : public PopupLayer {
 public:
  // `closed` runs in every case, also when another window keeps this one from being shown.
  GameMark(const LogicMsg_pb::DevelopInfo& game, bool is_legend, std::function<void()> closed);

 private:
  void onEnter() override;
  void layoutRevise() override;
  void onPopClose() override;
  void showCard(const LogicMsg_pb::DevelopInfo& game, bool is_legend);
  void showCritics();
  void reveal(int critic);
  void finishReveal();
  stage::Ref<stage::Node> card_, panel_;
  std::array<int, 4> scores_;
  int score_, subject_, type_;
  bool revealed_ = false;
  std::function<void()> closed_;
};

// A new piece of knowledge about a subject and a type, if the last game has brought one.
void tellNewPiece(int subject, int type);
