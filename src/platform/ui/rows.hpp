#pragma once
#include <functional>
#include <sstream>
#include <string>

/// Gives each row of a text file that is neither empty nor a remark; `where` names it in complaints.
void eachRow(const std::string& path, const std::function<void(std::istringstream& row, const std::string& where)>& read);
