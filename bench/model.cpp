// What screens read from the model in each frame, with a large company: each read under 100 ns, and without an allocation.
#include <benchmark/benchmark.h>

#include <mutex>

#include "app/app.h"
#include "app/global/company.h"
#include "app/global/employee.h"
#include "app/global/global.h"
#include "app/global/item.h"
#include "app/global/mission.h"
#include "app/global/player.h"
#include "app/global/red.h"
#include "app/global/sale.h"
#include "app/global/zonebuild.h"

extern size_t allocations;  // counted in main.cpp

namespace {

void fill() {
  // Each benchmark calls fill, and the library may run one benchmark several times, but create
  // builds the application in a fixed place and may run only once. The model is renewed instead,
  // so each measurement starts from the same company.
  static std::once_flag created;
  std::call_once(created, ClientApp::create);
  global.renew();
  LogicMsg_pb::ItemInfoList items;
  for (int i = 1; i <= 1000; ++i) {
    auto& item = *items.add_list();
    item.set_id(10000 + i);
    // Whole-number division gives two entries to one item: i = 2 and i = 3 share 20001. aCount
    // asks for 20001 to 20200, and each of these has two entries.
    item.set_item_id(20000 + i / 2);
    item.set_item_num(3);
  }
  global->item.setPageData(0, items);
  LogicMsg_pb::EmployeeInfoList staff;
  for (int i = 1; i <= 200; ++i) {
    auto& one = *staff.add_list();
    one.set_id(30000 + i);
    one.set_employee_id(10 * i + 1);
    one.set_company_no(1);
  }
  global->employee.setEmployeeList(staff);
  LogicMsg_pb::CompanyInfoList studios;
  for (int i = 1; i <= 10; ++i) studios.add_list()->set_no(i);
  global->company.setCompanyList(studios);
  LogicMsg_pb::SaleInfoList sales;
  for (int i = 1; i <= 10; ++i) sales.add_list()->set_id(i);
  global->sale.setSaleList(sales);
  LogicMsg_pb::MissionInfoList missions;
  for (int i = 1; i <= 30; ++i) missions.add_list()->set_mission_id(i);
  global->mission.setAcceptedData(missions);
  LogicMsg_pb::BuildingInfoList buildings;
  for (int i = 1; i <= 15; ++i) buildings.add_list()->set_build_id(i);
  global->zonebuild.setZoneList(buildings);
}

template <class Read>
void measure(benchmark::State& state, Read read) {
  fill();
  // One read before the count is taken, so that whatever a first read builds isn't charged to the
  // loop.
  benchmark::DoNotOptimize(read(1));
  const size_t before = allocations;
  int i = 0;
  // Goes from 1 to 200 and begins again at 1, which keeps the item and employee numbers among
  // those that fill has made.
  for (auto _ : state) benchmark::DoNotOptimize(read(i = i % 200 + 1));
  // The sum over all iterations, not an average, so a single allocation shows.
  state.counters["allocations"] = double(allocations - before);
}

}  // namespace

BENCHMARK_CAPTURE(measure, aFlag, [](int) { return global->player.flag_energy(); });
BENCHMARK_CAPTURE(measure, aCount, [](int i) { return global->item.getItemNum(20000 + i); });
BENCHMARK_CAPTURE(measure, aThing, [](int i) { return global->item.getItem64(10000 + i)->item_num(); });
BENCHMARK_CAPTURE(measure, anEmployee, [](int i) { return global->employee.getEmployee(30000 + i)->level(); });
// The studios are numbered 1 to 10, and i % 10 + 1 stays among them: 9 gives 10, and 10 gives 1.
// The result is used unchecked, so the number here and the count in fill must change together.
BENCHMARK_CAPTURE(measure, aStudio, [](int i) { return global->company.getCompany(i % 10 + 1)->lv(); });
BENCHMARK_CAPTURE(measure, salesToCollect, [](int) { return global->sale.getSaleNum(); });
BENCHMARK_CAPTURE(measure, aMission, [](int i) { return global->mission.getMissionInfoById(i % 30 + 1)->status(); });
BENCHMARK_CAPTURE(measure, aBuilding, [](int i) { return global->zonebuild.getZone(i % 15 + 1)->lv(); });
BENCHMARK_CAPTURE(measure, aRedDot, [](int) { return global->red.checkRed(RedTypes::Mission); });
