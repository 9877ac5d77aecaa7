// The studios.
#pragma once

#include <map>
#include <string>

#include "app/global/record.h"
#include "proto/staff.pb.h"
#include "proto/studio.pb.h"

class CompanyManager {
 public:
  using Studio = Record<LogicMsg_pb::CompanyInfo>;

  const std::map<int, Studio>& getCompanyList() const { return company_map; }
  const Studio& getCompany(int no) const;
  std::string nameOf(int no) const;                                 // its plot and its room
  Records<LogicMsg_pb::EmployeeInfo> studioEmployee(int no) const;  // who sits in it, seat by seat

  // The studio that was tapped last; with a number it is chosen. Windows are told theirs instead.
  const Studio& curCompany() const { return getCompany(cur_company); }
  const Studio& curCompany(int no) { return getCompany(cur_company = no); }
  const Studio& curCompany_1() const { return curCompany(); }
  const Studio& curCompany_1(int no) { return curCompany(no); }

  void setCompanyList(const LogicMsg_pb::CompanyInfoList& list);
  void changeInfo(const LogicMsg_pb::CompanyInfo& info);  // without a decoration it tells only the status
  void changeInfo(const LogicMsg_pb::CompanyInfoList& list);

 private:
  void store(const LogicMsg_pb::CompanyInfo& info);
  std::map<int, Studio> company_map;
  int cur_company = 0;
};
