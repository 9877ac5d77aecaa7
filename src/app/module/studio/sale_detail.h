// The report of one sale: what it cost and brought, and its weeks as a chart that grows while it sells.
#pragma once

#include "app/global/record.h"
#include "proto/sale.pb.h"
#include "stage/list.h"

void growChart(stage::List& chart, size_t columns);  // to so many; a new one fades in, unless the chart has just opened
void drawWeek(stage::Node& column, int week, int64_t sold, int64_t most, float grows = 100);  // its bar beside that of the best week

class SaleDetail {
 public:
  using Sale = Record<LogicMsg_pb::SaleInfo>;

  explicit SaleDetail(stage::Ref<stage::Node> panel) : panel_(std::move(panel)) {}
  void show(const Sale& sale, const LogicMsg_pb::SaleRecordList& best);
  void refresh(const LogicMsg_pb::SaleRecordList& best);  // every second, and after a collection
  const Sale& sale() const { return sale_; }

 private:
  void setText(std::string_view label, std::string_view text);
  void drawChart(int64_t now);

  stage::Ref<stage::Node> panel_;
  stage::Ref<stage::List> chart_ = panel_->child<stage::List>("list");
  Sale sale_;
};
