// What the studios' builders are busy with.
#pragma once

#include "app/global/record.h"
#include "proto/base.pb.h"
#include "proto/studio.pb.h"

class CompanyOpManager {
 public:
  using Operation = Record<LogicMsg_pb::CompanyOpInfo>;

  const Records<LogicMsg_pb::CompanyOpInfo>& getCompanyOpList() const { return companyOp_list; }
  const Operation& getCompanyOp(int64_t id) const;
  const Operation& getCompanyOp(int company, int pos) const;

  void setCompanyOpList(const LogicMsg_pb::CompanyOpInfoList& list);
  void addCompanyOpList(const LogicMsg_pb::CompanyOpInfo& started);  // the company's own, whatever number it bears
  void resetCompanyOpList(const Base_pb::Int64Array& finished);

 private:
  struct Filed {
    int company;
    Operation operation;
  };
  Records<LogicMsg_pb::CompanyOpInfo> companyOp_list;
  std::vector<Filed> companyOp_map;  // few, and the newest last
};
