// What the way of a packet to its listener costs beside the parsing of its body, and what 10,000 a second do to a frame.
#include <benchmark/benchmark.h>

#include <chrono>

#include "app/net/commands/staff.h"
#include "app/net/msg_center.h"
#include "app/net/packet.h"
#include "app/system/log.h"
#include "proto/game_cmd.pb.h"
#include "stage/files.h"
#include "stage/loop.h"

namespace {

// Returns the seconds of all the calls together, so callers divide by their own count.
// steady_clock doesn't jump if the system time is set meanwhile.
double seconds(int times, auto&& what) {
  const auto begin = std::chrono::steady_clock::now();
  for (int i = 0; i < times; ++i) what();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
}

std::string employee() {
  LogicMsg_pb::EmployeeInfo changed;
  changed.set_id(10017);
  changed.set_level(12);
  changed.set_energy(80);
  return changed.SerializeAsString();
}

std::string packed(std::string_view body) {
  std::string bytes;
  // Three numbers stand in front of the body: the command, the body's length in bytes, and 0. The
  // list needs one type, hence the casts to size_t; each number is then narrowed to 32 bits.
  for (const size_t number : {size_t(EMPLOYEE_CHANGE_NOTIFY), body.size(), size_t(0)}) packet::append(bytes, uint32_t(number));
  return bytes.append(body);
}

// At most 2, the log line left out.
void packetToParsing(benchmark::State& state) {
  stage::addPath("res");
  const auto log = std::exchange(stage::onLog, [](std::string_view) {});
  const auto body = employee(), bytes = packed(body);
  MsgCenter net;
  int heard = 0;
  net.addListen(EMPLOYEE_CHANGE_NOTIFY, &net, [&](int, std::string_view, int) { ++heard; });
  double packets = 0, lines = 0, parsing = 0;
  // The three are timed by turns within one iteration, so that a slow spell of the machine falls
  // on all of them rather than on one.
  for (auto _ : state) {
    packets += seconds(10000, [&] { net.onData(bytes); });
    lines +=
        seconds(10000, [&] { printft("--- receive message: cmd={} len={} error_code={} {}", heard, body.size(), 0, GameCmd_Name(EMPLOYEE_CHANGE_NOTIFY)); });
    parsing += seconds(10000, [&] {
      LogicMsg_pb::EmployeeInfo changed;
      benchmark::DoNotOptimize(changed.ParseFromArray(body.data(), int(body.size())));
    });
  }
  stage::onLog = log;
  state.counters["ratio"] = (packets - lines) / parsing;
  // Each iteration sends 10,000 packets, so seconds per iteration times 1e9 / 1e4 give nanoseconds
  // a packet: 0.1 s over 50 iterations is 200 ns.
  state.counters["packet_ns"] = packets / double(state.iterations()) * 1e5;
}
BENCHMARK(packetToParsing)->Iterations(50);

// Milliseconds of a frame at 60 frames a second, each packet parsed by its listener; at most 2.
void frameWithPackets(benchmark::State& state) {
  const auto log = std::exchange(stage::onLog, [](std::string_view) {});
  std::string bytes;
  // Whole-number division: 166 packets, joined into one string and handed over by a single onData.
  for (int i = 0; i < 10000 / 60; ++i) bytes += packed(employee());
  MsgCenter net;
  net.addListen(EMPLOYEE_CHANGE_NOTIFY, &net, [&](int, std::string_view body, int error) {
    LogicMsg_pb::EmployeeInfo changed;
    benchmark::DoNotOptimize(readAnswer(changed, body, error));
  });
  double spent = 0;
  for (auto _ : state) {
    spent += seconds(1, [&] {
      net.onData(bytes);
      stage::step(1 / 60.);
    });
  }
  stage::onLog = log;
  state.counters["ms"] = spent / double(state.iterations()) * 1000;
}
BENCHMARK(frameWithPackets);

}  // namespace
