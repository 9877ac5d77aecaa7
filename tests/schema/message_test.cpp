/*
 * Checks the helpers that handle protobuf messages whose type is known only at run time. A change
 * is merged into a stored message, then messages are created, constants looked up and fields read,
 * all by name. What isn't found comes back as nullptr, nullopt or an empty Value, not as an
 * exception.
 */
#include "app/net/message.h"

#include <gtest/gtest.h>

#include "proto/player.pb.h"
#include "proto/studio.pb.h"

TEST(Merge, TakesWhatHasComeAndNothingElse) {
  LogicMsg_pb::PlayerFlag stored, change;
  stored.set_event_id(12);
  stored.set_energy(80);
  // An explicit zero is still a set field, so it must overwrite the 12, while the energy, which
  // was never set in the change, stays.
  change.set_event_id(0);
  message::merge(stored, change);
  EXPECT_TRUE(stored.has_event_id());
  EXPECT_EQ(stored.event_id(), 0);
  EXPECT_EQ(stored.energy(), 80);
}

TEST(Merge, AListReplacesTheStoredOne) {
  LogicMsg_pb::CompanyInfo stored, change;
  stored.mutable_id_employees()->add_array(10001);
  stored.mutable_id_employees()->add_array(10002);
  stored.mutable_attrs()->set_attr1(5);
  stored.mutable_attrs()->set_attr2(6);
  change.mutable_id_employees()->add_array(10003);
  change.mutable_attrs()->set_attr2(7);
  message::merge(stored, change);
  ASSERT_EQ(stored.id_employees().array_size(), 1);
  EXPECT_EQ(stored.id_employees().array(0), 10003);
  EXPECT_EQ(stored.attrs().attr1(), 5);
  EXPECT_EQ(stored.attrs().attr2(), 7);

  // The wrapper around the list is still set, so an empty list inside it counts as news.
  change.mutable_id_employees()->clear_array();  // all have left their seats
  message::merge(stored, change);
  EXPECT_EQ(stored.id_employees().array_size(), 0);

  LogicMsg_pb::CompanyInfoList studios, none;
  studios.add_list()->set_no(1);
  message::merge(studios, none);
  EXPECT_EQ(studios.list_size(), 0);
}

TEST(Merge, FieldsOfANewerServerDoNotPileUp) {
  LogicMsg_pb::PlayerInfo stored, change;
  // Protobuf's own MergeFrom appends unknown fields, so three merges would keep three copies.
  // ByteSizeLong counts them too, hence zero proves that none was kept.
  change.GetReflection()->MutableUnknownFields(&change)->AddLengthDelimited(999, "new");
  for (int i = 0; i < 3; ++i) message::merge(stored, change);
  EXPECT_EQ(stored.ByteSizeLong(), 0u);
}

TEST(ByName, FindsMessagesMembersAndFields) {
  EXPECT_EQ(message::create("WalkMap")->GetTypeName(), "client_msg.WalkMap");
  EXPECT_EQ(message::create("NoSuchThing"), nullptr);

  EXPECT_EQ(message::member("LogicMsg_pb", std::string("GAME_MODULE_") + "NOTICE"), 8);
  EXPECT_EQ(message::member("LogicMsg_pb", "GAME_MODULE_NOWHERE"), std::nullopt);
  EXPECT_EQ(message::member("Base_pb", "TALENT_TYPE_ALL_ATTR"), 74);
  EXPECT_EQ(message::member("GameError_pb", "ERROR_WORLD_TASK_SUB_FINISH"), 1241);

  LogicMsg_pb::CompanyInfo studio;
  studio.set_no(3);
  studio.set_dev_point_set("1,2,3,4,5,6");
  studio.mutable_attrs()->set_attr1(2.5);
  using message::Value;
  EXPECT_EQ(message::read(studio, "no"), Value(int64_t(3)));
  EXPECT_EQ(message::read(studio, "dev_point_set"), Value(std::string("1,2,3,4,5,6")));
  EXPECT_EQ(message::read(studio, "attrs.attr1"), Value(2.5));
  EXPECT_EQ(message::read(studio, "attrs.attr2"), Value(0.0));
  EXPECT_EQ(message::read(studio, "attrs"), Value(&studio.attrs()));
  // These paths are empty, unknown, step into a number, end in a list or end in a dot.
  for (const char* path : {"", "nothing", "no.more", "attrs.attr9", "id_employees.array", "attrs."}) EXPECT_EQ(message::read(studio, path), Value()) << path;
}
