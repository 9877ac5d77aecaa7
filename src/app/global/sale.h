// The games on sale.
#pragma once

#include "app/csv/table.h"
#include "app/global/record.h"
#include "proto/base.pb.h"
#include "proto/sale.pb.h"

namespace csv {
struct SalePosUnlock;
}

class SaleManager {
 public:
  using Rows = google::protobuf::RepeatedPtrField<LogicMsg_pb::SaleInfo>;

  const Records<LogicMsg_pb::SaleInfo>& getSaleList() const { return sale_list; }
  int getListNum() const { return int(sale_list.size()); }
  static csv::Row<csv::SalePosUnlock> nextCounter();                         // what one more counter costs; none: there are all
  int getSaleNum() const;                                                    // those whose income has not been collected
  bool hasNotGetMoney() const;                                               // is one of them over
  const Record<LogicMsg_pb::SaleInfo>& getSale(int64_t id_or_studio) const;  // as of the last whole list

  void setSaleList(const LogicMsg_pb::SaleInfoList& list) { sale_map = sale_list = recordsOf(list.list()); }
  void saleAdd(const Rows& started);
  void saleChangeInfo(const LogicMsg_pb::SaleInfo& info);  // tells only whether it is collected
  void changeList(const Rows& rows);
  void saleRemove(const google::protobuf::RepeatedField<int64_t>& ids);

 private:
  Records<LogicMsg_pb::SaleInfo> sale_list, sale_map;
};
